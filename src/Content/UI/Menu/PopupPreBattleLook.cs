using Nimbrel.GroupButtonSystem;
using Nimbrel.LocalizationSystem;
using Nimbrel.UI;

namespace Vantoria.Content.UI;

/// <summary>The popups before a battle: how hard, which ship, what it takes along.</summary>
public static class PopupPreBattleLook
{
    private const float Width = 660f;

    private static readonly Template<ShipItemUiForPreBattle> Ship = new(() =>
    {
        var picture = Kit.Picture((Sprite?)null, UiRect.Fill(8f, 34f, 8f, 14f));
        var (tier, tierName) = (Kit.Picture("ui/tier_plate", UiRect.At(Align.TopLeft, -5f, 6f, 38f, 42f)), Kit.Text("", 22f, UiRect.Fill(2f)));
        var tickets = Kit.Text("", 27f, UiRect.At(Align.Bottom, 17f, 6f, 44f, 34f));
        var free = Kit.Picture("icon/endless", UiRect.At(Align.Bottom, 0f, 8f, 48f, 28f));
        var frame = Kit.Mark("frame_select", 8f).With(new Bounce());
        var button = new Button();
        return Kit.Panel("slot_blue", UiRect.Center(110f, 148f),
            button, new ButtonClickEffect_Scale(), picture,
            tickets.With(Kit.Picture("item/ticket", UiRect.At(Align.Left, -34f, 0f, 38f, 38f))), free,
            frame, tier.With(tierName),
            new ShipItemUiForPreBattle
            {
                imageShip = picture.Need<Image>(),
                textTier = tierName.Need<Label>(),
                imageTier = tier.Need<Image>(),
                button = button,
                imageSelected = frame,
                textTicketUseShipAmount = tickets.Need<Label>(),
                imageTicketUseShipUnLimited = free,
            });
    });

    private static readonly Template<ItemBoosterUI> Booster = new(() =>
    {
        var cell = Kit.ItemCell(Tone.Blue, null, at: UiRect.Center(92f, 112f)).ThatCanBeChosen();
        var amount = cell.Label();
        var free = Kit.Picture("icon/endless", UiRect.At(Align.BottomRight, -6f, 9f, 44f, 26f));
        var closed = new SceneObject("locked")
        {
            UiRect.Fill(), new Image { Sprite = Art.Sprite("ui/slot_grey"), TakesTouches = false },
            Kit.Picture("icon/lock", UiRect.Center(46f, 46f, y: 4f)),
        };
        var more = Kit.Panel("round_green", UiRect.At(Align.BottomRight, 7f, -5f, 46f, 48f),
            Kit.Picture("icon/plus", UiRect.Fill(11f, 14f, 11f, 9f)));
        more.Need<Image>().TakesTouches = false;
        return cell.With(free, more, closed, new PlusWhenNone(amount, more, closed), new ItemBoosterUI
        {
            imageIcon = cell.Icon(), textAmount = amount, button = cell.Need<ElementButton>(), lockMark = closed, infinityMark = free,
        });
    });

    /// <summary>What is used up can be bought by a tap.</summary>
    private sealed class PlusWhenNone(Label amount, SceneObject more, SceneObject closed) : Component
    {
        protected override void OnUpdate()
        {
            more.Active = amount.Object.Active && amount.Text == "0" && !closed.Active;
            amount.Alpha = more.Active ? 0f : 1f;
        }
    }

    [Template("View/pre campaign battle")]
    public static readonly Template<PopupPreCampaignBattleManager> Campaign = new(() =>
    {
        var (easy, medium, hard) = (Difficulty(0, DifficultType.Easy, Tone.Blue, "enemy/scout"),
            Difficulty(1, DifficultType.Medium, Tone.Violet, "enemy/watcher"), Difficulty(2, DifficultType.Hard, Tone.Red, "enemy/bat"));
        var coins = Kit.Text("", 46f, color: Kit.Gold);
        var plus = Kit.Text($"+", 40f);
        var (trophies, trophy) = (Kit.Text("", 46f, color: Color.Hex("#a8f0ff")), Kit.Picture((Sprite?)null, UiRect.Center(62f, 62f)));
        var rewards = Kit.Panel("panel_inner", UiRect.Along(Align.Top, 78f, inset: 302f, margin: 18f),
            new HorizontalLayout { Align = Align.Center, Spacing = 14f }, Kit.Picture("item/coin", UiRect.Center(58f, 58f)), coins, plus, trophy,
            trophies);
        var (ships, boosters) = (Ships(400f), Boosters(612f));
        var fight = Fight();
        var popup = Popup(978f, rewards, easy.Object, medium.Object, hard.Object, ships.Object, boosters.Object, fight);
        return popup.With(new PopupPreCampaignBattleManager
        {
            viewAnim = popup.Need<ViewAnim>(),
            textTitle = Named(popup.Find("content/title")!, "level x"),
            textEnergy = Named(fight, "fight x energy"),
            buttonFight = fight.Need<Button>(),
            buttonBack = popup.Find("content/back")!.Need<Button>(),
            itemBoosterSelector = boosters,
            shipSelector = ships,
            buttonEasy = easy,
            buttonMedium = medium,
            buttonHard = hard,
            textCoinReward = coins.Need<Label>(),
            iconPlus = plus,
            textEvolutionReward = trophies.Need<Label>(),
            imageEvolutionReward = trophy.Need<Image>(),
        });
    });

