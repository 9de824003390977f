using System.Collections;
using Nimbrel.SceneTransitionerSystem;

/// <summary>
/// Changes scenes behind a loading view: the view opens, the new scene takes over, the view closes. A scene that does not exist or
/// cannot be built leaves the old one running, and the log says why.
/// </summary>
public sealed partial class SceneTransitioner : Singleton<SceneTransitioner>
{
    private const int FramesToSettle = 10;

    // Asked for and not yet begun, under way, and loaded while the view is still there.
    private (string Name, bool AllowActivation)? m_sceneToLoad;
    private SceneLoad? m_asyncOperation;
    private string loadedScene = "";

    private Sprite? m_defaultMainBackground;
    private float m_defaultMinDuration;
    private float m_progressUI;

    /// <summary>The one that the whole game uses.</summary>
    public bool m_isDefault { get; init; }

    public required ViewAnim viewAnimAttached { get; init; }

    public ProgressBar? m_progressor { get; init; }

    public required Image m_mainBackground { get; init; }

    public required Label m_textHint { get; init; }

    /// <summary>Real seconds for which the view stays at least, so that nobody sees it flash by.</summary>
    public float m_minDuration { get; set; } = 0.25f;

    /// <summary>Hidden while the loaded scene waits for its permission to begin.</summary>
    public List<SceneObject> m_listDeactiveWhenWaitSceneActivation { get; init; } = [];

    public static SceneTransitioner Default
    {
        get
        {
            if (InstanceOrNull is { } known) return known;
            if (SceneTransitionerSetting.Instance?.Default is not { } template)
            {
                Log.Info(
                    "<color=red>You are using Scene Transitioner Sample. Create a default in the menu Nimbrel/Scene Transitioner/Setting</color>");
                template = Templates.Require("Nimbrel/SceneTransitionerSample");
            }
            return SetInstance(template.CreateObject().Require<SceneTransitioner>());
        }
    }

    /// <summary>
    /// Loads a scene. Hint, background and shortest duration go back to the usual ones: set yours after this call.
    /// While another load is under way, that one is finished first.
    /// </summary>
    /// <param name="allowSceneActivation">False holds the loaded scene back until <see cref="SetAllowSceneActivation"/>.</param>
    public void LoadSceneAsync(string sceneName, bool allowSceneActivation = true)
    {
        m_sceneToLoad = (sceneName, allowSceneActivation);
        // Nobody will ask for the scene before any more.
        if (m_asyncOperation is not null) SetAllowSceneActivation();
        else Begin();
        SetParameterToDefault();
    }

    /// <summary>Lets a scene that was held back begin, as soon as it is loaded.</summary>
    public void SetAllowSceneActivation()
    {
        if (m_asyncOperation is not null) m_asyncOperation.AllowActivation = true;
    }

    public void SetHint(string hint) => m_textHint.Text = hint;

    public void SetMainBackground(Sprite? picture) => m_mainBackground.Sprite = picture;

    public void SetMinDuration(float seconds) => m_minDuration = seconds;

    /// <summary>The bar moves up to the progress, and jumps back to a lower one.</summary>
    public void SetProgressUI(float progress)
    {
        m_progressUI = progress;
        if (m_progressor is null) return;
        if (progress > m_progressor.Progress) m_progressor.MoveToProgress(progress);
        else m_progressor.Progress = progress;
    }

    public float GetProgressUI() => m_progressor?.Progress ?? m_progressUI;

    public void SetActiveListDeactiveWaitSceneActivation(bool active)
    {
        foreach (var x in m_listDeactiveWhenWaitSceneActivation) x.Active = active;
    }

    protected override bool IsSingleton => m_isDefault;

    protected override string DuplicateMessage => "<color=red>Chỉ được có 1 SceneTransitioner Default tồn tại ---> Xóa</color>";

