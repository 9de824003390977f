namespace Nimbrel.Engine;

public enum LoopKind
{
    /// <summary>Each round begins at the start again.</summary>
    Restart,

    /// <summary>Every second round plays backwards.</summary>
    BackAndForth,

    /// <summary>Each round begins where the last one ended.</summary>
    Incremental,
}

/// <summary>
/// A change that runs by itself. It begins in the frame after it was made, reads its start value then (after its delay),
/// and is over for good once it completed, was killed, or lost its target.
/// </summary>
public abstract class Tween
{
    // Frame times are sums of fractions: what is this close to its end has arrived.
    private const double AsGoodAsThere = 1e-5;

    private readonly int bornIn = Time.FrameCount;
    private EngineObject? owner;
    private double time;
    private bool begun;
    private bool over;
    private bool hasFailed;
    private int round;

    internal float Delay;
    internal int Loops = 1;
    internal LoopKind LoopKind;
    internal bool Unscaled;
    internal bool Relative;
    internal Ease Ease = Tweens.DefaultEase;
    internal Func<float, float>? Curve;
    internal Action? Updated, Stepped, Completed, Killed;

    /// <summary>The sequence that plays this tween, if any.</summary>
    internal Sequence? Leader;

    /// <summary>Rounds that an incremental sequence above has behind it.</summary>
    internal int LeaderRounds;

    private protected Tween(float duration)
    {
        if (!(duration >= 0f)) throw new ArgumentOutOfRangeException(nameof(duration), duration, "A tween cannot last less than 0 seconds.");
        Duration = duration;
        Tweens.Add(this);
    }

    /// <summary>What the tween changes; it ends with it, and <see cref="Tweens.Kill"/> finds it by it.</summary>
    public object? Target
    {
        get;
        internal set
        {
            field = value;
            owner = value is Transform transform ? transform.Object : value as EngineObject;
        }
    }

    /// <summary>Still to be played, playing or paused.</summary>
    public bool IsActive { get; private set; } = true;

    public bool IsPaused { get; private set; }

    /// <summary>Seconds of one round, without the delay.</summary>
    public float Duration { get; private protected set; }

    /// <summary>Seconds played in all rounds, without the delay.</summary>
    public float Elapsed => (float)Math.Max(0.0, time - Delay);

    internal bool HasBegun => begun;

    internal double LengthInAll => Delay + (double)Duration * Loops;

    internal virtual bool IsGone => !IsActive || owner is { IsDestroyed: true };

    public void Pause() => IsPaused = true;

    public void Play() => IsPaused = false;

    /// <summary>Ends the tween where it is, or at its end value when told to complete.</summary>
    public void Kill(bool complete = false)
    {
        if (!IsActive) return;
        if (complete) Complete();
        else End(quietly: false);
    }

    /// <summary>Jumps to the end; an endless tween to the end of its round.</summary>
    public void Complete()
    {
        if (!IsActive) return;
        if (Loops < 0) Loops = round + 1;
        if (IsGone) End(quietly: true);
        else Run(LengthInAll);
    }

    /// <summary>For a routine: waits until the tween is over, however it ended.</summary>
    public FrameWait WaitForCompletion() => new Wait(this);

    internal void Advance(double scaledSeconds, double realSeconds)
    {
        if (IsGone)
        {
            End(quietly: true);
            return;
        }
        var seconds = Unscaled ? realSeconds : scaledSeconds;
        if (IsPaused || seconds <= 0.0 || bornIn == Time.FrameCount) return;
        Run(time + seconds);
    }

    private void Run(double to)
    {
        Follow(to);
        if (over && Leader is null) End(quietly: false);
    }

    /// <summary>Shows the tween as it is at this time after its making; the time may also run backwards. Once it failed it stands still.</summary>
    internal void Follow(double to)
    {
        if (!hasFailed && !SafeCall.Run(static (tween, to) => tween.Seek(to), this, to, owner)) hasFailed = over = true;
    }

    private void Seek(double to)
    {
        time = to;
        var within = to - Delay;
        if (!begun)
        {
            if (within < -AsGoodAsThere) return;
            begun = true;
            Begin();
        }

        var arrives = Loops >= 0 && within >= (double)Duration * Loops - AsGoodAsThere;
        int now;
        float part;
        if (arrives) (now, part) = (Math.Max(Loops - 1, 0), 1f);
        else if (within <= 0.0) (now, part) = (0, 0f);
        else if (Duration <= 0f) (now, part) = (round + 1, 1f);
        else
        {
            var rounds = within / Duration;
            now = (int)rounds;
            part = (float)(rounds - now);
        }

        ShowAt(part, now);
        Updated?.Invoke();
        for (; round < now && IsActive; round++) InvokeCallbacks(Stepped);
        round = now;
        if (arrives && !over && IsActive)
        {
            over = true;
            InvokeCallbacks(Stepped);
            if (IsActive) InvokeCallbacks(Completed);
        }
        over = arrives;
    }

    /// <summary>Back to the first moment, unheard: a sequence begins its next round.</summary>
    internal void Rewind(int leaderRounds)
    {
        LeaderRounds = leaderRounds;
        if (!begun) return;
        time = 0.0;
        round = 0;
        over = false;
        if (leaderRounds == 0) ShowAt(0f, 0);
    }

    internal virtual void End(bool quietly)
    {
        if (!IsActive) return;
        IsActive = false;
        if (!quietly) InvokeCallbacks(Killed);
    }

    private void InvokeCallbacks(Action? listeners) => SafeCall.RunEach(listeners, owner);

    private void ShowAt(float part, int inRound)
    {
        if (LoopKind == LoopKind.BackAndForth && (inRound & 1) != 0) part = 1f - part;
        Show(Curve is null ? Ease.At(part) : Curve(part), inRound);
    }

    private protected virtual void Begin() { }

    private protected abstract void Show(float done, int inRound);

    private sealed class Wait(Tween tween) : FrameWait
    {
        public override bool KeepWaiting => tween.IsActive;
    }
}

/// <summary>Settings of a tween. Set them right after making it; callbacks add up.</summary>
public static class TweenSettings
{
    extension<T>(T tween) where T : Tween
    {
        /// <summary>Seconds before the first round.</summary>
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

        /// <summary>Any curve over 0 to 1. The tween ends at what the curve gives for 1.</summary>
        public T SetEase(Func<float, float> curve)
        {
            tween.Curve = curve;
            return tween;
        }

        /// <summary>Runs on real time, also while the game stands still.</summary>
        public T SetUnscaled(bool unscaled = true)
        {
            tween.Unscaled = unscaled;
            return tween;
        }

        /// <summary>Plays so many rounds; −1 never ends.</summary>
        public T SetLoops(int rounds, LoopKind kind = LoopKind.Restart)
        {
            tween.Loops = rounds < 0 ? -1 : Math.Max(1, rounds);
            tween.LoopKind = kind;
            return tween;
        }

        /// <summary>The end value counts from the start value.</summary>
        public T SetRelative(bool relative = true)
        {
            tween.Relative = relative;
            return tween;
        }

        /// <summary>Binds the tween to an object: it ends with it and is found by it.</summary>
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

        /// <summary>At the end of every round.</summary>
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

        /// <summary>When the tween is over, completed or not; unheard when its target is gone.</summary>
        public T OnKill(Action call)
        {
            tween.Killed += call;
            return tween;
        }
    }
}
