namespace Nimbrel.SceneTransitionerSystem;

/// <summary>Names the template of the game's loading view. Loaded from assets/Settings/SceneTransitioner.json.</summary>
public sealed class SceneTransitionerSetting
{
    public string m_default = "";

    public static SceneTransitionerSetting? Instance => Resources.Load<SceneTransitionerSetting>("Settings/SceneTransitioner");

    public Template? Default => Resources.Load<Template>(m_default);
}
