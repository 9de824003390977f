namespace Vantoria.Content.Effects;

/// <summary>What is heard of a thing when it is switched on, for as long as it is there, and when it is switched off.</summary>
internal sealed class LifetimeSounds : Component
{
    private SoundController? humming;

    public SoundData? begins, goesOn, ends;

    protected override void OnEnabled()
    {
        begins?.PlayIfNotInFrame(Transform.Position);
        humming = goesOn?.PlayLoop();
    }

    protected override void OnDisabled()
    {
        humming?.Stop();
        humming = null;
        // Hidden together with its owner, it is not over.
        if (!Object.Active) ends?.PlayIfNotInFrame(Transform.Position);
    }
}
