using Nimbrel.LocalizationSystem;
using Vantoria.Missions;

namespace Vantoria.Content.UI;

/// <summary>Builds the UI of the special mission for the missions page, the battle and the result screens.</summary>
public static class SpecialMissionLook
{
    private static readonly Template<IconAmountUI> Reward = new(() =>
    {
        var (icon, amount) = (Kit.Picture((Sprite?)null, UiRect.Center(156f, 156f, y: 18f)),
            Kit.Text("", 50f, UiRect.Along(Align.Bottom, 58f, inset: 10f, margin: 8f)));
        return Kit.Panel("slot_violet", UiRect.Center(206f, 222f), icon, amount,
            new IconAmountUI { imageIcon = icon.Require<Image>(), textAmount = amount.Require<Label>() });
    });

    [Template("View/special mission")]
    public static readonly Template<ViewAnim> View = new(() =>
    {
        var item = Item(UiRect.Center(310f, 310f, y: 4f)).With(new Hover());
        var name = Kit.Text(new UiText("special_mission_1", TextGroup.Name), 54f, UiRect.Along(Align.Bottom, 66f, inset: 26f));
        var (bar, count) = (new ProgressBar(), Kit.Text("", 44f));
        var gauge = Kit.Bar(bar, Tone.Green, UiRect.At(Align.Top, 38f, -508f, 556f, 76f));
        gauge.Label().Object.Active = false;
        var rewards = Kit.Group("rewards", UiRect.At(Align.Top, 0f, -610f, 660f, 222f), new HorizontalLayout { Align = Align.Center, Spacing = 20f });
        var collect = Kit.Button("collect", tone: Tone.Amber, at: UiRect.At(Align.Top, 0f, -846f, 460f, 124f), size: 56f);
        var (title, countdown) = (Kit.Text("ends in", 27f, color: Kit.Soft), Countdown(30f));
        var main = Kit.Group("main", UiRect.Fill(),
            Kit.Group("stage", UiRect.Along(Align.Top, 480f),
                Floating(-254f, 116f, 84f), Floating(252f, 124f, 92f), Floating(-210f, -116f, 70f), Floating(212f, -112f, 74f), item, name),
            Kit.Text("special mission rule", 31f, UiRect.At(Align.Top, 0f, -848f, 620f, 90f), Kit.Soft).ShownWhile(
                new LiveCondition(() => !SpecialMissionDI.CanReceiveReward, MissionsLook.ListenToSpecial)),
            gauge.With(count), Item(UiRect.At(Align.TopLeft, 12f, -486f, 122f, 122f)), rewards);
        var panel = Kit.Group("panel", UiRect.Fill(), Stage(), main,
            Kit.Panel("pill", UiRect.At(Align.Top, 0f, -34f, 470f, 54f),
                new HorizontalLayout { Align = Align.Center, Spacing = 12f }, title, countdown),
            collect,
            new SpecialMissionInfoBigView
            {
                mainContainer = main, textMissionItemName = name.Localization(), textProgress = count.Require<Label>(), progressBar = bar,
                imageMissionItemIcon = item.Require<Image>(), rewardItemUiContainer = rewards, rewardItemUiTemplate = Reward,
                buttonCollect = collect.Require<Button>(), textExpirationTitle = title.Localization(),
            });
        return Kit.Page("special mission", Kit.PageView(), panel);
    });

    internal static MenuEntry Entry => new("special mission", "item/special_mission_1",
        () => MainMenuManager.OpenTabByPath($"{MissionsLook.TabsId}/{MissionsLook.Special}"))
    {
        IsShown = () => SpecialMissionDI.IsMissionStarted,
        Caption = () => SpecialMissionDI.IsCompleteAllLevel ? new UiText("collected")
            : (UiText)$"{SpecialMissionDI.Progress}/{SpecialMissionTable.GetRequired(SpecialMissionDI.CurrentLevel)}",
        Dot = MissionsLook.CanClaimSpecial,
        With = item => item.With(new AutoRefresh(() =>
        {
            if (SpecialMissionDI.IsMissionStarted)
                item.Find("icon")!.Require<Image>().Sprite = GameItemTable.GetIcon(SpecialMissionDI.MissionItemId);
        }, MissionsLook.ListenToSpecial)),
    };

