using System.Collections;
using Nimbrel.SceneTransitionerSystem;

/// <summary>Changes scenes behind a loading view. If the load fails, the old scene keeps running.</summary>
public sealed partial class SceneTransitioner : Singleton<SceneTransitioner>
{
    private const int FramesToSettle = 10;

    // The requested scene. Null once it has started to load.
    private (string Name, bool AllowActivation)? m_sceneToLoad;

    // Null unless a scene is loading.
    private SceneLoad? m_asyncOperation;

    // Name of the scene that was just loaded. Empty once the loading view has closed.
    private string loadedScene = "";

    private Sprite? m_defaultMainBackground;
    private float m_defaultMinDuration;
    private float m_progressUI;

    /// <summary>True for the instance shared by the whole game.</summary>
    public bool m_isDefault { get; init; }

    public required ViewAnim viewAnimAttached { get; init; }

    public ProgressBar? m_progressor { get; init; }

    public required Image m_mainBackground { get; init; }

    public required Label m_textHint { get; init; }

    /// <summary>Minimum time from the start of a load to its end, in unscaled seconds.</summary>
    public float m_minDuration { get; set; } = 2f;

    /// <summary>Objects that are hidden while a loaded scene waits to be activated.</summary>
    public List<SceneObject> m_listDeactiveWhenWaitSceneActivation { get; init; } = [];

    public static SceneTransitioner Default
    {
        get
        {
            if (InstanceOrNull is { } instance) return instance;
            if (SceneTransitionerSetting.Instance?.Default is not { } template)
            {
                Log.Info(
                    "<color=red>You are using Scene Transitioner Sample. Create a default in the menu Nimbrel/Scene Transitioner/Setting</color>");
                template = Templates.Require("Nimbrel/SceneTransitionerSample");
            }
            return SetInstance(template.CreateObject().Require<SceneTransitioner>());
        }
    }

    /// <summary>Loads a scene. Resets the hint, background and minimum duration, so set them after this call.</summary>
    public void LoadSceneAsync(string sceneName) => Request(sceneName, allowSceneActivation: true);

    /// <inheritdoc cref="LoadSceneAsync(string)"/>
    /// <param name="allowSceneActivation">False keeps the loaded scene inactive until <see cref="SetAllowSceneActivation"/> is called.</param>
    public void LoadSceneAsync(string sceneName, bool allowSceneActivation)
    {
        if (viewAnimAttached.IsOpened) Log.Info("View Opened");
        Request(sceneName, allowSceneActivation);
    }

    /// <summary>Activates a scene that was loaded with <c>allowSceneActivation: false</c>, as soon as it is ready.</summary>
    public void SetAllowSceneActivation()
    {
        if (m_asyncOperation is not null) m_asyncOperation.AllowActivation = true;
    }

    public void SetHint(string hint) => m_textHint.Text = hint;

    public void SetMainBackground(Sprite? sprite) => m_mainBackground.Sprite = sprite;

    public void SetMinDuration(float seconds) => m_minDuration = seconds;

    /// <summary>Sets the progress bar. Increases are animated, decreases take effect immediately.</summary>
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

    private void Request(string sceneName, bool allowSceneActivation)
    {
        m_sceneToLoad = (sceneName, allowSceneActivation);
        // Let the scene that is being loaded activate. Otherwise, its load may never finish and would block the next one.
        if (m_asyncOperation is not null) SetAllowSceneActivation();
        else Begin();
        SetParameterToDefault();
    }

    private void SetParameterToDefault()
    {
        SetHint("");
        SetMainBackground(m_defaultMainBackground);
        SetMinDuration(m_defaultMinDuration);
    }

    private void Begin()
    {
        // Reset the progress bar if the view is closed or its bar is full.
        // At the start of the game, the view is already open, so its bar continues.
        if (!viewAnimAttached.IsOpened || GetProgressUI() >= 1f) SetProgressUI(0f);
        SetActiveListDeactiveWaitSceneActivation(true);
        // A loading view that belongs to a scene must survive the scene change.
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
        // Run the routine globally, so that the scene is loaded even if this view is destroyed.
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

        // The first frames of a scene are the slowest, so they run behind the loading view.
        for (var i = 0; i < FramesToSettle; i++) yield return WaitEndOfFrame.Instance;
        var remaining = m_minDuration - (Time.UnscaledNow - start);
        if (allowSceneActivation && remaining > 0f) yield return new WaitRealSeconds(remaining);

        m_asyncOperation = null;
        loadedScene = load.SceneName;
        OnLoadDone(load.SceneName);
        StartNextOrClose();
    }

    /// <summary>Promotes the new scene's objects to the oldest generation, to keep later collections short.</summary>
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

    /// <summary>Starts the next requested load, or closes the view if there is none.</summary>
    private void StartNextOrClose()
    {
        // A handler of OnLoadDone may have started another load.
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
        // If another scene was requested while the view was closing, load it now.
        Load();
        if (m_asyncOperation is not null) return;
        var scene = loadedScene;
        loadedScene = "";
        if (scene.Length > 0) OnTransitionEnd(scene);
        // A handler of OnTransitionEnd may have opened this view again.
        if (!m_isDefault && viewAnimAttached.IsClosed) Object.Destroy();
    }
}
