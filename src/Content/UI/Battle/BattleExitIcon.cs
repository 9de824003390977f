namespace Vantoria.Content.UI;

/// <summary>Icons for the buttons with which the player leaves a battle.</summary>
internal static class BattleExitIcon
{
    /// <summary>Sprite for the tab that opens when the player leaves the current battle.</summary>
    public static Sprite? Current => Art.Sprite(Scenes.Current.Name switch
    {
        BattleScenes.Campaign => "item/map",
        BattleScenes.EndlessMode => "icon/endless",
        TryModeManager.SceneName => "item/ships",
        _ => "item/home",
    });

    /// <summary>Gives a button that leaves the battle the icon of the screen to which it leads.</summary>
    public static SceneObject WithBattleExitIcon(this SceneObject button) => button.With(new AutoRefresh(() => button.Icon().Sprite = Current));
}