    protected override void OnSingletonWake()
    {
        viewAnimAttached.ViewEvent.OnOpened.Add(_ => Load());
        viewAnimAttached.ViewEvent.OnClosed.Add(_ => OnViewClosed());
        m_defaultMainBackground = m_mainBackground.Sprite;
        m_defaultMinDuration = m_minDuration;
    }

    private void SetParameterToDefault()
    {
        SetHint("");
        SetMainBackground(m_defaultMainBackground);
        SetMinDuration(m_defaultMinDuration);
    }

    private void Begin()
    {
        // The start of the game opens the view ahead, and its bar goes on from where it stands.
        if (!viewAnimAttached.IsOpened || GetProgressUI() >= 1f) SetProgressUI(0f);
        SetActiveListDeactiveWaitSceneActivation(true);
        // A loading view that stands in a scene must outlive it.
        Object.KeepAcrossScenes();
        if (viewAnimAttached.IsOpened) Load();
        else viewAnimAttached.Open();
    }

    private void Load()
    {
        if (m_sceneToLoad is not { } scene || m_asyncOperation is not null) return;
        m_sceneToLoad = null;
        try
        {
            m_asyncOperation = Scenes.Load(scene.Name);
        }
        catch (SceneLoadException error)
        {
            Log.Exception(error, this);
            viewAnimAttached.Close();
            return;
        }
        m_asyncOperation.AllowActivation = false;
        // Not on this object: whatever becomes of the loading view, the scene arrives.
        NimbrelRx.RunRoutine(IELoadSceneAsync(m_asyncOperation, scene.AllowActivation));
    }

    private IEnumerator IELoadSceneAsync(SceneLoad load, bool allowSceneActivation)
    {
        var start = Time.UnscaledNow;
        OnLoadStart(load.SceneName);
        ShowProgress(load.Progress);
        load.AllowActivation |= allowSceneActivation;
        ShowProgress(1f);
        while (this.IsAlive() && GetProgressUI() < 1f) yield return WaitEndOfFrame.Instance;

        if (!load.AllowActivation) SetActiveListDeactiveWaitSceneActivation(false);
        while (!load.IsDone) yield return WaitEndOfFrame.Instance;
        CollectGarbage();

        // The first frames of a scene are its slowest.
        for (var i = 0; i < FramesToSettle; i++) yield return WaitEndOfFrame.Instance;
        var remaining = m_minDuration - (Time.UnscaledNow - start);
        if (allowSceneActivation && remaining > 0f) yield return new WaitRealSeconds(remaining);

        m_asyncOperation = null;
        loadedScene = load.SceneName;
        OnLoadDone(load.SceneName);
        GoOn();
    }

    /// <summary>
    /// The next collection would move aside what the scene was built of, and stop a battle for that. Each makes it older by a step, and behind the
    /// second it rests.
    /// </summary>
    private static void CollectGarbage()
    {
        GC.Collect();
        GC.Collect(1);
    }

    private void ShowProgress(float progress)
    {
        SetProgressUI(progress);
        OnProgressChanged(progress);
    }

    /// <summary>After a load: to the scene that was asked for meanwhile, or back to the game.</summary>
    private void GoOn()
    {
        // Somebody who heard that the load is done may have begun another one already.
        if (m_asyncOperation is not null) return;
        if (m_sceneToLoad is { } next)
        {
            if (this.IsAlive()) Begin();
            else Default.LoadSceneAsync(next.Name, next.AllowActivation);
        }
        else if (!this.IsAlive() || viewAnimAttached.IsClosed)
        {
            OnViewClosed();
        }
        else
        {
            viewAnimAttached.Close();
        }
    }

    private void OnViewClosed()
    {
        // Somebody closed it too early: the scene comes all the same.
        Load();
        if (m_asyncOperation is not null) return;
        var scene = loadedScene;
        loadedScene = "";
        if (scene.Length > 0) OnTransitionEnd(scene);
        // Who heard of it may be using this view again.
        if (!m_isDefault && viewAnimAttached.IsClosed) Object.Destroy();
    }
}
