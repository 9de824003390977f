namespace Nimbrel.Engine;

/// <summary>A look for every moment of an animation, from 0 to 1.</summary>
public sealed record AnimatorState(float Duration, Action<float> Show)
{
    public bool Loops { get; init; }
}

/// <summary>Plays an object's animations by name. At speed 0 it shows only the moments that it is told to.</summary>
public sealed class Animator : Component
{
    private AnimatorState? playing;

    public Dictionary<string, AnimatorState> States { get; init; } = [];

    public float Speed { get; set; } = 1f;

    /// <summary>The name of what plays.</summary>
    public string? Playing { get; private set; }

    /// <summary>How far it is: 1 is the end, and a loop counts on.</summary>
    public float NormalizedTime { get; private set; }

    /// <summary>Starts an animation from any moment; it shows with the next step.</summary>
    public void Play(string state, float normalizedTime = 0f)
    {
        playing = States.GetValueOrDefault(state)
            ?? throw new ArgumentException($"\"{Name}\" has no animation \"{state}\". It has: {string.Join(", ", States.Keys)}.", nameof(state));
        (Playing, NormalizedTime) = (state, normalizedTime);
    }

    /// <summary>Moves on by these seconds and shows the result at once, also for 0.</summary>
    public void Step(float seconds)
    {
        if (playing is null) return;
        NormalizedTime += playing.Duration > 0f ? seconds / playing.Duration : 1f;
        if (!playing.Loops) NormalizedTime = Math.Clamp(NormalizedTime, 0f, 1f);
        playing.Show(playing.Loops && NormalizedTime > 1f ? NormalizedTime % 1f : NormalizedTime);
    }

    protected internal override void OnUpdate()
    {
        if (Speed != 0f) Step(Time.Delta * Speed);
    }
}
