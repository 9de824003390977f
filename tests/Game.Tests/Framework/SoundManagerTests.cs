using Nimbrel.SoundSystem.UI;

namespace Game.Tests.Framework;

public class SoundManagerTests : IDisposable
{
    private static readonly SoundData Menu = new("Music", "Menu");
    private static readonly SoundData Boss = new("Music", "Boss");

    private const int StartBar = 16, FuryStartBar = 8;

    private readonly Host host = new Host().StartGame();

    public SoundManagerTests()
    {
        host.Add(new SceneObject("sound") { new SoundManager() });
        host.Frame();
    }

    public void Dispose() => host.Dispose();

    private static float Level(SoundType type) => Mixer.Main.Channel(type.ToString()).Level;

    private static string Volumes(params ReadOnlySpan<SoundController?> sounds) =>
        string.Join(" ", sounds.ToArray().Select(x => x?.AudioSource is { } source ? $"{source.Volume:0.0}{(source.IsPaused ? "p" : "")}" : "-"));

    [Theory]
    [InlineData(SoundType.SFX, 0.005f, true, 0, -80f)]
    [InlineData(SoundType.Music, 0.995f, true, 100, 0f)]
    [InlineData(SoundType.UI, 0.5f, false, 100, -15f)]
    [InlineData(SoundType.UI, float.NaN, true, 0, -80f)]
    [InlineData(SoundType.Music, 0.555f, true, 55, -13.35f)]
    public void SetSoundVolume_changes_the_mixer_but_saves_only_on_request(SoundType type, float volume, bool save, int saved, float level)
    {
        SoundManager.SetSoundVolume(type, volume, save);
        Assert.Equal(saved / 100f, SoundManager.GetSoundVolume(type));
        Assert.Equal(level, Level(type), 0.01f);
    }

    [Fact]
    public void Loading_and_saving_the_music_volume_does_not_change_it()
    {
        for (var percent = 0; percent <= 100; percent++)
        {
            SoundSettingDI.RootNode["music_volume"].SetInt(percent);
            SoundSettingDI.MusicVolume = SoundSettingDI.MusicVolume;
            Assert.Equal(percent, SoundSettingDI.RootNode["music_volume"].GetInt());
        }
    }

    [Fact]
    public void A_sound_plays_at_most_once_per_frame_if_it_has_a_single_clip()
    {
        var (single, several) = (new SoundData("UI", "Back"), new SoundData("UI", "Normal Click"));
        Assert.NotNull(single.PlayIfNotInFrame());
        Assert.Null(single.PlayIfNotInFrame());
        Assert.NotNull(several.PlayIfNotInFrame());
        Assert.NotNull(several.PlayIfNotInFrame());
        host.Frame();
        Assert.NotNull(single.PlayIfNotInFrame());
    }

    [Fact]
    public void A_shot_sound_is_not_repeated_within_its_minimum_interval()
    {
        // Two guns that share a sound.
        SoundData[] shots = [new("Battle", "Player Shot"), new("Battle", "Player Shot")];
        var played = 0;
        for (var frame = 0; frame < 60; frame++)
        {
            played += shots.Count(shot => shot.PlayIfNotInFrame() is not null);
            host.Frame();
        }
        Assert.InRange(played, 10, 15);
    }

    [Fact]
    public void Music_can_fade_in_and_out_while_the_game_is_paused()
    {
        Time.Scale = 0f;
        var menu = SoundManager.FadePlayBackgroundMusic(Menu, 1f);
        host.Run(1.1);
        Assert.Equal("0.8", Volumes(menu));

        var boss = SoundManager.FadePlayBackgroundMusic(Boss, 2f);
        host.Run(1);
        Assert.Equal("0.4 0.4", Volumes(menu, boss));
        // The old music now fades out faster, and the new music fades out, too.
        SoundManager.FadeStopAllBackgroundMusic(0.5f);
        host.Run(0.25);
        Assert.Equal("0.2 0.2", Volumes(menu, boss));
        host.Run(0.5);
        Assert.Equal("- -", Volumes(menu, boss));

        menu = SoundManager.FadePlayBackgroundMusic(Menu, 0f);
        SoundManager.FadePauseBackgroundMusic(2f);
        host.Run(1);
        SoundManager.FadePauseBackgroundMusic(3f);
        Assert.Equal("0.4", Volumes(menu));
        host.Run(1.1);
        Assert.Equal("0.0p", Volumes(menu));
        SoundManager.FadeResumeBackgroundMusic(1f, delay: 0.5f);
        host.Run(1);
        Assert.Equal("0.4", Volumes(menu));
        host.Run(1);
        Assert.Equal("0.8", Volumes(menu));
    }