    /// <summary>Returns the counter that shows the mission's collected items during a battle.</summary>
    internal static SceneObject Counter()
    {
        var (icon, count) = PillParts(26f);
        return Kit.Panel("pill", UiRect.At(Align.BottomRight, -24f, 112f, 138f, 44f), count, icon,
            // The counter ignores touches, so that the player can steer the ship across it.
            new UiGroup { BlocksTouches = false },
            new SpecialMissionProgressDisplayer { textProgress = count.Require<Label>(), imageMissionItemIcon = icon.Require<Image>() });
    }

    /// <summary>Returns the special mission's row for the victory and defeat screens.</summary>
    public static SceneObject Row()
    {
        var (icon, count) = PillParts(26f);
        var title = Kit.Text("ends in", 30f, color: Kit.Soft);
        var time = Kit.Group("time", new UiRect(), new HorizontalLayout { Align = Align.Center, Spacing = 10f }, title, Countdown(30f));
        var collect = Kit.Button("collect", tone: Tone.Green, at: UiRect.Center(150f, 50f), size: 27f);
        return Kit.Group("special mission", UiRect.Center(560f, 50f), new HorizontalLayout { Align = Align.Center, Spacing = 16f },
            Kit.Panel("pill", UiRect.Center(138f, 44f), count, icon), time, collect.With(new Bounce()),
            new AutoRefresh(() => time.Active = !SpecialMissionDI.CanReceiveReward, MissionsLook.ListenToSpecial),
            new SpecialMissionInfoSmallView
            {
                textProgress = count.Require<Label>(), imageMissionItemIcon = icon.Require<Image>(), buttonCollect = collect.Require<Button>(),
                textExpirationTitle = title.Localization(),
            });
    }

    private static (SceneObject Icon, SceneObject Count) PillParts(float size) =>
        (Kit.Picture((Sprite?)null, UiRect.At(Align.Left, -10f, 1f, 58f, 58f)), Kit.Text("", size, UiRect.Fill(46f, 4f, 14f, 4f)).With(new Bounce()));

    /// <summary>Returns the countdown to the end of the mission. It stays at zero until the next mission starts.</summary>
    private static SceneObject Countdown(float size) => Kit.Countdown(
        () => SpecialMissionDI.ExpirationTime, size, hasClock: false, listen: changed => SpecialMissionDI.onResetMission.Subscribe(changed),
        format: ExpirationTimeDisplayer.ToDaysAndClock);

    /// <summary>Returns the panel behind the item that the mission asks for. Once all levels are complete, it shows a trophy instead.</summary>
    private static SceneObject Stage() => Kit.Panel("card_violet", UiRect.Along(Align.Top, 480f),
        Kit.Panel("panel_inner", UiRect.Fill(18f, 24f, 18f, 18f), new SceneObject("light")
        {
            UiRect.Fill(6f), new Mask(),
            Kit.Picture("fx/glow", UiRect.Center(620f, 620f), Color.Hex("#ff8a5ac0")),
            Kit.Picture("fx/rays", UiRect.Center(900f, 900f), Color.Hex("#ffc0a078")).With(new Turn { degreesPerSecond = 5f }),
        }, Kit.Picture("item/trophy", UiRect.Center(270f, 270f, y: -14f)).With(new Hover())
            .ShownWhile(new LiveCondition(() => SpecialMissionDI.IsCompleteAllLevel, MissionsLook.ListenToSpecial))));

    private static SceneObject Floating(float x, float y, float size) =>
        Item(UiRect.Center(size, size, x, y), Color.White.WithAlpha(0.4f)).With(new Hover());

    /// <summary>Returns the icon of the item to collect this week.</summary>
    private static SceneObject Item(UiRect at, Color? color = null)
    {
        var picture = Kit.Picture((Sprite?)null, at, color);
        return picture.With(new AutoRefresh(() => picture.Require<Image>().Sprite =
            SpecialMissionDI.IsMissionStarted ? GameItemTable.GetIcon(SpecialMissionDI.MissionItemId) : null, MissionsLook.ListenToSpecial));
    }
}
