using Nimbrel.TutorialSystem;
using Vantoria.Gallery;
using Vantoria.Missions;

namespace Vantoria.Pilot;

/// <summary>Lets the simulated player see the screen, and records each event in the day's log.</summary>
internal sealed class Senses : IDisposable
{
    private readonly Host host;
    private readonly Memory memory;
    private readonly Action? eachFrame;
    private readonly Disposables listeners = new();
    private Ledger? ledger;

    public Senses(Host host, Memory memory, Action? eachFrame)
    {
        (this.host, this.memory, this.eachFrame) = (host, memory, eachFrame);
        Fingers = new Fingers(Frame, step => Diary.RecordTap($"{Seconds:0}: {step}"));
        Start.Install();
        FrameRenderer.Backend = new CountingBackend();
        App.RefreshRate = 60;
        PersistentObjects.Install();
        Scenes.Load(Boot.SceneName);
    }

    public Diary Diary { get; } = new();
    public Fingers Fingers { get; }
    public double Seconds { get; private set; }

    /// <summary>True if the simulated player has found a fault in the game. The simulated day then ends.</summary>
    public bool HasFault => Diary.Faults.Count > 0;

    /// <summary>Number of payments, rewards and upgrades. While it stays the same, the player makes no progress.</summary>
    public int Gains { get; private set; }

    /// <summary>The view at the centre of the screen. Null if there is none.</summary>
    public static ViewAnim? TopView => Ui.TopmostAt(Ui.ScreenCenter)?.GetInParents<ViewAnim>();

    /// <summary>The button that a tutorial highlights, while the menu ignores taps elsewhere. Null outside tutorials.</summary>
    public static UiRect? HighlightedButton =>
        Scenes.Find<TutorialHighlighter>() is { IsBusy: true } lesson ? lesson.currentHighlightObjectClone : null;

    /// <summary>True while a view opens or closes, or the scene changes.</summary>
    public static bool IsTransitioning => TopView is { IsOpened: false } || !SceneTransitioner.Default.viewAnimAttached.IsClosed;

    /// <summary>Starts recording payments, purchases and completed missions. The save must be open.</summary>
    public void StartRecording()
    {
        ledger = new Ledger();
        GlobalStream.Hangar.onReport.Subscribe(report =>
        {
            Gains++;
            Diary.Upgrades++;
            (memory.BattlesSincePurchase, memory.Defeats) = (0, 0);
            Record($"{report.change} {report.id} {report.level}");
        }).AddTo(listeners);
        DailyMissionDI.onReceivedMissionReward.Subscribe(_ => Diary.Missions++).AddTo(listeners);
        AchievementDI.onReceivedReward.Subscribe(_ => Diary.Missions++).AddTo(listeners);
        MoneyDI.onTransaction.Subscribe(paid =>
        {
            Gains++;
            Diary.RecordPayment(paid);
            if (paid is { transactionType: MoneyTransactionType.Increase, moneyType: MoneyType.Coin }) memory.CoinsEarned += paid.amount;
        }).AddTo(listeners);
    }

    public void Dispose()
    {
        listeners.Dispose();
        ledger?.Dispose();
    }

    /// <summary>Returns a view's name for the day's log: its popup class, or the object's name if the view is not a popup.</summary>
    public static string NameOf(ViewAnim view) =>
        view.Object.Components.Select(x => x.GetType().Name).FirstOrDefault(name => name.StartsWith("Popup")) ?? view.Object.Name;

    public void Record(string what) => Diary.Events.Add($"{Seconds,6:0}  {what}");

    public void Wait(float time)
    {
        for (var left = time; left > 0f; left -= 1f / Autopilot.FramesPerSecond) Frame();
    }

    public void Frame() => Frame(1.0 / Autopilot.FramesPerSecond);

    /// <summary>Presses the back key until <paramref name="isDone"/> returns true, at most eight times.</summary>
    public void CloseAll(Func<bool> isDone)
    {
        for (var i = 0; i < 8 && !isDone() && !HasFault; i++)
        {
            Fingers.Press(Input.BackKey);
            Wait(1f);
        }
    }

    /// <summary>Returns a hash of what the player sees, to detect whether a tap had an effect.</summary>
    public int HashScreen() => HashCode.Combine(
        Fingers.DescribeLocation(), Gains, Diary.Battles,
        string.Join(",", Scenes.FindAll<Label>().Select(x => x.Text)), Scenes.FindAll<Image>().Count);

    private void Frame(double length)
    {
        host.Frame(length);
        eachFrame?.Invoke();
        Seconds += length;
        Diary.Faults.AddRange(host.Logs.Where(x => x.Level >= LogLevel.Error).Select(x => x.ToString()));
        host.ClearLogs();
        if (ledger is null) return;
        Diary.Faults.AddRange(ledger.Check());
        if (TopView is { } view && memory.IsFirstTime(NameOf(view))) Record($"opens {NameOf(view)} for the first time");
    }
}