    [Fact]
    public void Opening_the_settings_does_not_change_the_volumes()
    {
        SoundSettingDI.MusicVolume = 0.53f;
        SoundSettingDI.SFXVolume = 0.2f;
        var (slider, toggle) = (new Slider(), new Toggle());
        var screen = host.Add(new SceneObject("settings")
        {
            new SceneObject("slider")
            {
                new UiRect(), slider, new VolumeSlider { slider = slider, listSoundType = [SoundType.Music, SoundType.SFX] },
            },
            new SceneObject("toggle") { new UiRect(), toggle, new VolumeToggle { toggle = toggle, listSoundType = [SoundType.Music] } },
        });
        Assert.Equal((0.53f, true), (slider.Value, toggle.IsOn));
        screen.Active = false;
        Assert.Equal((0.53f, 0.2f), (SoundSettingDI.MusicVolume, SoundSettingDI.SFXVolume));

        screen.Active = true;
        toggle.Click();
        Assert.Equal((-80f, 0.53f), (Level(SoundType.Music), SoundSettingDI.MusicVolume));
        screen.Active = false;
        Assert.Equal(0f, SoundSettingDI.MusicVolume);
        screen.Active = true;
        Assert.Equal((0f, false), (slider.Value, toggle.IsOn));
        slider.Value = 0.7f;
        Assert.Equal((0.7f, 0.7f, -9f), (SoundSettingDI.MusicVolume, SoundSettingDI.SFXVolume, MathF.Round(Level(SoundType.SFX), 2)));
    }

    [Fact]
    public void Sound_effects_are_muted_while_the_game_is_paused()
    {
        var mute = host.Add(new SceneObject("mute") { new MuteAllSfxWhenPause() });
        Time.Scale = 0f;
        host.Frame();
        Assert.Equal((-80f, 1f, 0f), (Level(SoundType.SFX), SoundManager.GetSoundVolume(SoundType.SFX), Level(SoundType.Music)));
        // The player can change the volume in the settings during a pause.
        SoundManager.SetSoundVolume(SoundType.SFX, 0.5f, alsoSave: true);
        Time.Scale = 1f;
        host.Frame();
        Assert.Equal(-15f, Level(SoundType.SFX));
        Time.Scale = 0f;
        host.Frame();
        mute.DestroyNow();
        Assert.Equal(-15f, Level(SoundType.SFX));
    }

    [Fact]
    public void A_battle_plays_its_music_tracks_in_random_order_until_it_is_won()
    {
        SoundData[] tracks = [Menu, Boss, new("Music", "Battle")];
        host.Add(new SceneObject("music") { new BgMusicInGameController { fadeDuration = 1f, listSoundData = [.. tracks] } });
        SceneTransitioner.EventStaticOnce.onTransitionEnd!("battle");
        host.FramesPerSecond = 30f;
        var played = new List<string>();
        var position = 0f;
        while (played.Count < 31)
        {
            var newest = Sounds.Playing[^1];
            if (played.Count == 0 || played[^1] != newest.Clip.Path)
            {
                played.Add(newest.Clip.Path);
                // The music continues while the game is paused.
                Time.Scale = played.Count % 2;
            }
            else Assert.True(newest.Position >= position, "a track must not start again before the next one");
            position = newest.Position;
            Assert.True(Sounds.Playing.Count <= 2);
            host.Frame();
        }
        Time.Scale = 1f;
        // Each cycle of three contains all three tracks.
        Assert.All(played.Take(30).Chunk(3), cycle => Assert.Equal(3, cycle.Distinct().Count()));

        GlobalStream.Battle.onWin.Emit();
        host.Run(4.5);
        Assert.NotEmpty(Sounds.Playing);
        host.Run(600);
        Assert.Empty(Sounds.Playing);
    }

