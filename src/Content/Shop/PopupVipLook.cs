using Nimbrel.UI;

namespace Vantoria.Content.Shop;

/// <summary>Builds the popup of the VIP levels, with their benefits and rewards.</summary>
public static class PopupVipLook
{
    private const float Width = 662f;

    private static readonly Template<VipRewardItemUI> Reward = new(() =>
    {
        var icon = Kit.Picture((Sprite?)null, UiRect.Fill(12f, 26f, 12f, 8f));
        var amount = Kit.Text("", 27f, UiRect.Along(Align.Bottom, 38f, inset: 5f, margin: 13f));
        var check = Kit.Panel("round_green", UiRect.At(Align.TopRight, 9f, 9f, 42f, 44f), Kit.Picture("icon/check", UiRect.Center(24f, 24f, 0f, 2f)));
        return Kit.Panel("slot_violet", UiRect.Center(108f, 102f), icon, amount, check,
            new VipRewardItemUI { imageIcon = icon.Require<Image>(), textAmount = amount.Label(), markReceived = check });
    });

    private static readonly Template<VipBenefitUI> Benefit = new(() =>
    {
        var text = Kit.Text("", 27f, UiRect.Fill(32f, 0f, 0f, 0f), align: Align.Left);
        return Kit.Group("benefit", UiRect.Center(448f, 33f), Kit.Picture("icon/check", UiRect.At(Align.Left, 0f, 0f, 24f, 24f)), text,
            new VipBenefitUI { textDescription = text.Label() });
    });

    private static readonly Template<VipLevelUI> Level = new(() =>
    {
        var badge = Kit.Picture((Sprite?)null, UiRect.At(Align.TopLeft, 18f, -16f, 128f, 128f));
        var name = Kit.Text(new UiText("vip x", 1), 33f, UiRect.At(Align.TopLeft, 12f, -146f, 140f, 42f));
        var points = Kit.Text("", 27f, UiRect.Center(54f, 34f), align: Align.Left);
        var benefits = Kit.Group("benefits", UiRect.At(Align.TopLeft, 168f, -14f, 448f, 132f), new VerticalLayout { Align = Align.Left });
        var rewards = Kit.Group("rewards", UiRect.At(Align.BottomLeft, 168f, 14f, 260f, 102f),
            new HorizontalLayout { Spacing = 8f, Align = Align.Left });
        var collect = Kit.Button("collect", tone: Tone.Green, at: UiRect.At(Align.BottomRight, -14f, 20f, 206f, 84f), size: 38f).With(new Bounce());
        var level = new VipLevelUI
        {
            textVipLevel = name.Localization(), textVipPointRequired = points.Label(), imageVipIcon = badge.Require<Image>(),
            rewardUiContainer = rewards,
            rewardUiTemplate = Reward, buttonCollectReward = collect.Require<Button>(), benefitUiContainer = benefits, benefitUiTemplate = Benefit,
        };
        var frame = Kit.Panel("panel", UiRect.Center(height: 272f), level, badge, name,
            Kit.Panel("pill", UiRect.At(Align.TopLeft, 18f, -192f, 128f, 42f), new HorizontalLayout { Align = Align.Center, Spacing = 6f },
                Kit.Picture("item/crown", UiRect.Center(32f, 32f)), points),
            benefits, rewards, collect);
        // Levels that the player has reached have a lighter panel.
        var image = frame.Require<Image>();
        return frame.With(new AutoRefresh(() =>
            image.Sprite = Art.Sprite(VipDI.GetCurrentLevel() >= level.VipLevel ? "ui/panel_light" : "ui/panel")));
    });

    [Template("View/popup vip")]
    public static readonly Template<PopupVipManager> View = new(() =>
    {
        var badge = Kit.Picture((Sprite?)null, UiRect.At(Align.Left, 22f, 8f, 138f, 138f));
        var fill = new Image { Sprite = Art.Sprite("ui/bar_fill_amber"), BlocksTouches = false };
        var progress = Kit.Text("", 34f, UiRect.Fill());
        var rule = Kit.Text(new UiText("vip point rule", 1), 27f, UiRect.At(Align.BottomRight, -22f, 24f, 430f, 40f));
        // The list ends above the window's rounded corners, because its cards would otherwise cover them.
        var levels = Kit.List(UiRect.Fill(10f, 42f, 10f, 252f), new VerticalLayout { Spacing = 10f, Padding = 4f, ChildWidth = ChildSize.Expand })
            .WithSoftEnd();
        var popup = Kit.Popup($"VIP", Width, 1036f,
            Kit.Panel("card_violet", UiRect.Along(Align.Top, 158f, inset: 90f, margin: 12f),
                OfferParts.CardLight(82f), badge,
                Kit.Panel("bar_back", UiRect.At(Align.TopRight, -22f, -28f, 430f, 54f), new SceneObject("fill") { UiRect.Fill(6f), fill }, progress),
                rule),
            levels);
        return popup.With(new PopupVipManager
        {
            viewAnim = popup.Require<ViewAnim>(), vipLevelUiContainer = levels.Find("content")!, vipLevelUiTemplate = Level,
            imageCurrentVipIcon = badge.Require<Image>(), textQuyDoi = rule.Localization(), imageProgressFill = fill, textProgress = progress.Label(),
        });
    });

    /// <summary>Returns the home page's button that shows the VIP level and opens the VIP popup.</summary>
    public static SceneObject HomeButton(UiRect at)
    {
        var badge = Kit.Picture((Sprite?)null, UiRect.At(Align.Left, -14f, 2f, 78f, 78f));
        var level = Kit.Text(new UiText("vip x", 0), 27f, UiRect.Fill(62f, 4f, 16f, 4f));
        var button = new Button();
        return Kit.Panel("pill", at, button, new ButtonClickEffect_Scale(), level, badge,
            new ButtonOpenVip { button = button, imageVipIcon = badge.Require<Image>(), textVipLevel = level.Localization() })
            .WithDot(new LiveCondition(
                () => VipTable.Rows.Exists(row => row.Level <= VipDI.GetCurrentLevel() && !VipDI.IsLevelReceivedReward(row.Level)),
                changed => Disposables.Of(VipDI.onVipPointChanged.Subscribe(_ => changed()), VipDI.onLevelRewardReceived.Subscribe(_ => changed()))));
    }
}
