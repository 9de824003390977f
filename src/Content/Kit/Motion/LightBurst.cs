namespace Vantoria.Content;

/// <summary>Plays a burst of sparks and a ring of light, unaffected by slow motion and pauses.</summary>
public sealed class LightBurst : Component
{
    private const float Seconds = 0.7f;

    public Color Color { get; init; } = Kit.Gold;
    public int Sparks { get; init; } = 20;

    /// <summary>Distance that the sparks fly.</summary>
    public float Reach { get; init; } = 240f;

    /// <param name="at">Centre of the burst, relative to the object.</param>
    public void Play(Vector2 at = default)
    {
        AddRing(at, "fx/ring_thin", 2.2f);
        AddRing(at, "fx/glow", 1.7f);
        for (var i = 0; i < Sparks; i++)
        {
            var spark = AddLight(at, "fx/sparkle", 24f + i % 4 * 13f);
            // Fixed angles, because random numbers from Rng would change the outcome of a recorded battle.
            var offset = Vector2.UnitY.Rotated(i * 137.5f) * Reach * (0.45f + i * 0.618f % 1f * 0.6f);
            var seconds = Seconds * (0.7f + i * 0.382f % 1f * 0.5f);
            spark.DoAnchorMove(at + offset, seconds).SetEase(Ease.OutQuart).SetUnscaled();
            spark.Transform.DoScale(0f, seconds).SetEase(Ease.InQuad).SetUnscaled().OnComplete(spark.Object.Destroy);
        }
    }

    private void AddRing(Vector2 at, string art, float growth)
    {
        var ring = AddLight(at, art, Reach * 0.8f);
        ring.Transform.LocalScale = new Vector2(0.3f);
        ring.Transform.DoScale(growth, Seconds).SetEase(Ease.OutQuart).SetUnscaled();
        ring.Object.Require<Image>().DoFade(0f, Seconds).SetEase(Ease.OutQuad).SetUnscaled().OnComplete(ring.Object.Destroy);
    }

    private UiRect AddLight(Vector2 at, string art, float size)
    {
        var light = Kit.Picture(art, UiRect.Center(size, size, at.X, at.Y), Color);
        light.Require<Image>().Material = Material.Additive;
        Object.Add(light);
        return light.Rect!;
    }
}
