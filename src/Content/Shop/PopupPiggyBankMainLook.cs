namespace Vantoria.Content.Shop;

/// <summary>Builds the popup of the piggy bank, whose glass belly fills with gems.</summary>
public static class PopupPiggyBankMainLook
{
    /// <summary>Positions of the gems relative to the image's centre. They fill the bank row by row, from the bottom.</summary>
    private static readonly Vector2[] GemPositions =
    [
        new(-24f, -56f), new(-50f, -52f), new(2f, -52f), new(-68f, -36f), new(20f, -36f), new(-38f, -36f), new(-10f, -37f),
        new(-76f, -16f), new(28f, -16f), new(-24f, -18f), new(-50f, -17f), new(2f, -17f),
        new(-66f, 3f), new(18f, 3f), new(-38f, 3f), new(-10f, 3f), new(-48f, 21f), new(0f, 21f), new(-24f, 22f),
    ];

    [Template("View/popup piggy bank main")]
    public static readonly Template<PopupPiggyBankMain> View = new(() =>
    {
        var bar = new ProgressBar();
        var full = Kit.Text("piggy bank full", 42f, UiRect.Along(Align.Top, 54f, inset: 22f, margin: 20f), Kit.Gold);
        var (countdown, timeRow) = Kit.TimeLeft(UiRect.At(Align.Bottom, 10f, 252f, 280f, 46f), 33f, Align.Center, hasDays: true);
        var howToFill = Kit.Panel("panel_inner", UiRect.Along(Align.Bottom, 150f, inset: 76f, margin: 34f),
            Kit.Text("piggy bank fills", 46f, UiRect.Fill(40f, 8f, 40f, 8f)));
        var old = Kit.CrossedOut("", UiRect.At(Align.Top, 0f, 56f, 140f, 50f), 40f);
        var buy = Kit.Button("", tone: Tone.Amber, at: UiRect.At(Align.Bottom, 0f, 50f, 418f, 138f), size: 72f).With(old);
        var popup = Kit.Popup(new UiText("piggy bank x", 1), 622f, 1000f, Stage(bar, full), ProgressRow(bar), timeRow, buy,
            howToFill.ShownWhile(new LiveCondition(() => !PiggyBankDI.IsFullProgress)));
        return popup.With(new PopupPiggyBankMain
        {
            viewAnim = popup.Require<ViewAnim>(), textTitle = popup.Find("content/title")!.Localization(), buttonBuy = buy.Require<Button>(),
            textPriceOriginal = old.Label(), textPriceSale = buy.Label(), textFullProgress = full, textTimeExpiration = countdown, progressor = bar,
        });
    });

    internal static SceneObject Stage(ProgressBar bar, SceneObject overlay)
    {
        var gems = Kit.Group("gems", UiRect.Fill());
        // The lower gems are drawn in front of the upper ones.
        foreach (var position in GemPositions.Reverse())
            gems.Add(Kit.Picture("item/gem_1", UiRect.Center(42f, 42f, position.X, position.Y)).With(new Bounce()));
        bar.Changed.Add(_ => ShowGems());
        return OfferParts.Stage(UiRect.Along(Align.Top, 470f, inset: 102f, margin: 14f), "#ff5aa0f2",
            Kit.Picture("fx/shadow", UiRect.Center(420f, 44f, y: -186f), Color.Hex("#05082090")),
            Kit.Group("piggy", UiRect.At(Align.Bottom, -8f, 46f, 400f, 344f), new AutoRefresh(ShowGems),
                Kit.Picture("item/piggy_bank_large", UiRect.Fill()), gems, Kit.Picture("item/piggy_bank_glass", UiRect.Fill())),
            overlay);

        void ShowGems()
        {
            // Unlike the bar, the belly also holds the gems with which the bank started.
            var visibleGems = bar.Value / bar.Max * GemPositions.Length;
            for (var i = 0; i < GemPositions.Length; i++) gems.Children[^(i + 1)].Active = i + 0.5f < visibleGems;
        }
    }

    /// <summary>Returns a progress bar with the limits of the bank's gems at its ends, and the current number above the tip of its filling.</summary>
    internal static SceneObject ProgressRow(ProgressBar bar)
    {
        const float Top = 636f, Width = 438f, HalfNumber = 50f;
        var from = Kit.Text("", 34f, UiRect.At(Align.BottomLeft, 4f, -48f, 130f, 44f), Kit.Soft, Align.Left);
        var to = Kit.Text("", 46f, UiRect.At(Align.Bottom, 0f, -22f, 150f, 58f));
        var now = Kit.Text("", 42f, new UiRect { Anchor = new(0f, 1f), Size = new(150f, 52f) });
        var tip = Kit.Panel("white", new UiRect { Anchor = new(0f, 0.5f), Size = new(5f, 56f) });
        bar.Format = "";
        bar.Changed.Add(_ => Write());
        var strip = Kit.Bar(bar, at: UiRect.At(Align.TopLeft, 32f, -Top, Width + 18f, 50f)).With(from, Kit.Group("tip", UiRect.Fill(9f), tip, now));
        bar.Fill!.Sprite = Art.Sprite("ui/bar_fill_pink");
        return Kit.Group("fill", UiRect.Fill(), new AutoRefresh(Write), strip,
            Kit.Picture("fx/glow", UiRect.At(Align.TopRight, 0f, 70f - Top, 190f, 190f), Color.Hex("#8fe0ff80")),
            Kit.Picture("item/gem", UiRect.At(Align.TopRight, -24f, 42f - Top, 112f, 112f)).With(to));

        void Write()
        {
            (from.Label().Text, now.Label().Text, to.Label().Text) = ($"{bar.Min:#,##0}", $"{bar.Value:#,##0}", $"{bar.Max:#,##0}");
            var x = bar.Progress * Width;
            tip.Rect!.AnchoredPosition = new Vector2(x, 3f);
            // Near the ends, the number stays above the bar.
            now.Rect!.AnchoredPosition = new Vector2(Math.Clamp(x, HalfNumber, Width - HalfNumber), 34f);
        }
    }
}
