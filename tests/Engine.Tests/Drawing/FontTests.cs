namespace Engine.Tests.Drawing;

public sealed class FontTests : IDisposable
{
    private readonly Host host = new();

    public void Dispose() => host.Dispose();

    [Fact]
    public void All_fonts_contain_every_Vietnamese_letter()
    {
        const string Letters = "aàảãáạăằẳẵắặâầẩẫấậbcdđeèẻẽéẹêềểễếệghiìỉĩíịklmnoòỏõóọôồổỗốộơờởỡớợpqrstuùủũúụưừửữứựvxyỳỷỹýỵ 0123456789₫%+-×:/!?…“”–";
        foreach (var font in new[] { Font.Heavy, Font.Bold, Font.Display })
            Assert.Equal("", string.Concat((Letters + Letters.ToUpperInvariant()).Where(letter => !font.Has(letter))));
    }

    [Fact]
    public void A_missing_glyph_is_drawn_as_a_box_and_logged_once()
    {
        var backend = new CountingBackend();
        FrameRenderer.Backend = backend;
        host.Add(new SceneObject("screen") { new Canvas(), new SceneObject("text") { UiRect.Center(), new Label { Text = "A\u2603\u2603 B" } } });
        host.Frame();
        host.Frame();
        Assert.Equal(4, backend.Quads);
        Assert.Single(host.Logs, e => e.Text.Contains("U+2603"));
    }
}
