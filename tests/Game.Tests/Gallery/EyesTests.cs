using Vantoria.Gallery;

namespace Game.Tests.Gallery;

public class EyesTests
{
    /// <summary>Shots move in steps, and looks fall between them. Whoever misjudged all speeds alike would fly a whole battle better or worse.</summary>
    [Fact]
    public void A_pilot_sees_at_every_look_how_fast_a_shot_is()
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
            speeds.AddRange(eyes.Threats.Select(x => x.Speed.Length()));
        }
        Assert.True(speeds.Count > 40, $"He saw it {speeds.Count} times.");
        Assert.Equal(speeds.Min(), speeds.Max(), 0.01f);
    }
}
