using Nimbrel.LocalizationSystem;
using Nimbrel.UI;

namespace Vantoria.Content.UI;

/// <summary>Builds the popup of the campaign pass: free and premium rewards for stars won in the campaign.</summary>
public static class PopupCampaignPassLook
{
    private const float RowHeight = 86f;

    internal static MenuEntry Entry => new("pass", "item/pass", () => ViewResources.Instance.OpenViewForce(PopupCampaignPassManager.ViewName))
    {
        Caption = () => $"{CampaignLevelDI.GetTotalStarReached()}/{PassReward.NextGoal}", Dot = new(PassReward.IsAnyClaimable),
    };

    private static readonly Template<PassLevelUI> Row = new(() =>
    {
        var (normal, normalMark, normalDone) = Reward(Tone.Blue, UiRect.At(Align.Left, 14f, 0f, 234f, 76f));
        var (premium, premiumMark, premiumDone) = Reward(Tone.Violet, UiRect.At(Align.Right, -22f, 0f, 222f, 76f));
        var locked = Kit.Picture("icon/lock", UiRect.At(Align.Right, -12f, 2f, 42f, 42f));
        var reached = Kit.Picture("ui/star_full", UiRect.Fill());
        var required = Kit.Text("", 30f, UiRect.Fill(20f, 18f, 20f, 22f));
        var pathFill = new Image { Color = Color.Hex("#ffc23a"), FillFrom = FillFrom.Top, BlocksTouches = false };
        return new SceneObject("level")
        {
            UiRect.Center(632f, RowHeight),
            new SceneObject("way") { UiRect.Center(20f, RowHeight, -2f), new Image { Color = Kit.Navy, BlocksTouches = false },
                new SceneObject("fill") { UiRect.Fill(4f, 0f, 4f, 0f), pathFill } },
            normal, premium.With(locked),
            Kit.Group("star", UiRect.Center(88f, 88f, -2f), Kit.Picture("ui/star_empty", UiRect.Fill()), reached, required),
            new PassLevelUI
            {
                textRequired = required.Label(),
                markReached = reached,
                imageProgressToLevel = pathFill,
                buttonNormal = normal.Require<Button>(),
                imageNormalRewardIcon = normal.Icon(),
                textNormalRewardAmount = normal.Label(),
                normalMarkReceived = normalDone,
                normalMarkCanReceive = normalMark,
                buttonPremium = premium.Require<Button>(),
                imagePremiumRewardIcon = premium.Icon(),
                textPremiumRewardAmount = premium.Label(),
                premiumMarkReceived = premiumDone,
                premiumMarkCanReceive = premiumMark,
                premiumMarkLock = locked,
            },
        };
    });

