using Nimbrel.SaveGameSystem;
using Nimbrel.TutorialSystem;

namespace Vantoria.Tutorial;

/// <summary>The first battle of a new player. It leads to the first level of the campaign.</summary>
public sealed class TutorialModeManager : PracticeModeManager
{
    public const string SceneName = "Tutorial";

    /// <summary>Few for the guns that the player has by then.</summary>
    private const float BossHp = 500f;

    public required List<Template> listWaveTemplate { get; init; }

    /// <summary>Shows how to fly, from the moment when the ship can be steered.</summary>
    public required SceneObject introMove { get; init; }

    protected override string Where => "tutorial mode";

    protected override void OnWake()
    {
        base.OnWake();
        popupWin.nextLevel += PlayFirstCampaignLevel;
        popupWin.returnToMainMenu += BackToMainMenu;
        popupPause.returnToMainMenu += BackToMainMenu;
    }

    public static void PlayFirstCampaignLevel() => PopupPreCampaignBattleManager.ShowForLevel(1).overrideBackActionOnce = BackToMainMenu;

    public static void BackToMainMenu() => BattleExits.leave?.Invoke(GameModeType.Campaign, true);

    protected override IEnumerable<Template?> ChooseWaves() => listWaveTemplate;

    protected override float? HpOfBoss(int wave) => BossHp;

    protected override void OnShipSpawned(SceneObject spawned) => introMove.Active = true;

    /// <summary>With the step, so that nobody who is cut off now fights and is paid again.</summary>
    protected override void Pay() => SaveGame.Default.Change(() =>
    {
        TutorialDI.SetTutorialCompleted(TutorialDI.DefaultCategory, TutorialMotor_First.Id);
        base.Pay();
    });
}
