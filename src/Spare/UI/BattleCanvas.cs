namespace Vantoria.UI;

/// <summary>Small health bar that shrinks with an object's hit points.</summary>
public sealed class ObjectHpBarSmall : Component
{
    public required Transform fillTransform;

    protected override void OnStart()
    {
        if (Object.GetInParents<ObjectAttribute>() is not { } stats)
        {
            Log.Error("Ủa không tìm được object hp này", Object);
            return;
        }
        stats.ListAttribute.BindBoth(AttributeId.Hp, (hp, max) =>
            fillTransform.LocalScale = fillTransform.LocalScale with { X = max > 0f ? Math.Clamp(hp / max, 0f, 1f) : 0f });
    }
}

/// <summary>Resizes a canvas in the world to the area that its camera shows.</summary>
public sealed class WorldCanvasFitter : Component
{
    public void Fit()
    {
        var canvas = Object.Require<Canvas>();
        if ((canvas.Camera ?? Camera.Main) is not { } camera)
        {
            Log.Error("Cannot find camera", this);
            return;
        }
        var size = new Vector2(camera.Height * FrameRenderer.ReferenceSize.X / FrameRenderer.ReferenceSize.Y, camera.Height);
        canvas.Object.Rect!.Size = size / Transform.WorldScale;
    }

    protected override void OnWake() => Fit();
}
