namespace Nimbrel.Engine;

public enum LoopKind
{
    /// <summary>Each loop begins at the start value again.</summary>
    Restart,

    /// <summary>Every second loop plays backwards.</summary>
    BackAndForth,

    /// <summary>Each loop starts at the value where the previous one ended.</summary>
    Incremental,
}

/// <summary>Changes a value over time. Starts in the frame after its creation.</summary>
public abstract class Tween
{
    // Frame times are rounded, so a tween that is this close to its end counts as finished.
    private const double Tolerance = 1e-5;

    private readonly int creationFrame = Time.FrameCount;
    private EngineObject? owner;
    private double time;
    private bool hasBegun;
    private bool isOver;
    private bool hasFailed;
    private int loop;

    internal float Delay;
    internal int Loops = 1;
    internal LoopKind LoopKind;
    internal bool Unscaled;
    internal bool Relative;
    internal Ease Ease = Tweens.DefaultEase;
    internal Func<float, float>? Curve;
    internal Action? Updated, Stepped, Completed, Killed;

    internal Sequence? ParentSequence;

    /// <summary>Number of loops that an incremental parent sequence has completed. Each loop shifts this tween's values further.</summary>
    internal int ParentLoops;

    private protected Tween(float duration)
    {
        if (!(duration >= 0f)) throw new ArgumentOutOfRangeException(nameof(duration), duration, "A tween cannot last less than 0 seconds.");
        Duration = duration;
        Tweens.Add(this);
    }

    /// <summary>The object that the tween changes. The tween ends when this object is destroyed.</summary>
    public object? Target
    {
        get;
        internal set
        {
            field = value;
            owner = value is Transform transform ? transform.Object : value as EngineObject;
        }
    }

    /// <summary>True until the tween has ended, including before it starts and while it is paused.</summary>
    public bool IsActive { get; private set; } = true;

    public bool IsPaused { get; private set; }

    /// <summary>Seconds per loop, without the delay.</summary>
    public float Duration { get; private protected set; }

    /// <summary>Total seconds played over all loops, without the delay.</summary>
    public float Elapsed => (float)Math.Max(0.0, time - Delay);

    internal bool HasBegun => hasBegun;

    internal double TotalLength => Delay + (double)Duration * Loops;

    internal virtual bool HasEnded => !IsActive || owner is { IsDestroyed: true };

    public void Pause() => IsPaused = true;

    public void Play() => IsPaused = false;

    /// <summary>Ends the tween at its current value, or at its end value if <paramref name="complete"/> is true.</summary>
    public void Kill(bool complete = false)
    {
        if (!IsActive) return;
        if (complete) Complete();
        else End(silently: false);
    }

    /// <summary>Jumps to the end. An endless tween jumps to the end of its current loop.</summary>
    public void Complete()
    {
        if (!IsActive) return;
        if (Loops < 0) Loops = loop + 1;
        if (HasEnded) End(silently: true);
        else Run(TotalLength);
    }

    /// <summary>Returns an object that a routine can yield to wait until the tween has ended.</summary>
    public FrameWait WaitForCompletion() => new Wait(this);

    internal void Advance(double scaledSeconds, double realSeconds)
    {
        if (HasEnded)
        {
            End(silently: true);
            return;
        }
        var seconds = Unscaled ? realSeconds : scaledSeconds;
        if (IsPaused || seconds <= 0.0 || creationFrame == Time.FrameCount) return;
        Run(time + seconds);
    }

    private void Run(double to)
    {
        TrySeek(to);
        if (isOver && ParentSequence is null) End(silently: false);
    }

    /// <summary>Jumps to a time in seconds, including the delay. An exception ends the tween for good.</summary>
    internal void TrySeek(double to)
    {
        if (!hasFailed && !SafeCall.Run(static (tween, to) => tween.Seek(to), this, to, owner)) hasFailed = isOver = true;
    }

