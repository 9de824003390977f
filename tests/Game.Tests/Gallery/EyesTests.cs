using Vantoria.Gallery;

namespace Game.Tests.Gallery;

public class EyesTests
{
    /// <summary>A bullet moves two or three physics steps between observations, which must not affect its measured speed.</summary>
    [Fact]
    public void The_autopilot_always_measures_the_same_speed_for_a_bullet_of_constant_speed()
    {
        using var host = new Host { FramesPerSecond = Autopilot.FramesPerSecond }.StartGame();
        foreach (var part in BattleWorld.Build()) host.Add(part);
        var shot = new SceneObject("shot", LayerLibrary.EnemyBullet) { new Body { Velocity = new(0f, -3f) }, new CircleCollider { Radius = 0.1f } };
        host.Add(shot.Placed(0f, 5f));
        var eyes = new Eyes(new Skill(1f), new Random(1));
        var speeds = new List<float>();
        for (var frame = 0; frame < 150; frame++)
        {
            host.Frame();
            if (frame % Autopilot.FramesPerLook > 0) continue;
            eyes.Look(Vector2.Zero, reach: 10f);
            speeds.AddRange(eyes.Threats.Select(x => x.Velocity.Length()));
        }
        Assert.True(speeds.Count > 40, $"The autopilot saw the bullet only {speeds.Count} times.");
        Assert.Equal(speeds.Min(), speeds.Max(), 0.01f);
    }
}
