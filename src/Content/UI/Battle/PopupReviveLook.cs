using Nimbrel.ToastSystem;

namespace Vantoria.Content.UI;

/// <summary>Asks whether a lost ship shall come back, while a clock runs down.</summary>
internal static class PopupReviveLook
{
    public static PopupRevive Build()
    {
        var ring = new Image { Sprite = Art.Sprite("ui/ring_fill"), Color = Kit.Gold, FillFrom = FillFrom.Clock, BlocksTouches = false };
        var seconds = Kit.Text("", 104f, UiRect.Fill(20f)).With(new Bounce());
        var progress = new ProgressBar { Format = "{2}%", Seconds = 0.8f };
        var free = Kit.Button("free", tone: Tone.Green, at: Size(), icon: "item/heart", size: 46f);
        var coin = Kit.Button("", tone: Tone.Amber, at: Size(), icon: "item/coin", size: 46f);
        var gem = Kit.Button("", tone: Tone.Violet, at: Size(), icon: "item/gem", size: 46f);
        var video = Kit.AdsButton("watch ad", at: UiRect.Center(420f, 96f), size: 36f);
        var window = Kit.Popup("revive", 600f, 810f,
            Kit.Group("timer", UiRect.At(Align.Top, 0f, -108f, 220f, 220f),
                new Beat(), Kit.Picture("ui/ring_back", UiRect.Fill()), new SceneObject("ring") { UiRect.Fill(), ring }, seconds),
            Kit.Note("revive question", 34f, UiRect.At(Align.Top, 0f, -346f, 520f, 50f), Align.Center),
            Kit.Group("progress", UiRect.At(Align.Top, 0f, -410f, 460f, 90f),
                Kit.Text("progress", 26f, UiRect.Along(Align.Top, 36f), Kit.Soft),
                Kit.Bar(progress, Tone.Blue, UiRect.Along(Align.Bottom, 44f), size: 28f)),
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
        };
        window.Add(revive);
        // Messages would hide the countdown.
        window.Add(new ToastPlace { Height = 146f });
        // A battle is too much to lose by a slip.
        window.Find("content")!.Add(new IgnoresBackKey());
        return revive;

        static UiRect Size() => UiRect.Center(420f, 116f);
    }

    /// <summary>Swells once a second: time is running out.</summary>
    private sealed class Beat : Component
    {
        protected override void OnUpdate()
        {
            var part = Time.UnscaledNow % 1f;
            Transform.LocalScale = new Vector2(1f + 0.07f * MathF.Exp(-6f * part));
        }
    }
}
