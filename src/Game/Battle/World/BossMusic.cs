namespace Nimbrel.SoundSystem;

/// <summary>Gives the battle a boss's music while he is there, and its fury when little is left of him, or of one of his bodies.</summary>
public sealed class BossMusic : Component
{
    /// <summary>The siren calls four times, and he roars.</summary>
    private const float AlarmSeconds = 3.2f;

    private BgMusicInGameController? music;
    private bool isFurious;

    public required List<ObjectDamageable> bodies;
    public SoundData march = new("Music", "Boss");
    public SoundData fury = new("Music", "Boss Fury");

    /// <summary>The share of his hit points that is little.</summary>
    public float littleLeft = 0.3f;

    protected override void OnStart()
    {
        music = Scenes.Find<BgMusicInGameController>();
        music?.TurnTo(march, AlarmSeconds);
    }

    protected override void OnDestroyed()
    {
        if (music.IsAlive()) music.TurnBack();
    }

    protected override void OnUpdate()
    {
        // A boss without hit points has no share of them yet.
        if (isFurious || !bodies.Exists(x => x.CurrentHpNormalized <= littleLeft)) return;
        isFurious = true;
        music?.TurnTo(fury);
    }
}