    [Template("View/popup campaign pass")]
    public static readonly Template<PopupCampaignPassManager> View = new(() =>
    {
        var icon = Kit.Picture((Sprite?)null, UiRect.At(Align.Top, -80f, -92f, 104f, 104f));
        var chapter = Kit.Text(new UiText("chapter x", 1), 40f, UiRect.At(Align.Top, 62f, -98f, 190f, 50f));
        var stars = Kit.Text("", 30f, UiRect.At(Align.Top, 80f, -150f, 90f, 38f), Kit.Gold, Align.Left);
        var previous = Kit.RoundButton("icon/arrow_left", at: UiRect.At(Align.TopLeft, 28f, -106f, 72f, 76f));
        var next = Kit.RoundButton("icon/arrow_right", at: UiRect.At(Align.TopRight, -28f, -106f, 72f, 76f));
        // A dot on an arrow marks claimable rewards in earlier or later chapters.
        PopupCampaignPassManager? pass = null;
        previous.WithDot(new(() => PassReward.IsAnyClaimableIn(x => x < pass?.currentChapter)));
        next.WithDot(new(() => PassReward.IsAnyClaimableIn(x => x > pass?.currentChapter)));
        var list = Kit.List(UiRect.Fill(20f, 271f, 20f, 262f), new VerticalLayout { Align = Align.Top, Padding = new Padding(0f, 6f) });
        var bonus = Kit.ItemCell(Tone.Violet, null, $" ", UiRect.At(Align.BottomLeft, 20f, 16f, 116f, 124f));
        var bonusUi = new IconAmountUI { imageIcon = bonus.Icon(), textAmount = bonus.Label() };
        var title = Kit.Text(new UiText("premium pass x", 1), 32f, UiRect.Along(Align.Top, 44f, inset: 14f, margin: 16f));
        var buy = Kit.Button($" ", at: UiRect.At(Align.BottomRight, -20f, 12f, 456f, 126f), size: 58f);
        var unlocked = Kit.Panel("button_green", UiRect.At(Align.BottomRight, -20f, 12f, 456f, 126f),
            Kit.Text("unlock premium pass success", 36f, UiRect.Fill(24f, 20f, 24f, 8f)));
        var popup = Kit.Popup("campaign pass", 672f, 1056f,
            icon, chapter, Kit.Picture("item/star", UiRect.At(Align.Top, 12f, -148f, 40f, 40f)), stars, previous, next,
            Kit.Panel("panel_inner", UiRect.Fill(20f, 256f, 390f, 202f), Kit.Text("free", 34f, UiRect.Along(Align.Top, 48f, inset: 8f))),
            Kit.Panel("card_violet", UiRect.Fill(386f, 246f, 20f, 194f),
                Kit.Picture("item/crown", UiRect.At(Align.Top, -76f, -14f, 46f, 46f)),
                Kit.Text("premium", 34f, UiRect.At(Align.Top, 26f, -14f, 150f, 48f), Kit.Gold)),
            list,
            Kit.Panel("panel_inner", UiRect.Along(Align.Bottom, 214f, inset: 28f, margin: 20f), title, bonus.With(bonusUi), buy, unlocked));
        return popup.With(pass = new PopupCampaignPassManager
        {
            viewAnim = popup.Require<ViewAnim>(),
            imageChapterIcon = icon.Require<Image>(),
            textChapter = chapter.Require<TextLabelLocalization>(),
            textProgress = stars.Label(),
            buttonNextChapter = next.Require<Button>(),
            buttonPrevChapter = previous.Require<Button>(),
            textPremiumTitleInfo = title.Require<TextLabelLocalization>(),
            buttonBuyPremium = buy.Require<Button>(),
            textButtonBuyPremium = buy.Label(),
            buttonPremiumUnlocked = unlocked,
            premiumBonusItemUi = bonusUi,
            passLevelUiContainer = list.Find("content")!,
            passLevelUiTemplate = Row,
            scrollRectPassLevel = list.Require<ScrollView>(),
        });
    });

    /// <summary>Returns a reward cell, and the marks that show whether its reward can be claimed or was received.</summary>
    private static (SceneObject Cell, SceneObject CanReceive, SceneObject Received) Reward(Tone tone, UiRect at)
    {
        var lit = Kit.Mark("slot_amber").Named("lit");
        var dot = Kit.Picture("ui/badge_dot", UiRect.At(Align.TopRight, 6f, 6f, 30f, 30f)).Named("dot");
        var canReceive = Kit.Group("can receive", UiRect.Fill(), lit, dot, new Bounce());
        var received = Kit.Group("received", UiRect.Fill(), Kit.Mark("slot_grey", 0f, Color.White.WithAlpha(0.5f)),
            Kit.Panel("round_green", UiRect.At(Align.Right, -12f, 0f, 46f, 48f),
                Kit.Picture("icon/check", UiRect.Center(27f, 27f, y: 2f)).Named("check")));
        var cell = Kit.Panel(tone == Tone.Violet ? "slot_violet" : "slot_blue", at, new Button { Colors = null }, new ButtonClickEffect_Scale(),
            canReceive, received,
            new SceneObject("face")
            {
                UiRect.Fill(10f, 4f, 10f, 4f), new HorizontalLayout { Align = Align.Center, Spacing = 10f },
                Kit.Picture((Sprite?)null, UiRect.Center(55f, 55f)), Kit.Text("", 38f),
            });
        return (cell, canReceive, received);
    }
}
