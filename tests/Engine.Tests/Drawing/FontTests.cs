namespace Engine.Tests.Drawing;

public sealed class FontTests : IDisposable
{
    private readonly Host host = new();

    public void Dispose() => host.Dispose();

    [Fact]
    public void Both_fonts_know_every_vietnamese_letter()
    {
        const string Letters = "aàảãáạăằẳẵắặâầẩẫấậbcdđeèẻẽéẹêềểễếệghiìỉĩíịklmnoòỏõóọôồổỗốộơờởỡớợpqrstuùủũúụưừửữứựvxyỳỷỹýỵ 0123456789₫%+-×:/!?…“”–";
        foreach (var font in new[] { Font.Heavy, Font.Bold })
            Assert.Equal("", string.Concat((Letters + Letters.ToUpperInvariant()).Where(letter => !font.Has(letter))));
    }

    [Fact]
    public void A_missing_glyph_is_a_box_and_named_once()
    {
        var backend = new CountingBackend();
        Picture.Backend = backend;
        host.Add(new SceneObject("text") { new Line { Text = "A\u2603\u2603 B" } });
        host.Frame();
        host.Frame();
        Assert.Equal(4, backend.Quads);
        Assert.Single(host.Logs, e => e.Text.Contains("U+2603"));
    }

    [Fact]
    public void Drawn_width_is_the_measured_width()
    {
        var list = new DrawList();
        list.BeginPass(null, Matrix3x2.Identity);
        Assert.Equal(Font.Heavy.Measure("128 400", 40f), list.Text(Font.Heavy, "128 400", Matrix3x2.Identity, Vector2.Zero, 40f, Color.White), 3);
    }

    private sealed class Line : Renderer
    {
        public string Text = "";

        protected internal override void Draw(DrawList list) => list.Text(Font.Heavy, Text, Matrix3x2.Identity, Vector2.Zero, 1f, Color.White);
    }
}
