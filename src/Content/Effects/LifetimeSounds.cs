namespace Vantoria.Content.Effects;

/// <summary>Plays sounds when its object is activated and deactivated, and a loop in between.</summary>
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
