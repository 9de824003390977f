using Nimbrel.UI;

namespace Vantoria.Content.UI;

/// <summary>Builds the popup that offers to revive the player's ship before a countdown ends.</summary>
internal static class PopupReviveLook
{
    public static PopupRevive Build()
    {
        var ring = new Image { Sprite = Art.Sprite("ui/ring_fill"), Color = Kit.Gold, FillFrom = FillFrom.Clock, BlocksTouches = false };
        var seconds = Kit.Text("", 104f, UiRect.Fill(20f)).With(new Bounce());
        var progress = new ProgressBar { Format = "{2}%", Seconds = 0.2f };
        var free = Kit.Button("free", tone: Tone.Green, at: Size(), icon: "item/heart", size: 46f);
        var coin = Kit.Button("", tone: Tone.Amber, at: Size(), icon: "item/coin", size: 46f).WithGreyEffect();
        var gem = Kit.Button("", tone: Tone.Violet, at: Size(), icon: "item/gem", size: 46f).WithGreyEffect();
        List<GreyEffect> greyEffects = [coin.Require<GreyEffect>(), gem.Require<GreyEffect>()];
        foreach (var effect in greyEffects) effect.m_deactiveButtonWhenGrey = false;
        var video = Kit.AdsButton("watch ad", at: UiRect.Center(420f, 96f), size: 36f);
        var window = Kit.Popup("revive", 600f, 810f,
            Kit.Note("revive question", 34f, UiRect.At(Align.Top, 0f, -108f, 520f, 50f), Align.Center),
            Kit.Group("progress", UiRect.At(Align.Top, 0f, -162f, 460f, 90f),
                Kit.Text("progress", 27f, UiRect.Along(Align.Top, 36f), Kit.Soft),
                Kit.Bar(progress, Tone.Blue, UiRect.Along(Align.Bottom, 44f), size: 28f)),
            // Below the position of toasts, which would otherwise cover the countdown.
            Kit.Group("timer", UiRect.At(Align.Top, 0f, -286f, 220f, 220f),
                new Pulse(), Kit.Picture("ui/ring_back", UiRect.Fill()), new SceneObject("ring") { UiRect.Fill(), ring }, seconds),
            Kit.Group("ways", UiRect.At(Align.Bottom, 0f, 20f, 420f, 256f), new VerticalLayout { Align = Align.Center, Spacing = 12f },
                video, free, coin, gem));
        var revive = new PopupRevive
        {
            viewAnim = window.Require<ViewAnim>(),
            textTimer = seconds.Require<Label>(),
            imageFillTimer = ring,
            levelProgress = progress,
            buttonClose = window.Find("content/close")!.Require<Button>(),
            buttonReviveWithAds = video.Require<Button>(),
            buttonReviveFree = free.Require<Button>(),
            buttonReviveWithCoin = coin.Require<Button>(),
            buttonReviveWithGem = gem.Require<Button>(),
            textPriceCoin = coin.Label(),
            textPriceGem = gem.Label(),
            priceGreyEffects = greyEffects,
        };
        window.Add(revive);
        // The back key is ignored, since pressing it by mistake would lose the battle.
        window.Find("content")!.Add(new IgnoresBackKey());
        return revive;

        static UiRect Size() => UiRect.Center(420f, 116f);
    }

    /// <summary>Pulses once per second while the countdown runs.</summary>
    private sealed class Pulse : Component
    {
        protected override void OnUpdate()
        {
            var secondFraction = Time.UnscaledNow % 1f;
            Transform.LocalScale = new Vector2(1f + 0.07f * MathF.Exp(-6f * secondFraction));
        }
    }
}
