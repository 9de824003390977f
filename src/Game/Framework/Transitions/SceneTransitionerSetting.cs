namespace Nimbrel.SceneTransitionerSystem;

/// <summary>Path of the template for the game's loading view, loaded from assets/Settings/SceneTransitioner.json.</summary>
public sealed class SceneTransitionerSetting
{
    public string m_default = "";

    public static SceneTransitionerSetting? Instance => Resources.Load<SceneTransitionerSetting>("Settings/SceneTransitioner");

    public Template? Default => Resources.Load<Template>(m_default);
}
