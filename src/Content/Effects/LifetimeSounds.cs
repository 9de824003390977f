namespace Vantoria.Content.Effects;

/// <summary>Plays sounds when its object is activated and deactivated, and a loop in between.</summary>
internal sealed class LifetimeSounds : Component
{
    private SoundController? playingLoop;

    public SoundData? start, loop, end;

    /// <summary>Returns true if the object itself was deactivated. False if an ancestor was, such as when the player leaves the battle.</summary>
    public static bool HasEnded(SceneObject x)
    {
        // Check all ancestors: they are deactivated one after another from the top, and may deactivate the object meanwhile.
        var ancestor = x.Parent;
        while (ancestor is { ActiveInHierarchy: true }) ancestor = ancestor.Parent;
        return !x.Active && ancestor is null;
    }

    protected override void OnEnabled()
    {
        start?.PlayIfNotInFrame(Transform.Position);
        playingLoop = loop?.PlayLoop();
    }

    protected override void OnDisabled()
    {
        playingLoop?.Stop();
        playingLoop = null;
        if (HasEnded(Object)) end?.PlayIfNotInFrame(Transform.Position);
    }
}