    [Template("View/pre endless battle")]
    public static readonly Template<PopupPreEndlessBattleManager> Endless = new(() =>
    {
        var (ships, boosters) = (Ships(104f), Boosters(316f));
        var fight = Fight();
        var popup = Popup(682f, ships.Object, boosters.Object, fight);
        return popup.With(new PopupPreEndlessBattleManager
        {
            viewAnim = popup.Need<ViewAnim>(),
            textTitle = Named(popup.Find("content/title")!, "stage x"),
            textButtonFight = Named(fight, "fight x energy"),
            buttonFight = fight.Need<Button>(),
            buttonBack = popup.Find("content/back")!.Need<Button>(),
            itemBoosterSelector = boosters,
            shipSelector = ships,
        });
    });

    /// <summary>The label of a part, which says this from now on, with a value that comes later.</summary>
    internal static TextLabelLocalization Named(SceneObject part, string key)
    {
        part.Says(new Words(key, ""));
        return part.Label().Object.Need<TextLabelLocalization>();
    }

    /// <summary>Without the usual way to close it: the popup itself decides where its way back leads.</summary>
    private static SceneObject Popup(float height, params ReadOnlySpan<EngineObject?> parts)
    {
        var back = Kit.RoundButton("icon/close", tone: Tone.Red, at: UiRect.At(Align.TopRight, 16f, 16f, 76f, 80f)).Named("back");
        return Kit.Popup("", Width, height, hasClose: false, [back, .. parts]).BackTaps(back);
    }

    private static SceneObject Fight() => Kit.Button($" ", tone: Tone.Amber, at: UiRect.At(Align.Bottom, 0f, 30f, 512f, 138f), size: 62f);

    private static ButtonDifficult Difficulty(int place, DifficultType difficult, Tone tone, string art)
    {
        const float CardWidth = 188f, Gap = 20f;
        var card = Kit.Panel($"card_{tone.ToString().ToLowerInvariant()}",
            UiRect.At(Align.Top, (place - 1) * (CardWidth + Gap), -108f, CardWidth, 176f),
            Kit.Picture(art, UiRect.Fill(30f, 56f, 30f, 16f)),
            Kit.Text(DifficultTable.GetKeyUILocalization(difficult), 36f, UiRect.Along(Align.Bottom, 46f, inset: 16f, margin: 12f)));
        var chosen = Kit.Mark("frame_select", 8f);
        var done = Kit.Picture("icon/check", UiRect.Fill(9f, 12f, 9f, 6f));
        var completed = Kit.Panel("round_green", UiRect.At(Align.TopRight, 8f, 16f, 50f, 52f), done);
        var stars = Kit.Text("", 25f, UiRect.Fill(38f, 3f, 34f, 3f));
        var closed = Kit.Panel("pill", UiRect.At(Align.Top, 0f, 16f, 138f, 42f), stars,
            Kit.Picture("icon/lock", UiRect.At(Align.Left, 8f, 0f, 28f, 28f)), Kit.Picture("item/star", UiRect.At(Align.Right, -4f, 1f, 32f, 32f)));
        var button = new ElementButton { Colors = new() { Disabled = Color.White } };
        card.With(button, new ButtonClickEffect_Scale());
        var grey = card.ThatCanBeGrey().Need<GreyEffect>();
        var all = new ButtonDifficult
        {
            textStar = stars.Need<Label>(), button = button, imageCompleted = completed, imageSelected = chosen, imageLock = closed,
            greyEffect = grey,
        };
        card.With(chosen, completed, closed, all);
        return all;
    }

    private static ShipSelectorForPreBattle Ships(float top)
    {
        var list = Kit.List(UiRect.Along(Align.Top, 168f, inset: 40f, margin: 0f),
            new HorizontalLayout { Spacing = 14f, Padding = new Padding(20f, 10f), Align = Align.Left });
        var (damage, number) = HangarParts.Damage(UiRect.Along(Align.Top, 38f, margin: 16f), Align.Right);
        var selector = new ShipSelectorForPreBattle
        {
            textDamage = number,
            shipItemUiContainer = list.Find("content")!, shipItemUiTemplate = Ship, scrollRect = list.Need<ScrollView>(),
        };
        _ = new SceneObject("ships") { UiRect.Along(Align.Top, 210f, inset: top, margin: 6f), selector, Heading("choose ship"), damage, list };
        return selector;
    }

    private static ItemBoosterSelector Boosters(float top)
    {
        var group = new GroupButton { m_selectMode = SelectMode.Multiple, m_clickAgainToUnSelect = true };
        var row = new SceneObject("cells") { UiRect.Along(Align.Top, 116f, inset: 46f, margin: 12f),
            new HorizontalLayout { Spacing = 13f, Align = Align.Center }, group };
        var selector = new ItemBoosterSelector { itemBoosterContainer = row, itemBoosterUiTemplate = Booster, groupButtonItemBooster = group };
        _ = new SceneObject("boosters") { UiRect.Along(Align.Top, 170f, inset: top, margin: 6f), selector, Heading("choose items"), row };
        return selector;
    }

    private static SceneObject Heading(string key) => Kit.Text(key, 28f, UiRect.Along(Align.Top, 38f, margin: 16f), Kit.Soft, Align.Left);
}
