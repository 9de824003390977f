namespace Vantoria.Battle;

/// <summary>Visible play area in world units, centred on this object.</summary>
public sealed class ScreenInWorld : Singleton<ScreenInWorld>
{
    private readonly List<Collider> colliders = [];
    private readonly float aspect = FrameRenderer.ReferenceSize.X / FrameRenderer.ReferenceSize.Y;

    public static ScreenInWorld Instance =>
        InstanceOrNull ?? throw new InvalidOperationException("This scene has no play area: add an object with a ScreenInWorld.");

    /// <summary>The current scene's play area. Null while the scene is being destroyed.</summary>
    public static ScreenInWorld? Existing => InstanceOrNull;

    public required Camera camera;

    /// <summary>Half the minimum width of the view.</summary>
    public float minHorizontalCamSize = 3.6f;

    /// <summary>Margin in units at the upper and lower edge of the view.</summary>
    public float padding;

    public float CameraSizeY => camera.Height / 2f - padding;
    public float CameraSizeX => CameraSizeY * aspect;
    public Vector2 Center => Transform.Position;
    public Vector2 BoxSizeInWorld => new(2f * CameraSizeX, 2f * CameraSizeY);

    public float minPosX => Center.X - CameraSizeX;
    public float maxPosX => Center.X + CameraSizeX;
    public float minPosY => Center.Y - CameraSizeY;
    public float maxPosY => Center.Y + CameraSizeY;

    public Vector2 TopLeft => new(minPosX, maxPosY);
    public Vector2 TopMiddle => new(Center.X, maxPosY);
    public Vector2 TopRight => new(maxPosX, maxPosY);
    public Vector2 MiddleLeft => new(minPosX, Center.Y);
    public Vector2 MiddleRight => new(maxPosX, Center.Y);
    public Vector2 BottomLeft => new(minPosX, minPosY);
    public Vector2 BottomMiddle => new(Center.X, minPosY);
    public Vector2 BottomRight => new(maxPosX, minPosY);

    /// <summary>Returns true if the position is inside the play area or on its edge.</summary>
    public bool IsInScreen(Vector2 position) => IsInScreen(position, Vector2.Zero);

    public bool IsInScreen(Vector2 position, Vector2 halfSize) =>
        position.X - halfSize.X >= minPosX && position.X + halfSize.X <= maxPosX
        && position.Y - halfSize.Y >= minPosY && position.Y + halfSize.Y <= maxPosY;

    public bool IsInScreen(Vector2 position, float radius) => IsInScreen(position, new Vector2(radius));

    public Vector2 ClampPosInScreen(Vector2 position) => ClampPosInScreen(position, 0f);

    /// <param name="size">Full width and height of the object.</param>
    public Vector2 ClampPosInScreen(Vector2 position, Vector2 size) =>
        new(Clamp(position.X, minPosX, maxPosX, size.X / 2f), Clamp(position.Y, minPosY, maxPosY, size.Y / 2f));

    public Vector2 ClampPosInScreen(Vector2 position, float radius) =>
        new(Clamp(position.X, minPosX, maxPosX, radius), Clamp(position.Y, minPosY, maxPosY, radius));

    /// <param name="sizeX">Half the width of the object.</param>
    public Vector2 ClampPosXInScreen(Vector2 position, float sizeX = 0f) => position with { X = Clamp(position.X, minPosX, maxPosX, sizeX) };

    public float GetMaxDistanceTo4Corner(Vector2 position)
    {
        // On each axis, the distance to the farthest corner is the distance to the centre plus half the screen.
        var away = Vector2.Abs(position - Center) + BoxSizeInWorld / 2f;
        return away.Length();
    }

    /// <summary>Finds all colliders on the given layers that overlap the play area.</summary>
    public void OverlapInScreenAll(int layerMask, List<Collider> into) => Contacts.FindInBox(Center, BoxSizeInWorld, 0f, layerMask, into);

    /// <summary>Returns a random object on the given layers that overlaps the play area.</summary>
    public SceneObject? FindOneInScreen(int layerMask)
    {
        OverlapInScreenAll(layerMask, colliders);
        return colliders.Count == 0 ? null : colliders[Rng.Range(0, colliders.Count)].Object;
    }

    protected override bool IsPersistent => false;

    protected override void OnSingletonWake()
    {
        if (aspect * camera.Height / 2f < minHorizontalCamSize) camera.Height = 2f * minHorizontalCamSize / aspect;
    }

    // Math.Clamp would throw for an object that is wider than the play area.
    private static float Clamp(float value, float min, float max, float margin)
    {
        if (value < min + margin) return min + margin;
        return value > max - margin ? max - margin : value;
    }
}

/// <summary>Places four walls just outside the play area. Bullets are destroyed when they touch a wall.</summary>
public sealed class ScreenBorderController : Component
{
    public float spacing = 2f;
    public required SceneObject leftBorder;
    public required SceneObject rightBorder;
    public required SceneObject topBorder;
    public required SceneObject bottomBorder;

    protected override void OnStart()
    {
        var screen = ScreenInWorld.Instance;
        leftBorder.Transform.Position = screen.MiddleLeft - new Vector2(spacing, 0f);
        rightBorder.Transform.Position = screen.MiddleRight + new Vector2(spacing, 0f);
        topBorder.Transform.Position = screen.TopMiddle + new Vector2(0f, spacing);
        bottomBorder.Transform.Position = screen.BottomMiddle - new Vector2(0f, spacing);
    }
}
