namespace Nimbrel.Engine;

/// <summary>Tweens, pauses and calls on one time line. The parts keep their delay, ease and loops; the clock is the sequence's.</summary>
public sealed class Sequence : Tween
{
    private readonly List<Part> parts = [];
    private double at = -1.0;
    private double lastBegin;
    private int shownRound;

    public Sequence() : base(0f) => Ease = Ease.Linear;

    private readonly record struct Part(double From, double To, Tween? Tween, Action? Call);

    internal override bool IsGone => base.IsGone || AllPartsAreGone;

    /// <summary>Plays a tween after all that is there.</summary>
    public Sequence Append(Tween tween) => Insert(Duration, tween);

    /// <summary>Plays a tween side by side with the one added last.</summary>
    public Sequence Join(Tween tween) => Insert((float)lastBegin, tween);

    public Sequence Insert(float atSeconds, Tween tween)
    {
        if (tween.Loops < 0) throw new ArgumentException("An endless tween cannot be part of a sequence; let the sequence loop.", nameof(tween));
        if (tween.Leader is not null || tween.HasBegun || tween == this)
            throw new ArgumentException("A tween that already runs, or is part of a sequence, cannot be added to one.", nameof(tween));
        tween.Leader = this;
        lastBegin = atSeconds;
        return Put(new Part(atSeconds, atSeconds + tween.LengthInAll, tween, null));
    }

    public Sequence AppendInterval(float seconds)
    {
        Duration += seconds;
        return this;
    }

    public Sequence AppendCallback(Action call) => InsertCallback(Duration, call);

    public Sequence InsertCallback(float atSeconds, Action call) => Put(new Part(atSeconds, atSeconds, null, call));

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
            tween.End(quietly: false);
        }
    }

    private protected override void Show(float done, int inRound)
    {
        // After a long frame every round in between is played too, for its calls.
        while (shownRound < inRound && IsActive) Turn(shownRound + 1);
        if (inRound < shownRound) Turn(inRound);
        Move(done * (double)Duration);
    }

    /// <summary>Plays the old round to its end, then prepares the next.</summary>
    private void Turn(int inRound)
    {
        var forth = LoopKind != LoopKind.BackAndForth || (shownRound & 1) == 0;
        if (inRound > shownRound) Move(forth ? Duration : 0.0);
        shownRound = inRound;
        if (LoopKind == LoopKind.BackAndForth) return;
        at = -1.0;
        var added = LoopKind == LoopKind.Incremental ? inRound + LeaderRounds : 0;
        for (var i = parts.Count - 1; i >= 0; i--)
            if (parts[i].Tween is { IsGone: false } tween) tween.Rewind(added);
    }

    private void Move(double to)
    {
        var from = at;
        at = to;
        if (to >= from)
        {
            for (var i = 0; i < parts.Count && parts[i].From <= to && IsActive; i++)
            {
                var part = parts[i];
                if (part.Call is not null && part.From > from) SafeCall.Run(part.Call);
                if (part.Tween is { IsGone: false } tween && (part.To > from || !tween.HasBegun)) tween.Follow(to - part.From);
            }
            return;
        }
        for (var i = parts.Count - 1; i >= 0 && IsActive; i--)
        {
            var part = parts[i];
            if (part.From >= from || part.To < to) continue;
            if (part.Call is not null) SafeCall.Run(part.Call);
            if (part.Tween is { IsGone: false } tween) tween.Follow(Math.Max(0.0, to - part.From));
        }
    }

    private Sequence Put(Part part)
    {
        // Equal times keep the order in which they were added.
        var place = parts.Count;
        while (place > 0 && parts[place - 1].From > part.From) place--;
        parts.Insert(place, part);
        Duration = Math.Max(Duration, (float)part.To);
        return this;
    }

    private bool AllPartsAreGone
    {
        get
        {
            var any = false;
            for (var i = 0; i < parts.Count; i++)
            {
                if (parts[i].Tween is not { } tween) continue;
                if (!tween.IsGone) return false;
                any = true;
            }
            return any;
        }
    }
}
