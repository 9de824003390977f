namespace Engine.Tests;

public sealed class BodyTests : IDisposable
{
    private readonly Host host = new() { FramesPerSecond = 50f };

    public void Dispose() => host.Dispose();

    [Fact]
    public void A_kinematic_body_moves_at_its_velocity_and_ignores_forces()
    {
        var body = new Body { Velocity = new Vector2(2f, -1f), AngularVelocity = 90f };
        var x = host.Add(new SceneObject("x") { body });
        body.AddForce(new Vector2(100f, 0f), ForceMode.Impulse);
        host.Run(1);
        Assert.Equal(0f, Vector2.Distance(new Vector2(2f, -1f), x.Transform.Position), 0.001f);
        Assert.Equal(90f, x.Transform.Rotation, 0.01f);

        x.Transform.Position = Vector2.Zero;
        Time.Scale = 0.5f;
        host.Run(1);
        Assert.Equal(0f, Vector2.Distance(new Vector2(1f, -0.5f), x.Transform.Position), 0.001f);
    }

    [Fact]
    public void Forces_and_gravity_move_a_dynamic_body()
    {
        var body = new Body { Kind = BodyKind.Dynamic, Mass = 2f };
        var x = host.Add(new SceneObject("x") { body });
        body.AddForce(new Vector2(0f, 2f * 9.81f), ForceMode.Impulse);
        host.Run(1);
        Assert.Equal(9.81f / 2f, x.Transform.Position.Y, 0.11f);
        Assert.Equal(0f, body.Velocity.Y, 0.01f);
        body.AddForce(new Vector2(100f, 0f));
        host.Run(1);
        Assert.Equal(100f / 2f * 0.02f, body.Velocity.X, 0.001f);
        Assert.Equal(0f, x.Transform.Position.Y, 0.21f);
    }

    [Fact]
    public void The_velocity_of_a_body_is_in_world_space_even_if_its_parent_is_rotated()
    {
        var parent = host.Add(new SceneObject("parent"));
        parent.Transform.Rotation = 90f;
        parent.Transform.LocalScale = new Vector2(2f);
        var x = new SceneObject("x") { new Body { Velocity = Vector2.UnitX } };
        parent.Add(x);
        host.Run(1);
        Assert.Equal(0f, Vector2.Distance(Vector2.UnitX, x.Transform.Position), 0.001f);
    }

    // At 60 frames and 50 physics steps per second, every sixth frame has no new step.
    [Fact]
    public void Moving_bodies_are_drawn_without_stutter_between_physics_steps()
    {
        var backend = new CountingBackend();
        FrameRenderer.Backend = backend;
        var x = host.Add(new SceneObject("x")
        {
            new Body { Velocity = new Vector2(6f, 0f) },
            new SpriteRenderer { Sprite = new Sprite { Name = "dot", Texture = new Texture(1, 1, new byte[4]), PixelSize = new Vector2(100f) } },
        });
        var last = float.NaN;
        for (var i = 0; i < 60; i++)
        {
            host.Frame(1.0 / 60.0);
            var drawn = backend.Last.Vertices[0].Position.X;
            if (i > 0) Assert.Equal(0.1f, drawn - last, 0.001f);
            last = drawn;
        }
        Assert.Equal(50 * 6f * 0.02f, x.Transform.Position.X, 0.13f);
    }
}
