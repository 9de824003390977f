namespace Vantoria.UI;

/// <summary>"432 > 475": what something is, and what its next level makes of it.</summary>
/// <param name="coming">The next one, and the arrow that leads there.</param>
public sealed record NowAndNext(Label textNow, Label textNext, SceneObject coming)
{
    /// <param name="next">None at the end of the way. What reads the same as now is not promised as a change.</param>
    public void Show(string now, string? next)
    {
        textNow.Text = now;
        coming.Active = next is not null && next != now;
        if (coming.Active) textNext.Text = next!;
    }
}
