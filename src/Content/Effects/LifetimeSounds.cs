namespace Vantoria.Content.Effects;

/// <summary>Plays a sound when its object is activated, a loop while it is active, and another sound when it is deactivated.</summary>
internal sealed class LifetimeSounds : Component
{
    private SoundController? playingLoop;

    public SoundData? start, loop, end;

    protected override void OnEnabled()
    {
        start?.PlayIfNotInFrame(Transform.Position);
        playingLoop = loop?.PlayLoop();
    }

    protected override void OnDisabled()
    {
        playingLoop?.Stop();
        playingLoop = null;
        // No end sound if only a parent was deactivated.
        if (!Object.Active) end?.PlayIfNotInFrame(Transform.Position);
    }
}