    [Fact]
    public void Boss_music_intensifies_at_the_next_musical_bar_once_the_boss_has_few_hit_points_left()
    {
        var position = 0f;
        var boss = AddBoss();
        host.Run(4);
        Assert.Equal("Sound/Music/Boss", PlayingMusic);
        var (bar, frame) = (4 * 60f / 138f, 1f / 60f);
        boss.CurrentHp = 25f;
        while (PlayingMusic == "Sound/Music/Boss")
        {
            Assert.InRange(position = Sounds.Playing[0].Position, StartBar * bar, (StartBar + 1) * bar + 2 * frame);
            host.Frame();
        }
        Assert.Equal("Sound/Music/Boss Fury", PlayingMusic);
        Assert.InRange(position, (StartBar + 1) * bar - 2 * frame, (StartBar + 1) * bar + 2 * frame);
        Assert.InRange(Sounds.Playing[0].Position / Sounds.Playing[0].Length * Sounds.Playing[0].Clip.Bars, FuryStartBar, FuryStartBar + 0.1f);
        host.Run(120);
        Assert.Equal("Sound/Music/Boss Fury", PlayingMusic);
        boss.Object.Destroy();
        host.Run(1);
        Assert.Equal("Sound/Music/Boss Fury", PlayingMusic);
        host.Run(6);
        Assert.Equal("Sound/Music/Menu", PlayingMusic);
    }

    [Theory]
    [InlineData(1f)]
    [InlineData(0.3f)]
    [InlineData(0f)]
    public void Boss_music_starts_after_the_alarm_even_in_slow_motion(float timeScale)
    {
        AddBoss();
        Time.Scale = timeScale;
        host.Run(0.6);
        Assert.Empty(Sounds.Playing);
        host.Run(3.1);
        Assert.Empty(Sounds.Playing);
        host.Run(0.2);
        Assert.Equal("Sound/Music/Boss", PlayingMusic);
        Assert.Equal(0.8f, Sounds.Playing[0].Volume);
    }

    [Theory]
    [InlineData("win")]
    [InlineData("defeat")]
    [InlineData("scene change")]
    [InlineData("boss destroyed")]
    public void Boss_music_does_not_start_if_the_fight_ends_during_the_alarm(string end)
    {
        var boss = AddBoss();
        host.Run(2);
        switch (end)
        {
            case "win": GlobalStream.Battle.onWin.Emit(); break;
            case "defeat": GlobalStream.Battle.onLose.Emit(); break;
            case "scene change": SceneTransitioner.EventStaticOnce.onLoadStart!("menu"); break;
            default: boss.Object.Destroy(); break;
        }
        host.Run(4);
        Assert.Empty(Sounds.Playing);
        host.Run(10);
        Assert.Equal(end == "boss destroyed" ? ["Sound/Music/Menu"] : [], Sounds.Playing.Select(x => x.Clip.Path));
    }

    [Fact]
    public void The_only_track_of_a_battle_can_start_at_a_later_bar_and_crossfades_into_itself()
    {
        const float SecondsLeft = 8 * 4 * 60f / 84f;
        host.Add(new SceneObject("music") { new BgMusicInGameController { fadeDuration = 1f, listSoundData = [Menu], startBar = -8 } });
        SceneTransitioner.EventStaticOnce.onTransitionEnd!("battle");
        host.Frame();
        var music = Sounds.Playing.Single();
        Assert.Equal(music.Length - SecondsLeft, music.Position, 0.05f);
        host.Run(SecondsLeft - 0.5);
        Assert.Equal([music.Length - 0.5f, 0.5f], Sounds.Playing.Select(x => x.Position), (expected, actual) => MathF.Abs(expected - actual) < 0.1f);
        Assert.All(Sounds.Playing, x => Assert.Equal(0.4f, x.Volume, 0.05f));
    }

    [Fact]
    public void A_battle_without_music_tracks_is_silent_and_causes_no_error()
    {
        host.Add(new SceneObject("music") { new BgMusicInGameController() });
        SceneTransitioner.EventStaticOnce.onTransitionEnd!("battle");
        host.Run(1);
        Assert.Empty(Sounds.Playing);
        Assert.Empty(host.Errors);
    }

    /// <summary>Path of the music that is playing. Fails if two tracks play at once.</summary>
    private static string PlayingMusic => Sounds.Playing.Single().Clip.Path;

    /// <summary>Starts a battle's normal music, then adds a boss.</summary>
    private ObjectDamageable AddBoss()
    {
        host.Add(new SceneObject("music") { new BgMusicInGameController { fadeDuration = 0.5f, listSoundData = [Menu] } });
        SceneTransitioner.EventStaticOnce.onTransitionEnd!("battle");
        host.Run(1);
        Assert.Equal("Sound/Music/Menu", PlayingMusic);
        var stats = new ObjectAttribute { listAttributeNormal = new ListAttribute([new Attribute(AttributeId.Hp, 100f)]) };
        var boss = new ObjectDamageable { objectAttribute = stats };
        boss.CurrentHp = 100f;
        host.Add(new SceneObject("boss") { stats, boss, new BossMusic { bodies = [boss], mainStartBar = StartBar, intenseStartBar = FuryStartBar } });
        return boss;
    }
}
