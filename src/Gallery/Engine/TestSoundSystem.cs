/*
 * Polls five keys in each frame and passes each press straight to SoundManager, keeping no state
 * of its own; the checks are independent, so keys pressed in the same frame act in the order
 * below.
 */
namespace Nimbrel.SoundSystem.Examples;

/// <summary>Manual test for background music with the keys 1 to 5.</summary>
public sealed class TestSoundSystem : Component
{
    public required SoundData bgMusic { get; init; }

    protected override void OnUpdate()
    {
        if (Input.IsKeyDown("One")) SoundManager.FadePlayBackgroundMusic(bgMusic);
        if (Input.IsKeyDown("Two")) SoundManager.FadeStopBackgroundMusic(3f);
        if (Input.IsKeyDown("Three")) SoundManager.FadePauseBackgroundMusic(3f);
        if (Input.IsKeyDown("Four")) SoundManager.FadeResumeBackgroundMusic(3f);
        if (Input.IsKeyDown("Five")) SoundManager.FadeStopAllBackgroundMusic(1f);
    }
}
