using Vantoria.Gallery;

namespace Game.Tests.Battle;

/// <summary>Tests that a battle in the gallery's shooting range can be repeated exactly.</summary>
public class RecordedBattleTests
{
    private const float Seconds = 32f;

    private readonly record struct Hit(float Time, string Victim, float Lost, float Left);

    [Fact]
    public void Playing_a_battle_again_with_the_same_seed_and_frame_times_gives_the_same_hits()
    {
        float[] unevenFrameTimes = [1f / 60f, 1f / 75f, 1f / 60f, 0.021f, 1f / 144f, 1f / 60f, 0.05f];
        var first = Play(seed: 5, unevenFrameTimes);
        Assert.True(first.Count > 500, $"Only {first.Count} hits.");
        Assert.Equal(first, Play(seed: 5, unevenFrameTimes));
        Assert.NotEqual(first, Play(seed: 6, unevenFrameTimes));
    }

    [Fact]
    public void The_damage_dealt_in_a_battle_is_similar_at_any_frame_rate()
    {
        var referenceDamage = Play(seed: 5, 1f / 60f).Sum(hit => hit.Lost);
        foreach (var frame in (float[])[1f / 20f, 1f / 30f, 1f / 144f])
            Assert.InRange(Play(seed: 5, frame).Sum(hit => hit.Lost) / referenceDamage, 0.8f, 1.25f);
    }

    private static List<Hit> Play(int seed, params float[] frameTimes)
    {
        using var host = new Host(seed);
        Start.Install(typeof(GalleryPage).Assembly);
        Scenes.Load("Gallery/shooting range");
        host.Frame();
        RangeSwitches.FireBack(true);
        var hits = new List<Hit>();
        DamageStream.onAfterTakeDamage.Subscribe(data =>
        {
            var result = data.result;
            var stats = result.objectTakeDamage!.Require<ObjectAttribute>().ListAttribute;
            hits.Add(new Hit(Time.Now, result.objectTakeDamage.Name, result.HpLost, stats.GetFillValue(AttributeId.Hp)));
        });

        var nextGun = 0f;
        for (var i = 0; Time.Now < Seconds; i++)
        {
            Input.FeedPointer(new Vector2(360f + 250f * MathF.Sin(Time.Now * 1.3f), 800f));
            if (Time.Now >= nextGun)
            {
                nextGun += 0.75f;
                Input.FeedKey("Right", down: true);
                Input.FeedKey("Right", down: false);
            }
            host.Frame(frameTimes[i % frameTimes.Length]);
        }

        // All bullets must disappear once nothing fires any more.
        RangeSwitches.CeaseFire();
        host.Run(16);
        Assert.Equal(0, RangeSwitches.LiveBullets);
        Assert.Empty(host.Errors);
        return hits;
    }
}
