using System.Collections;
using Vantoria.Content.UI;

namespace Vantoria.Pilot;

/// <summary>A battle against a single boss, without the waves before it and without rewards.</summary>
internal sealed class Duel : BattleModeManager
{
    /// <summary>Gun level of the ship when it meets a boss, as a fraction of its maximum.</summary>
    private const float FoundBulletLevels = 0.6f;

    public required Template boss;

    public static SceneTemplate Scene(int number) => new(() =>
    {
        var screen = new BattleScreen();
        var duel = new Duel { parts = screen.Parts, boss = BossWaves.Of($"boss_{number}") };
        return [.. BattleWorld.Build(), .. BattleRules.Build(BattleRules.SharedTunes), .. screen.Build(duel), new SceneObject("duel") { screen.Spawner, duel }];
    });

    protected override IEnumerable<Template?> ChooseWaves() => [boss];

    protected override void OnShipSpawned(SceneObject spawned)
    {
        var stats = spawned.Require<ObjectAttribute>().ListAttribute;
        stats.SetFillValue(AttributeId.BulletLevel, MathF.Ceiling(stats.GetValue(AttributeId.BulletLevel) * FoundBulletLevels));
    }

    protected override IEnumerator AfterDeath()
    {
        Revive();
        yield break;
    }

    protected override IEnumerator AfterWin()
    {
        yield break;
    }
}
