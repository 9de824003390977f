using Nimbrel.GroupButtonSystem;
using Nimbrel.UI;

namespace Vantoria.Content.UI;

/// <summary>Builds the popup that opens before a campaign level, for choosing the difficulty, the ship and the items.</summary>
public static class PopupPreCampaignBattleLook
{
    [Template("View/pre campaign battle")]
    public static readonly Template<PopupPreCampaignBattleManager> View = new(() =>
    {
        var (easy, medium, hard) = (Difficulty(0, DifficultType.Easy, Tone.Blue, "enemy/scout"),
            Difficulty(1, DifficultType.Medium, Tone.Violet, "enemy/watcher"), Difficulty(2, DifficultType.Hard, Tone.Red, "enemy/bat"));
        var coins = Kit.Text("", 46f, color: Kit.Gold);
        var plus = Kit.Text($"+", 40f);
        var (trophies, trophy) = (Kit.Text("", 46f, color: Color.Hex("#a8f0ff")), Kit.Picture((Sprite?)null, UiRect.Center(62f, 62f)));
        var rewards = Kit.Panel("panel_inner", UiRect.Along(Align.Top, 78f, inset: 302f, margin: 18f),
            new HorizontalLayout { Align = Align.Center, Spacing = 14f }, Kit.Picture("item/coin", UiRect.Center(58f, 58f)), coins, plus, trophy,
            trophies);
        var (ships, boosters) = (PopupPreBattleLook.Ships(400f), PopupPreBattleLook.Boosters(612f));
        var fight = PopupPreBattleLook.Fight();
        var popup = PopupPreBattleLook.Popup(978f, rewards, easy.Object, medium.Object, hard.Object, ships.Object, boosters.Object, fight);
        return popup.With(new PopupPreCampaignBattleManager
        {
            viewAnim = popup.Require<ViewAnim>(),
            textTitle = popup.Find("content/title")!.WithDynamicText("level x"),
            textEnergy = fight.WithDynamicText("fight x energy"),
            buttonFight = fight.Require<Button>(),
            buttonBack = popup.Find("content/back")!.Require<Button>(),
            itemBoosterSelector = boosters,
            shipSelector = ships,
            buttonEasy = easy,
            buttonMedium = medium,
            buttonHard = hard,
            textCoinReward = coins.Require<Label>(),
            iconPlus = plus,
            textEvolutionReward = trophies.Require<Label>(),
            imageEvolutionReward = trophy.Require<Image>(),
        });
    });

    private static ButtonDifficult Difficulty(int index, DifficultType difficult, Tone tone, string art)
    {
        const float CardWidth = 188f, Gap = 20f;
        var card = Kit.Panel($"card_{tone.ToString().ToLowerInvariant()}",
            UiRect.At(Align.Top, (index - 1) * (CardWidth + Gap), -108f, CardWidth, 176f),
            Kit.Picture(art, UiRect.Fill(30f, 56f, 30f, 16f)),
            Kit.Text(DifficultTable.GetKeyUILocalization(difficult), 32f, UiRect.Along(Align.Bottom, 46f, inset: 16f, margin: 16f)));
        var chosen = Kit.Mark("frame_select", 8f);
        var done = Kit.Picture("icon/check", UiRect.Fill(9f, 12f, 9f, 6f));
        var completed = Kit.Panel("round_green", UiRect.At(Align.TopRight, 8f, -30f, 50f, 52f), done);
        var stars = Kit.Text("", 27f, UiRect.Fill(36f, 3f, 32f, 3f));
        var lockIcon = Kit.Picture("icon/lock", UiRect.At(Align.Left, 8f, 0f, 28f, 28f));
        var counter = Kit.Panel("pill", UiRect.At(Align.Top, 0f, 16f, 164f, 42f), stars, lockIcon,
            Kit.Picture("item/star", UiRect.At(Align.Right, -4f, 1f, 32f, 32f)));
        var button = new ElementButton { Colors = new() { Disabled = Color.White } };
        card.With(button, new ButtonClickEffect_Scale());
        var grey = card.WithGreyEffect().Require<GreyEffect>();
        var alpha = new UiGroup();
        var difficultyButton = new ButtonDifficult
        {
            textStar = stars.Require<Label>(), button = button, imageCompleted = completed, imageSelected = chosen, imageLock = lockIcon,
            greyEffect = grey, groupAlpha = alpha,
        };
        card.With(alpha, chosen, completed, counter, difficultyButton);
        return difficultyButton;
    }
}
