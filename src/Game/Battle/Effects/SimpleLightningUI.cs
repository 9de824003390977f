namespace Vantoria.Battle;

/// <summary>Stretches a lightning sprite between two points. The sprite's pivot must be at its left end.</summary>
public sealed class SimpleLightningUI : Component
{
    public void SetLocalPoints(Vector2 startPoint, Vector2 endPoint)
    {
        var offset = endPoint - startPoint;
        Transform.LocalPosition = startPoint;
        Transform.LocalRotation = Vector2.UnitX.AngleTo(offset);
        Object.Require<UiRect>().Width = offset.Length();
    }
}
