namespace Nimbrel.Engine;

/// <summary>Plays tweens, pauses and callbacks on one timeline.</summary>
public sealed class Sequence : Tween
{
    private readonly List<Part> parts = [];
    private double position = -1.0;
    private double lastBegin;
    private int shownLoop;

    public Sequence() : base(0f) => Ease = Ease.Linear;

    private readonly record struct Part(double From, double To, Tween? Tween, Action? Call);

    internal override bool HasEnded => base.HasEnded || HaveAllPartsEnded;

    /// <summary>Adds a tween that starts after everything added so far.</summary>
    public Sequence Append(Tween tween) => Insert(Duration, tween);

    /// <summary>Adds a tween that starts at the same time as the one added last.</summary>
    public Sequence Join(Tween tween) => Insert((float)lastBegin, tween);

    public Sequence Insert(float atSeconds, Tween tween)
    {
        if (tween.Loops < 0) throw new ArgumentException("An endless tween cannot be part of a sequence; let the sequence loop.", nameof(tween));
        if (tween.ParentSequence is not null || tween.HasBegun || tween == this)
            throw new ArgumentException("A tween that already runs, or is part of a sequence, cannot be added to one.", nameof(tween));
        tween.ParentSequence = this;
        lastBegin = atSeconds;
        return InsertPart(new Part(atSeconds, atSeconds + tween.TotalLength, tween, null));
    }

    public Sequence AppendInterval(float seconds)
    {
        Duration += seconds;
        return this;
    }

    public Sequence AppendCallback(Action call) => InsertCallback(Duration, call);

    public Sequence InsertCallback(float atSeconds, Action call) => InsertPart(new Part(atSeconds, atSeconds, null, call));

    internal override void End(bool quietly)
    {
        if (!IsActive) return;
        foreach (var part in parts) part.Tween?.End(quietly);
        base.End(quietly);
    }

    internal void KillPartsOf(object target, bool complete)
    {
        foreach (var part in parts)
        {
            if (part.Tween is Sequence inner) inner.KillPartsOf(target, complete);
            if (part.Tween is not { } tween || tween.Target != target) continue;
            if (complete) tween.Complete();
            tween.End(silently: false);
        }
    }

    private protected override void Show(float progress, int loopIndex)
    {
        // After a long frame, the skipped loops are played too, so that their callbacks run.
        while (shownLoop < loopIndex && IsActive) StartLoop(shownLoop + 1);
        if (loopIndex < shownLoop) StartLoop(loopIndex);
        PlayTo(progress * (double)Duration);
    }

    /// <summary>Jumps to another loop. If it is a later one, completes the current loop first.</summary>
    private void StartLoop(int loopIndex)
    {
        var isForward = LoopKind != LoopKind.BackAndForth || (shownLoop & 1) == 0;
        if (loopIndex > shownLoop) PlayTo(isForward ? Duration : 0.0);
        shownLoop = loopIndex;
        if (LoopKind == LoopKind.BackAndForth) return;
        position = -1.0;
        var added = LoopKind == LoopKind.Incremental ? loopIndex + ParentLoops : 0;
        for (var i = parts.Count - 1; i >= 0; i--)
            if (parts[i].Tween is { HasEnded: false } tween) tween.Rewind(added);
    }

    private void PlayTo(double to)
    {
        var from = position;
        position = to;
        if (to >= from)
        {
            for (var i = 0; i < parts.Count && parts[i].From <= to && IsActive; i++)
            {
                var part = parts[i];
                if (part.Call is not null && part.From > from) SafeCall.Run(part.Call);
                if (part.Tween is { HasEnded: false } tween && (part.To > from || !tween.HasBegun)) tween.TrySeek(to - part.From);
            }
            return;
        }
        for (var i = parts.Count - 1; i >= 0 && IsActive; i--)
        {
            var part = parts[i];
            if (part.From >= from || part.To < to) continue;
            if (part.Call is not null) SafeCall.Run(part.Call);
            if (part.Tween is { HasEnded: false } tween) tween.TrySeek(Math.Max(0.0, to - part.From));
        }
    }

    private Sequence InsertPart(Part part)
    {
        // Parts that start at the same time keep the order in which they were added.
        var index = parts.Count;
        while (index > 0 && parts[index - 1].From > part.From) index--;
        parts.Insert(index, part);
        Duration = Math.Max(Duration, (float)part.To);
        return this;
    }

    private bool HaveAllPartsEnded
    {
        get
        {
            var any = false;
            for (var i = 0; i < parts.Count; i++)
            {
                if (parts[i].Tween is not { } tween) continue;
                if (!tween.HasEnded) return false;
                any = true;
            }
            return any;
        }
    }
}
