using System.Collections;

namespace Vantoria.Gallery;

/// <summary>Gallery page for watching or fighting any boss. The boss can be limited to a single attack.</summary>
public static class ArenaPage
{
    [Scene("Gallery/arena"), Tile("boss/boss_2", GalleryPart.Battle)]
    public static readonly SceneTemplate Scene = new(() =>
    {
        var arena = new Arena();
        return
        [
            new SceneObject("page")
            {
                new GalleryPage
                {
                    About = "Drag to fly. Choose a boss on the left and an attack on the right. The ship is a typical player's at that level.",
                    Steps =
                    [
                        new("every attack of this boss ends", () => TryAttacks(arena)),
                        new("every boss can be defeated", () => BeatAll(arena)),
                    ],
                },
                arena,
            },
            .. BattleWorld.Build("space_crimson"),
            arena.BuildPanel(),
        ];
    });

    private static IEnumerator TryAttacks(Arena arena)
    {
        Time.Scale = 4f;
        for (var attack = 1; attack <= arena.Attacks.Count; attack++)
        {
            arena.ChooseAttack(attack);
            var current = arena.Attacks[attack - 1];
            yield return new WaitUntil(() => current.IsRunning);
            var start = Time.Now;
            yield return new WaitUntil(() => !current.IsRunning || Time.Now - start > 20f);
            Expect.That(!current.IsRunning, $"{current.GetType().Name} to end within 20 seconds");
        }
        arena.ChooseAttack(0);
        Time.Scale = 1f;
    }

    private static IEnumerator BeatAll(Arena arena)
    {
        Time.Scale = 4f;
        for (var i = 0; i < Arena.Bosses.Count; i++)
        {
            arena.ChooseBoss(i);
            yield return new WaitSeconds(4f);
            var boss = arena.Boss;
            arena.DefeatBoss();
            yield return new WaitUntil(() => !boss.IsAlive());
        }
        arena.ChooseBoss(0);
        Time.Scale = 1f;
    }
}
