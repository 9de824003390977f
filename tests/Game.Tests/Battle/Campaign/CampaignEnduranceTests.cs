using Game.Tests.Gallery;

namespace Game.Tests.Battle.Campaign;

public class CampaignEnduranceTests
{
    private readonly record struct Hit(float Time, string Victim, float Lost);

    [Fact]
    public void The_same_seed_and_input_produce_the_same_battle()
    {
        var first = Play(seed: 3);
        Assert.True(first.Count > 50, $"Only {first.Count} hits.");
        Assert.Equal(first, Play(seed: 3));
    }

    [Fact]
    public void Repeated_battles_leak_no_objects()
    {
        using var fight = new CampaignFight();
        Census? before = null;
        for (var i = 0; i < 8; i++)
        {
            fight.Begin(1 + i % 2);
            fight.Host.Run(6);
            fight.Kill(fight.Ship);
            fight.Host.Run(1);
            fight.HitShip();
            fight.Host.Run(2);
            Scenes.Load("empty", new SceneTemplate(() => []));
            fight.Host.Run(1);
            // The first battles fill the caches, so objects are only counted after them.
            if (i == 3) before = new Census();
        }
        var after = new Census();
        Assert.Equal([], after.GrownSince(before!).Select(after.Describe));
    }

    private static List<Hit> Play(int seed)
    {
        using var fight = new CampaignFight(level: 2, seed);
        fight.Ship.Require<ObjectDamageable>().invulnerable = true;
        var hits = new List<Hit>();
        fight.Host.Listen(DamageStream.onAfterTakeDamage,
            data => hits.Add(new Hit(Time.Now, data.result.objectTakeDamage!.Name, data.result.HpLost)));
        Input.FeedTouch(0, TouchPhase.Began, new Vector2(360f, 300f));
        for (var end = Time.Now + 25f; Time.Now < end;)
        {
            Input.FeedTouch(0, TouchPhase.Moved, new Vector2(360f + 300f * MathF.Sin(Time.Now * 1.7f), 300f));
            fight.Host.Frame();
        }
        return hits;
    }
}
