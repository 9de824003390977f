namespace Vantoria.Content;

/// <summary>
/// Ignores touches for a moment after the object has appeared, without changing its look. For buttons that charge real money in offers that open
/// by themselves: a player who clicks through a row of popups must not end up in the store.
/// </summary>
internal sealed class TouchDelay : Component
{
    private const double Seconds = 0.6;

    private readonly GroupAlpha group = new();
    private double endsAt;

    protected override void OnWake() => Object.Add(group);

    protected override void OnEnabled()
    {
        endsAt = Time.ExactUnscaledNow + Seconds;
        group.Interactable = false;
    }

    protected override void OnUpdate() => group.Interactable |= Time.ExactUnscaledNow >= endsAt;
}
