namespace Vantoria.Battle;

/// <summary>What the beam guns share: a thick ray to where it leaves the play area, of which only hits inside the play area count.</summary>
internal static class Beam
{
    /// <summary>From its origin, which may lie outside, to where it leaves the play area on the far side.</summary>
    public static float Length(Vector2 origin, Vector2 direction)
    {
        var screen = ScreenInWorld.Instance;
        var ahead = direction.Normalized;
        var toSide = ahead.X == 0f ? float.PositiveInfinity : ((ahead.X > 0f ? screen.maxPosX : screen.minPosX) - origin.X) / ahead.X;
        var toEnd = ahead.Y == 0f ? float.PositiveInfinity : ((ahead.Y > 0f ? screen.maxPosY : screen.minPosY) - origin.Y) / ahead.Y;
        return MathF.Max(0f, MathF.Min(toSide, toEnd));
    }

    /// <summary>True when the first hit counts.</summary>
    public static bool Cast(Vector2 origin, Vector2 direction, float radius, int targetLayer, out CastHit hit) =>
        Contacts.CastCircle(origin, radius, direction, Length(origin, direction), targetLayer, out hit) && Counts(hit);

    public static void CastAll(Vector2 origin, Vector2 direction, float radius, int targetLayer, List<CastHit> hits)
    {
        Contacts.CastCircleAll(origin, radius, direction, Length(origin, direction), targetLayer, hits);
        hits.RemoveAll(static hit => !Counts(hit));
    }

    public static void Hurt(SceneObject target, DamageMessage message) => target.GetInParents<Damageable>()?.TakeDamage(message);

    /// <summary>Where a point is along a line that runs up from its object.</summary>
    public static Vector2 OnAxis(Transform line, Vector2 point) => new(0f, line.InverseTransformPoint(point).Y);

    /// <summary>Switches so many effects on and the rest off; missing ones are made and kept.</summary>
    public static void Show(List<ParticleEmitter> effects, int count, Template<ParticleEmitter>? model, SceneObject parent)
    {
        while (model is not null && effects.Count < count) effects.Add(model.Create(parent: parent));
        for (var i = 0; i < effects.Count; i++) effects[i].Object.Active = i < count;
    }

    private static bool Counts(CastHit hit) => ScreenInWorld.Instance.IsInScreen(hit.Point);
}
