namespace Vantoria.Content.Enemies;

/// <summary>Moves an enemy's body while it flies: it rocks, and breathes or beats its wings. Other components can make it strike a pose.</summary>
internal sealed class Posture : Component
{
    private const float Tint = 0.08f;

    /// <summary>Degrees by which a body shakes while it holds a pose before an attack.</summary>
    private const float Trembling = 5f;

    /// <summary>Seconds for which a body holds its most stretched pose. Longer, it would look flattened instead of tense.</summary>
    private const float HoldSeconds = 0.08f;

    private float phase;

    /// <summary>Seconds that this component has been enabled, so that the movement continues where it stopped.</summary>
    private float time;

    private Vector2 pose = Vector2.One;
    private bool isTense;
    private Tween? striking;

    /// <summary>Stretching that is part of the body's current scale.</summary>
    private Vector2 applied = Vector2.One;

    public required Transform body;

    /// <summary>Degrees by which the body tilts to each side.</summary>
    public required float rockingDegrees;

    /// <summary>Wing-beats per second. Zero if the enemy only breathes.</summary>
    public required float flapsPerSecond;

    /// <summary>Stretches the body slowly into a pose. Then the body snaps into a second pose, and relaxes.</summary>
    /// <param name="seconds">Seconds until the second pose.</param>
    public void StrikePose(Vector2 first, float seconds, Vector2 second)
    {
        striking?.Kill();
        isTense = true;
        var hold = MathF.Min(HoldSeconds, seconds);
        striking = new Sequence().Append(StretchTo(first, seconds - hold)).AppendInterval(hold).AppendCallback(() => isTense = false)
            .Append(StretchTo(second, 0.08f)).Append(StretchTo(Vector2.One, 0.2f).SetEase(Ease.OutQuad));
    }

    /// <summary>Mirrors and tints the enemy at random, so that the enemies of a group look different.</summary>
    protected override void OnWake()
    {
        phase = Rng.Range(0f, MathF.Tau);
        var picture = body.Object.Require<SpriteRenderer>();
        picture.FlipX = phase > MathF.PI;
        picture.Color = new Color(Shade(0f), Shade(1f), Shade(2f));
    }

    protected override void OnEnabled() => striking?.Play();

    protected override void OnDisabled() => striking?.Pause();

    protected override void OnUpdate()
    {
        time += Time.Delta;
        var trembling = isTense ? Trembling * MathF.Sin(time * 70f) : 0f;
        body.LocalRotation = rockingDegrees * MathF.Sin(phase + time * 2.6f) + trembling;
        var (strength, speed) = flapsPerSecond > 0f ? (0.09f, flapsPerSecond * MathF.Tau) : (0.035f, 4.4f);
        var beat = strength * MathF.Sin(phase + time * speed);
        var stretching = pose * new Vector2(1f + beat, 1f - beat * 0.6f);
        // Multiply instead of setting the scale, because a leader's body is larger.
        body.LocalScale *= stretching / applied;
        applied = stretching;
    }

    private Tween StretchTo(Vector2 end, float seconds) => Tweens.To(this, static x => x.pose, static (x, value) => x.pose = value, end, seconds);

    private float Shade(float channel) => 1f - Tint * (0.5f + 0.5f * MathF.Sin(3f * phase + MathF.Tau / 3f * channel));
}
