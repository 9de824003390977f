using System.Collections;

namespace Nimbrel.RxSystem.Examples;

/// <summary>Manual test for the reactive core. Press the mouse buttons and the keys 2 and 3.</summary>
public sealed class TestNimbrelRx : Component
{
    private readonly Subject onTimeOut = new();
    private readonly Disposables disposables = new();

    public FloatRx hp { get; init; } = new();

    protected override void OnStart()
    {
        hp.SubscribeUntilDestroy(value => Log.Info($"On Hp Changed: {value}"), this);
        onTimeOut.SubscribeOnceUntilDestroy(OnTimeout, this);
    }

    protected override void OnUpdate()
    {
        if (Input.TouchCount > 0 && Input.Touches[0].Phase == TouchPhase.Began) NimbrelRx.RunAction(() => Log.Info("Nothing in your eyes"));
        if (Input.IsKeyDown(Input.SecondaryButton)) NimbrelRx.RunActionDelay(() => Log.Info("Delay"), 1f, useUnscaledTime: true);
        if (Input.IsKeyDown("Two")) onTimeOut.Emit();
        if (Input.IsKeyDown("Three")) TestWaitTokenTimeout();
    }

    private void OnTimeout()
    {
        Log.Info("OnTimeout");
        disposables.Dispose();
    }

    /// <summary>Waits only 3 s for a token that finishes after 5 s.</summary>
    public void TestWaitTokenTimeout()
    {
        var token = new WaitToken();
        StartRoutine(FinishLater());
        token.OnFinish(_ => Log.Info("Wt finished"));
        token.OnFinishTimeOutUnscaledTime(t => Log.Info(t.IsFinished ? "Wt finished" : "Wait TimeOut"), 3f);
        Log.Info("Start TestWaitTokenTimeout");

        IEnumerator FinishLater()
        {
            yield return new WaitSeconds(5f);
            token.SetResult();
        }
    }

    public void LogDelay()
    {
        Log.Info("Call Run Action Delay");
        NimbrelRx.RunActionDelay(() => Log.Info("Log Delay"), 3f, useUnscaledTime: true);
    }

    /// <summary>Emits on another thread while observers use the main thread. This must not deadlock.</summary>
    public void TestDeadLock()
    {
        var subject = new Subject<string>(onlyEmitOnMainThread: false);
        subject.Subscribe(_ => NimbrelRx.RunAction(() => Log.Info("Bắt đầu")));
        subject.Subscribe(_ => Task.Run(() => subject.UnSubscribe(null)));
        Action<string> nothing = _ => { };
        for (var i = 0; i < 10000; i++) subject.Subscribe(nothing);
        subject.Subscribe(_ => NimbrelRx.RunAction(() => Log.Info("Ko deadlock")));
        Task.Run(() =>
        {
            Thread.Sleep(1000);
            subject.Emit("cc");
        });
    }

    /// <summary>Ten tasks race to finish the same token. All but the first log an error.</summary>
    public async Task Haha()
    {
        Log.Info("Bắt đầu haha");
        var token = new WaitToken();
        for (var i = 0; i < 10; i++)
        {
            _ = Task.Run(() =>
            {
                Thread.Sleep(1000);
                token.SetResult();
            });
        }
        await token;
        Log.Info("đợi ok");
    }
}
