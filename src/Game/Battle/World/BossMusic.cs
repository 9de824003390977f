namespace Nimbrel.SoundSystem;

/// <summary>Plays a boss's music. A more intense track starts when the boss's hit points are low.</summary>
public sealed class BossMusic : Component
{
    /// <summary>Seconds before the music starts, so that its first beat coincides with the boss's landing.</summary>
    private const float AlarmSeconds = 3.8f;

    private BgMusicInGameController? music;
    private bool isFurious;

    public required List<ObjectDamageable> bodies;
    public SoundData mainTrack = new("Music", "Boss");
    public SoundData intenseTrack = new("Music", "Boss Fury");

    /// <summary>Bars at which the two tracks start. A fight is too short to play a whole track.</summary>
    public int mainStartBar, intenseStartBar;

    /// <summary>Fraction of the hit points at which the intense track starts.</summary>
    public float lowHpFraction = 0.33f;

    protected override void OnStart()
    {
        music = Scenes.Find<BgMusicInGameController>();
        music?.SwitchToTrack(mainTrack, mainStartBar, AlarmSeconds);
    }

    protected override void OnDestroyed()
    {
        if (music.IsAlive()) music.ResumePlaylist();
    }

    protected override void OnUpdate()
    {
        // Until a body's hit points are set, its fraction is NaN (0/0), and the comparison is false.
        if (isFurious || !bodies.Exists(x => x.CurrentHpNormalized <= lowHpFraction)) return;
        isFurious = true;
        music?.SwitchToTrackOnBar(intenseTrack, intenseStartBar);
    }
}
