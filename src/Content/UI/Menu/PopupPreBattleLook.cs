using Nimbrel.GroupButtonSystem;
using Nimbrel.UI;

namespace Vantoria.Content.UI;

/// <summary>Parts shared by all pre-battle popups.</summary>
internal static class PopupPreBattleLook
{
    private const float Width = 660f;

    private static readonly Template<ShipItemUiForPreBattle> Ship = new(() =>
    {
        var picture = Kit.Picture((Sprite?)null, UiRect.Fill(8f, 34f, 8f, 14f));
        var (tier, tierName) = (Kit.Picture("ui/tier_plate", UiRect.At(Align.TopLeft, -5f, 6f, 38f, 42f)), Kit.Text("", 24f, UiRect.Fill(2f)));
        var tickets = Kit.Text("", 27f, UiRect.At(Align.Bottom, 17f, 6f, 44f, 34f));
        var free = Kit.Picture("icon/endless", UiRect.At(Align.Bottom, 0f, 8f, 48f, 28f));
        var frame = Kit.Mark("frame_select", 8f).With(new Bounce());
        // A ship without tickets shows a plus, or a lock if the player does not own it.
        var lockIcon = Kit.Picture("icon/lock", UiRect.At(Align.TopRight, 6f, 6f, 38f, 38f));
        var plus = Plus(UiRect.At(Align.TopRight, 6f, 6f, 36f, 38f), inset: 7f);
        var button = new Button();
        var alpha = new UiGroup();
        return Kit.Panel("slot_blue", UiRect.Center(101f, 148f),
            alpha, button, new ButtonClickEffect_Scale(), picture,
            tickets.With(Kit.Picture("item/ticket", UiRect.At(Align.Left, -34f, 0f, 38f, 38f))), free,
            frame, tier.With(tierName), lockIcon, plus, new PlusWhenEmpty(tickets.Require<Label>(), plus, lockIcon),
            new ShipItemUiForPreBattle
            {
                imageShip = picture.Require<Image>(),
                textTier = tierName.Require<Label>(),
                imageTier = tier.Require<Image>(),
                button = button,
                imageSelected = frame,
                textTicketUseShipAmount = tickets.Require<Label>(),
                imageTicketUseShipUnLimited = free,
                lockMark = lockIcon,
                groupAlpha = alpha,
            });
    });

    private static readonly Template<ItemBoosterUI> Booster = new(() =>
    {
        var cell = Kit.ItemCell(Tone.Blue, null, at: UiRect.Center(92f, 112f)).AsSelectable();
        var amount = cell.Label();
        var free = Kit.Picture("icon/endless", UiRect.At(Align.BottomRight, -6f, 9f, 44f, 26f));
        var level = Kit.Text("", 27f, UiRect.Along(Align.Bottom, 34f, inset: 10f, margin: 5f), Kit.Soft);
        // The overlay is almost opaque, so that locked items do not attract attention.
        var lockOverlay = Kit.Mark("panel_inner", color: Color.White.WithAlpha(0.8f)).With(level);
        var plus = Plus(UiRect.At(Align.BottomRight, 11f, -8f, 46f, 48f), inset: 11f);
        return cell.With(free, plus, lockOverlay, new PlusWhenEmpty(amount, plus, lockOverlay) { LockCoversAmount = true }, new ItemBoosterUI
        {
            imageIcon = cell.Icon(), textAmount = amount, button = cell.Require<ElementButton>(), lockMark = lockOverlay, infinityMark = free,
            textLevelRequired = level.WithDynamicText("level x"),
        });
    });

    /// <summary>Shows a plus when the player has none of the item left.</summary>
    private sealed class PlusWhenEmpty(Label amount, SceneObject plus, SceneObject lockMark) : Component
    {
        /// <summary>True if the lock is in front of the amount, which is then hidden.</summary>
        public bool LockCoversAmount { get; init; }

        protected override void OnUpdate()
        {
            plus.Active = amount.Object.Active && amount.Text == "0" && !lockMark.Active;
            amount.Alpha = LockCoversAmount && lockMark.Active ? 0f : 1f;
        }
    }

    /// <summary>Returns the popup's window. The caller must assign the close button's click handler.</summary>
    public static SceneObject Popup(float height, params ReadOnlySpan<EngineObject?> parts)
    {
        var back = Kit.RoundButton("icon/close", at: UiRect.At(Align.TopRight, 16f, 16f, 76f, 80f)).Named("back");
        back.Add(new AutoRefresh(() =>
        {
            // In a battle scene, the button does not lead back to the result, but to the menu.
            var leavesBattle = Scenes.Find<BattleModeManager>() is not null;
            back.Require<Image>().Sprite = Art.Sprite(leavesBattle ? "ui/round_blue" : "ui/round_red");
            back.Icon().Sprite = leavesBattle ? BattleExitIcon.Current : Art.Sprite("icon/close");
        }));
        return Kit.Popup("", Width, height, hasClose: false, [back, .. parts]).BackTaps(back);
    }

    public static SceneObject Fight() =>
        Kit.Button($" ", tone: Tone.Amber, at: UiRect.At(Align.Bottom, 0f, 30f, 512f, 138f), size: 54f).InTitleStyle();

    public static ShipSelectorForPreBattle Ships(float top)
    {
        var list = Kit.List(UiRect.Along(Align.Top, 168f, inset: 40f, margin: 3f),
            new HorizontalLayout { Spacing = 12f, Padding = new Padding(17f, 10f), Align = Align.Left }).WithSoftSides();
        var selector = new ShipSelectorForPreBattle
        {
            shipItemUiContainer = list.Find("content")!, shipItemUiTemplate = Ship, scrollRect = list.Require<ScrollView>(),
        };
        _ = new SceneObject("ships") { UiRect.Along(Align.Top, 210f, inset: top, margin: 6f), selector, Heading("choose ship"), list };
        return selector;
    }

    public static ItemBoosterSelector Boosters(float top)
    {
        var group = new GroupButton { m_selectMode = SelectMode.Multiple, m_clickAgainToUnSelect = true };
        // With more than six items, use a spacing that leaves half of the seventh visible, to show that the list scrolls.
        var list = Kit.List(UiRect.Along(Align.Top, 140f, inset: 34f, margin: 3f),
            new HorizontalLayout { Spacing = BoosterTable.Rows.Count > 6 ? 21f : 13f, Padding = new Padding(12f, 14f), Align = Align.Left }, group)
            .WithSoftSides();
        var selector = new ItemBoosterSelector
        {
            itemBoosterContainer = list.Find("content")!, itemBoosterUiTemplate = Booster, groupButtonItemBooster = group,
        };
        _ = new SceneObject("boosters") { UiRect.Along(Align.Top, 170f, inset: top, margin: 6f), selector, Heading("choose items"), list };
        return selector;
    }

    private static SceneObject Plus(UiRect at, float inset)
    {
        var plus = Kit.Panel("round_green", at, Kit.Picture("icon/plus", UiRect.Fill(inset, inset + 2.5f, inset, inset - 2.5f)));
        plus.Require<Image>().BlocksTouches = false;
        return plus;
    }

    private static SceneObject Heading(string key) => Kit.Text(key, 28f, UiRect.Along(Align.Top, 38f, margin: 16f), Kit.Soft, Align.Left);
}
