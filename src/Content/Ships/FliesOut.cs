namespace Vantoria.Content.Ships;

/// <summary>One sees whose weapon it is: it leaves the ship small, and is large and in its place a moment later.</summary>
internal sealed class FliesOut : Component
{
    private const float Seconds = 0.22f, FirstSize = 0.25f;

    private float age;

    /// <summary>From its parent, however that has turned.</summary>
    public Vector2 place;

    /// <summary>From the ship to its place.</summary>
    public required Vector2 way;

    public float scale = 1f;

    protected override void OnEnabled() => Place(age = 0f);

    protected override void OnUpdate()
    {
        if (age >= Seconds) return;
        age += Time.Delta;
        Place(Math.Clamp(age / Seconds, 0f, 1f));
    }

    private void Place(float part)
    {
        var flown = Ease.OutCubic.At(part);
        Transform.Position = Object.Parent!.Transform.Position + place - way * (1f - flown);
        Transform.LocalScale = new Vector2(scale * float.Lerp(FirstSize, 1f, flown));
    }
}
