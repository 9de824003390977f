using Nimbrel.SaveGameSystem;
using Nimbrel.TutorialSystem;

namespace Vantoria.Tutorial;

/// <summary>Runs a new player's first battle, which is followed by the first campaign level.</summary>
public sealed class TutorialModeManager : PracticeModeManager
{
    public const string SceneName = "Tutorial";

    /// <summary>Hit points of the boss, low enough for the player's first guns.</summary>
    private const float BossHp = 500f;

    public required List<Template> listWaveTemplate { get; init; }

    /// <summary>Shows how to fly. Activated when the ship can be steered.</summary>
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

    protected override float? GetBossHp(int wave) => BossHp;

    protected override void OnShipSpawned(SceneObject spawned) => introMove.Active = true;

    /// <summary>Completes the tutorial and grants its rewards in one transaction, so that a crash can neither lose nor repeat them.</summary>
    protected override void Pay() => SaveGame.Default.Change(() =>
    {
        TutorialDI.SetTutorialCompleted(TutorialDI.DefaultCategory, TutorialMotor_First.Id);
        base.Pay();
    });
}
