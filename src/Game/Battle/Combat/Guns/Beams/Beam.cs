namespace Vantoria.Battle;

/// <summary>Helper methods for beam guns, whose beams end at the edge of the play area.</summary>
internal static class Beam
{
    /// <summary>Returns the distance from a point to the edge of the play area in the given direction.</summary>
    public static float Length(Vector2 origin, Vector2 direction)
    {
        var screen = ScreenInWorld.Instance;
        var ahead = direction.Normalized;
        var toSide = ahead.X == 0f ? float.PositiveInfinity : ((ahead.X > 0f ? screen.maxPosX : screen.minPosX) - origin.X) / ahead.X;
        var toEnd = ahead.Y == 0f ? float.PositiveInfinity : ((ahead.Y > 0f ? screen.maxPosY : screen.minPosY) - origin.Y) / ahead.Y;
        return MathF.Max(0f, MathF.Min(toSide, toEnd));
    }

    /// <summary>Returns true if the first thing that the beam touches is inside the play area.</summary>
    public static bool Cast(Vector2 origin, Vector2 direction, float radius, int targetLayer, out CastHit hit) =>
        Contacts.CastCircle(origin, radius, direction, Length(origin, direction), targetLayer, out hit) && IsInPlayArea(hit);

    public static void CastAll(Vector2 origin, Vector2 direction, float radius, int targetLayer, List<CastHit> hits)
    {
        Contacts.CastCircleAll(origin, radius, direction, Length(origin, direction), targetLayer, hits);
        hits.RemoveAll(static hit => !IsInPlayArea(hit));
    }

    public static void Hurt(SceneObject target, DamageMessage message) => target.GetInParents<Damageable>()?.TakeDamage(message);

    /// <summary>Projects a world position onto the line's up axis. The result is in the line's local space.</summary>
    public static Vector2 ProjectOnAxis(Transform line, Vector2 point) => new(0f, line.InverseTransformPoint(point).Y);

    /// <summary>Activates the given number of effects and deactivates the rest. Missing effects are created from the model.</summary>
    public static void Show(List<ParticleEmitter> effects, int count, Template<ParticleEmitter>? model, SceneObject parent)
    {
        while (model is not null && effects.Count < count) effects.Add(model.Create(parent: parent));
        for (var i = 0; i < effects.Count; i++) effects[i].Object.Active = i < count;
    }

    private static bool IsInPlayArea(CastHit hit) => ScreenInWorld.Instance.IsInScreen(hit.Point);
}