    private void Seek(double to)
    {
        time = to;
        var elapsed = to - Delay;
        if (!hasBegun)
        {
            if (elapsed < -Tolerance) return;
            hasBegun = true;
            Begin();
        }

        var isAtEnd = Loops >= 0 && elapsed >= (double)Duration * Loops - Tolerance;
        int currentLoop;
        float progress;
        if (isAtEnd) (currentLoop, progress) = (Math.Max(Loops - 1, 0), 1f);
        else if (elapsed <= 0.0) (currentLoop, progress) = (0, 0f);
        else if (Duration <= 0f) (currentLoop, progress) = (loop + 1, 1f);
        else
        {
            var loops = elapsed / Duration;
            currentLoop = (int)loops;
            progress = (float)(loops - currentLoop);
        }

        ShowAt(progress, currentLoop);
        Updated?.Invoke();
        for (; loop < currentLoop && IsActive; loop++) InvokeCallbacks(Stepped);
        loop = currentLoop;
        if (isAtEnd && !isOver && IsActive)
        {
            isOver = true;
            InvokeCallbacks(Stepped);
            if (IsActive) InvokeCallbacks(Completed);
        }
        isOver = isAtEnd;
    }

    /// <summary>Rewinds the tween without calling callbacks, for the next loop of its sequence.</summary>
    internal void Rewind(int parentLoops)
    {
        ParentLoops = parentLoops;
        if (!hasBegun) return;
        time = 0.0;
        loop = 0;
        isOver = false;
        if (parentLoops == 0) ShowAt(0f, 0);
    }

    internal virtual void End(bool silently)
    {
        if (!IsActive) return;
        IsActive = false;
        if (!silently) InvokeCallbacks(Killed);
    }

    private void InvokeCallbacks(Action? listeners) => SafeCall.RunEach(listeners, owner);

    private void ShowAt(float progress, int loopIndex)
    {
        if (LoopKind == LoopKind.BackAndForth && (loopIndex & 1) != 0) progress = 1f - progress;
        Show(Curve is null ? Ease.At(progress) : Curve(progress), loopIndex);
    }

    private protected virtual void Begin() { }

    private protected abstract void Show(float progress, int loopIndex);

    private sealed class Wait(Tween tween) : FrameWait
    {
        public override bool KeepWaiting => tween.IsActive;
    }
}

/// <summary>Methods that configure a tween right after its creation. New callbacks are added to earlier ones.</summary>
public static class TweenSettings
{
    extension<T>(T tween) where T : Tween
    {
        /// <summary>Sets the delay in seconds. The start value is only read after the delay.</summary>
        public T SetDelay(float seconds)
        {
            tween.Delay = Math.Max(0f, seconds);
            return tween;
        }

        public T SetEase(Ease ease)
        {
            tween.Ease = ease;
            tween.Curve = null;
            return tween;
        }

        /// <summary>Uses a custom easing function. The tween ends at the function's value for a progress of 1, which need not be 1.</summary>
        public T SetEase(Func<float, float> curve)
        {
            tween.Curve = curve;
            return tween;
        }

        /// <summary>Uses real time, so that the tween also runs while the game is paused.</summary>
        public T SetUnscaled(bool unscaled = true)
        {
            tween.Unscaled = unscaled;
            return tween;
        }

        /// <summary>Sets how often the tween plays. -1 repeats forever.</summary>
        public T SetLoops(int loops, LoopKind kind = LoopKind.Restart)
        {
            tween.Loops = loops < 0 ? -1 : Math.Max(1, loops);
            tween.LoopKind = kind;
            return tween;
        }

        /// <summary>Treats the end value as an offset from the start value.</summary>
        public T SetRelative(bool relative = true)
        {
            tween.Relative = relative;
            return tween;
        }

        /// <summary>Ties the tween to an object. The tween ends when the object is destroyed or passed to <see cref="Tweens.Kill"/>.</summary>
        public T SetTarget(object target)
        {
            tween.Target = target;
            return tween;
        }

        public T OnUpdate(Action call)
        {
            tween.Updated += call;
            return tween;
        }

        /// <summary>Adds a callback that runs at the end of every loop.</summary>
        public T OnStep(Action call)
        {
            tween.Stepped += call;
            return tween;
        }

        public T OnComplete(Action call)
        {
            tween.Completed += call;
            return tween;
        }

        /// <summary>Adds a callback that is called when the tween completes or is killed, but not if its target was destroyed.</summary>
        public T OnKill(Action call)
        {
            tween.Killed += call;
            return tween;
        }
    }
}
