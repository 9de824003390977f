namespace Vantoria.Content.Effects;

/// <summary>The picture of a shot. It may whirl, or point where the shot flies whatever the shot itself faces.</summary>
public sealed class ShotPicture : Renderer
{
    private float heading;

    public required Sprite Sprite { get; init; }
    public float Scale { get; init; } = 1f;
    public Color Color { get; init; } = Color.White;

    /// <summary>Degrees a second.</summary>
    public float Spin { get; init; }

    /// <summary>Points along this body's flight.</summary>
    public Body? Follows { get; init; }

    protected override void Draw(DrawList list)
    {
        var size = Sprite.Size * Scale;
        var min = -Sprite.Pivot * size;
        var area = new Rect(min, min + size);
        if (Spin == 0f && Follows is null)
        {
            list.Sprite(Sprite, Material, Transform.World, area, Color);
            return;
        }
        if (Follows is { } body && body.Velocity is var velocity && velocity != Vector2.Zero) heading = MathF.Atan2(-velocity.X, velocity.Y);
        var (sin, cos) = MathF.SinCos(heading + Time.Now * Spin * (MathF.PI / 180f));
        var (at, scale) = (Transform.Position, Transform.WorldScale.X);
        list.Sprite(Sprite, Material, new Matrix3x2(cos * scale, sin * scale, -sin * scale, cos * scale, at.X, at.Y), area, Color);
    }
}
