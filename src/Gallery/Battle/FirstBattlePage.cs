using System.Collections;
using Nimbrel.LocalizationSystem;
using Vantoria.Content.Tutorial;
using Vantoria.Tutorial;

namespace Vantoria.Gallery;

/// <summary>Gallery page that plays the game's first battle with the save of a new player.</summary>
public static class FirstBattlePage
{
    private const string SceneName = "Gallery/first battle";

    [Scene(SceneName), Tile("ui/hand", GalleryPart.Battle)]
    public static readonly SceneTemplate Scene = new(() =>
    {
        if (LocalizationManager.CurrentLanguageId is null) LocalizationManager.SetLanguage("en");
        return
        [
            new SceneObject("page")
            {
                new NewPlayer(),
                new GalleryPage
                {
                    About = "Nobody fires before the first touch. Pickups drop on a fixed schedule, and the player cannot lose.",
                    Steps = [new("touch the screen", Touch), new("win", Win)],
                    TakesBackKey = true,
                },
            },
            .. FirstBattle.Build(),
        ];
    });

    private static IEnumerator Touch()
    {
        var prompt = Scenes.Find<TouchPrompt>();
        while (PlayerShipSingleton.GetShipObject(0)?.Get<PlayerShipInput>() is not { Enabled: true }) yield return null;
        if (prompt is not null) prompt.Object.Active = false;
        while (Scenes.FindAll<Bullet>().Count == 0) yield return null;
    }

    private static IEnumerator Win()
    {
        var battle = Scenes.Find<BattleModeManager>()!;
        while (battle.battleState != BattleState.Win)
        {
            foreach (var enemy in Scenes.FindAll<EnemyDead>()) enemy.Dead(PlayerShipSingleton.GetShipObject(0));
            yield return new WaitSeconds(0.5f);
        }
        while (!battle.popupWin.IsOpened) yield return null;
    }

    /// <summary>Logs in a new player, and returns to the gallery when the player leaves the battle.</summary>
    private sealed class NewPlayer : Component
    {
        private readonly (Action<GameModeType, int>? Prepare, Action<GameModeType, bool>? Leave) originalExits =
            (BattleExits.prepare, BattleExits.leave);

        protected override void OnWake()
        {
            Object.Add(new TrialPlayer());
            Nimbrel.SaveGameSystem.SaveGame.Default.DeleteAllChild();
            ShipDI.UnlockShip(ShipDI.defaultShipId);
            BattleExits.leave = (_, _) => SceneTransitioner.Default.LoadSceneAsync(GalleryList.SceneName);
        }

        protected override void OnDestroyed() => (BattleExits.prepare, BattleExits.leave) = originalExits;
    }
}
