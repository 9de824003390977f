using System.Collections;

namespace Vantoria.Gallery;

/// <summary>Gallery page with an enemy formation that flies in from both sides, for recording trailers.</summary>
public static class FormationPage
{
    [Scene("Gallery/formation"), Tile("enemy/scout", GalleryPart.Battle)]
    public static readonly SceneTemplate Scene = new(() =>
    {
        var formation = new CinematicTimeline3
        {
            enemyBorder = Templates.Require("Enemy/scout"), enemyCenter = Templates.Require("Enemy/guard"), space = new Vector2(0.95f, 0.95f),
        };
        return
        [
            new SceneObject("page")
            {
                formation,
                new GalleryPage { About = "Press 1 to let another formation fly in.", Steps = [new("fly in", () => FlyIn(formation))] },
            },
            .. BattleWorld.Build("space_indigo"),
        ];
    });

    private static IEnumerator FlyIn(CinematicTimeline3 formation)
    {
        var before = Scenes.FindAll<EnemyInfo>().Count;
        formation.StartSpawn();
        yield return new WaitSeconds(3.5f);
        var positions = Scenes.FindAll<EnemyInfo>().Skip(before).Select(x => x.Transform.Position).ToList();
        Expect.Equal(35, positions.Count, "the number of spawned enemies");
        Expect.That(positions.TrueForAll(x => MathF.Abs(x.X - formation.CenterX) < 3f), "all enemies to stand in the formation");
    }
}

/// <summary>Spawns a formation of enemies that fly in from both sides, as in a cinematic, and never attack.</summary>
public sealed class CinematicTimeline3 : Component
{
    private const float StartDistance = 2f;

    public required Template enemyBorder;
    public required Template enemyCenter;

    /// <summary>Distance between columns (X) and between rows (Y), in units.</summary>
    public Vector2 space;

    public float moveDuration = 0.75f;
    public Ease moveEase = Ease.Linear;

    public float CenterX => ScreenInWorld.Instance.Center.X;
    public float CenterY => ScreenInWorld.Instance.Center.Y + ScreenInWorld.Instance.BoxSizeInWorld.Y / 4f;

    public void StartSpawn() => StartRoutine(Timeline());

    protected override void OnUpdate()
    {
        if (Input.IsKeyDown("One")) StartSpawn();
    }

    private IEnumerator Timeline()
    {
        Row(enemyBorder, -2f, left: (0, 3), right: (1, 3));
        Row(enemyBorder, 2f, left: (0, 2), right: (1, 2));
        yield return new WaitSeconds(0.25f);
        Column(enemyBorder, 3f, 4, 0.1f);
        yield return new WaitSeconds(1f);
        Row(enemyCenter, -1f, left: (0, 1), right: (1, 1));
        Row(enemyCenter, 1f, left: (1, 1), right: (0, 1));
        Column(enemyCenter, 2f, 3, 0.075f);
        yield return new WaitSeconds(0.5f);
        Row(enemyCenter, 0f, left: (0, 1), right: (1, 1));
    }

    /// <summary>Spawns a row of enemies. The ranges are columns counted from the centre.</summary>
    private void Row(Template enemy, float row, (int From, int To) left, (int From, int To) right)
    {
        for (var i = left.From; i <= left.To; i++) Spawn(enemy, -i, row, fromLeft: true, 0f);
        for (var i = right.From; i <= right.To; i++) Spawn(enemy, i, row, fromLeft: false, 0f);
    }

    private void Column(Template enemy, float side, int count, float delayPerEnemy)
    {
        for (var i = 0; i < count; i++)
        {
            Spawn(enemy, -side, i - 1f, fromLeft: true, delayPerEnemy * i);
            Spawn(enemy, side, i - 1f, fromLeft: false, delayPerEnemy * i);
        }
    }

    private void Spawn(Template enemy, float column, float row, bool fromLeft, float delay)
    {
        var screen = ScreenInWorld.Instance;
        var position = new Vector2(CenterX + column * space.X, CenterY + row * space.Y);
        var spawned = enemy.CreateObject(position with { X = fromLeft ? screen.minPosX - StartDistance : screen.maxPosX + StartDistance });
        spawned.Transform.DoMove(position, moveDuration).SetEase(moveEase).SetDelay(delay);
    }
}
