namespace Vantoria.Content.UI;

/// <summary>The player's ship after a defeat: grey, cracked, tilted and smoking.</summary>
internal static class ShipWreck
{
    private const float Degrees = 11f;

    public static SceneObject Build(UiRect at)
    {
        var grey = new Material { Shader = "grey" };
        grey.Set("_EffectAmount", 0.85f);
        var ship = new Image { Material = grey, Color = Color.Hex("#e6e9f6"), KeepsAspect = true, BlocksTouches = false };
        var cracks = Kit.Group("cracks", UiRect.Center(), Cracks(Color.Hex("#ff9a5ac0"), -3f), Cracks(Kit.Navy, 0f));
        // No wider than the narrowest hull, so that the cracks fit on every ship.
        cracks.Transform.LocalScale = new Vector2(0.56f, 1f);
        var hull = Kit.Group("hull", UiRect.Fill(), new SceneObject("ship") { UiRect.Fill(), ship }, cracks);
        hull.Transform.LocalRotation = Degrees;
        return Kit.Group("wreck", at, Kit.Picture("fx/glow", UiRect.Center(540f, 500f), Color.Hex("#ff4a3c66")), hull,
            Kit.Group("smoke", UiRect.Fill(), new Smoke()),
            new AutoRefresh(() => ship.Sprite = Art.Sprite($"ship/{GlobalVariable.Battle.GetShipIdEquipped() ?? GlobalVariable.StarterShip}")));

        // The light copy of the cracks is slightly lower, which makes the dark ones look deep.
        static SceneObject Cracks(Color color, float y) => Kit.Picture("fx/crack", UiRect.Center(140f, 140f, y: y), color);
    }

    /// <summary>Smoke that rises from the hull in puffs.</summary>
    private sealed class Smoke : Component
    {
        private const int Puffs = 4;
        private const float Seconds = 2.4f;

        private readonly SceneObject[] puffs =
            [.. Enumerable.Range(0, Puffs).Select(i => Kit.Picture($"fx/smoke_{i % 3 + 1}", UiRect.Center(130f, 130f), Color.Hex("#7b82a8")))];

        protected override void OnWake() => Object.With(puffs);

        protected override void OnUpdate()
        {
            for (var i = 0; i < Puffs; i++)
            {
                var age = (Time.UnscaledNow / Seconds + i / (float)Puffs) % 1f;
                puffs[i].Rect!.AnchoredPosition = new Vector2(28f - 40f * i % 70f + 54f * age, 12f + 170f * age);
                puffs[i].Transform.LocalScale = new Vector2(0.4f + 1.1f * age);
                puffs[i].Require<Image>().Alpha = 0.6f * MathF.Sin(MathF.PI * MathF.Sqrt(age));
            }
        }
    }
}
