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
        // Play the end sound only if the object itself was deactivated, not just a parent.
        if (!Object.Active) end?.PlayIfNotInFrame(Transform.Position);
    }
}
