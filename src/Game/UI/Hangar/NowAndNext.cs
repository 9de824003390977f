namespace Vantoria.UI;

/// <summary>Shows a value at the current level and at the next one, such as "432 > 475".</summary>
/// <param name="nextPanel">The next value together with the arrow before it.</param>
public sealed record NowAndNext(Label textNow, Label textNext, SceneObject nextPanel)
{
    /// <param name="next">The value at the next level. Null at the highest level.</param>
    public void Show(string now, string? next)
    {
        textNow.Text = now;
        nextPanel.Active = next is not null && next != now;
        if (nextPanel.Active) textNext.Text = next!;
    }
}
