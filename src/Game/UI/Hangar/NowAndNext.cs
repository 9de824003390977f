namespace Vantoria.UI;

/// <summary>Shows a current value and that of the next level, such as "432 > 475".</summary>
/// <param name="coming">The next value together with the arrow before it.</param>
public sealed record NowAndNext(Label textNow, Label textNext, SceneObject coming)
{
    /// <param name="next">Null at the highest level. Hidden if it equals the current value.</param>
    public void Show(string now, string? next)
    {
        textNow.Text = now;
        coming.Active = next is not null && next != now;
        if (coming.Active) textNext.Text = next!;
    }
}
