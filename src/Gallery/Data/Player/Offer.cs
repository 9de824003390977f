using Nimbrel.UI;

namespace Vantoria.Gallery;

/// <summary>Something that the player can buy after reaching a campaign level.</summary>
internal sealed record Offer(List<GameItem> Price, Func<bool> Deliver, string Reason, UiText Success)
{
    public int RequiredLevel { get; init; }

    /// <summary>Builds a buy button with the price, or with the required level if the player has not reached it.</summary>
    public SceneObject Button(UiRect? at = null)
    {
        var isEvolution = Reason == "evolve";
        var tone = isEvolution || Price.Exists(item => item.id == GameItemIdCommon.gem) ? Tone.Violet : Tone.Amber;
        at ??= UiRect.Center(180f, 60f);
        var button = Kit.Button("", () => PlayerPage.Buy(Price, Deliver, Reason, Success), tone, at, size: 28f).WithGreyEffect();
        var (words, grey) = (button.Label(), button.Require<GreyEffect>());
        return button.With(new AutoRefresh(() =>
        {
            var isOpen = CampaignLevelDI.MaxLevelCompleted >= RequiredLevel;
            var price = string.Join("  ", Price.Where(item => item.amount > 0f).Select(item => $"{PlayerPage.Icon(item.id)} {item.amount:#,##0}"));
            words.Text = !isOpen ? new UiText("level x", RequiredLevel).ToString() : isEvolution ? $"{new UiText(Reason)}  {price}" : price;
            grey.IsGrey = !isOpen || !Purchase.IsEnough(Price);
        }, Holdings.OfPlayer.Listen));
    }
}

/// <summary>Makes a new or rebuilt card grow to its full size.</summary>
internal sealed class Spring : Component
{
    protected override void OnStart()
    {
        Transform.LocalScale = new Vector2(0.9f);
        Transform.DoScale(1f, 0.3f).SetEase(Ease.OutBack).SetUnscaled();
    }
}
