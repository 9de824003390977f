namespace Vantoria.Battle;

/// <summary>Stretches the picture of a bolt between two places of its parent. Its pivot is the left end.</summary>
public sealed class SimpleLightningUI : Component
{
    public void SetLocalPoints(Vector2 startPoint, Vector2 endPoint)
    {
        var way = endPoint - startPoint;
        Transform.LocalPosition = startPoint;
        Transform.LocalRotation = Vector2.UnitX.AngleTo(way);
        Object.Require<UiRect>().Width = way.Length();
    }
}
