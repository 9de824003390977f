using Vantoria.Content.Ships;

namespace Vantoria.Content.UI;

/// <summary>The player's ship after a defeat: grey, cracked, tilted and smoking.</summary>
internal static class ShipWreck
{
    private const float Degrees = 11f;

    public static SceneObject Build(UiRect at)
    {
        // Scale of the ship's sprite, which is 260 pixels high. The pilot's face has the same scale.
        var shipScale = at.SizeDelta.Y / 260f;
        var grey = new Material { Shader = "grey" };
        grey.Set("_EffectAmount", 0.85f);
        var ship = new Image { Material = grey, Color = Color.Hex("#e6e9f6"), KeepsAspect = true, BlocksTouches = false };
        var face = new Image { Color = Color.Hex("#d8dcf4"), KeepsAspect = true, BlocksTouches = false };
        var cracks = Kit.Group("cracks", UiRect.Center(), Cracks(Color.Hex("#ff9a5ac0"), -3f), Cracks(Kit.Navy, 0f));
        // No wider than the narrowest hull, so that the cracks fit on every ship.
        cracks.Transform.LocalScale = new Vector2(0.56f, 1f);
        var hull = Kit.Group("hull", UiRect.Fill(), new SceneObject("ship") { UiRect.Fill(), ship }, cracks,
            new SceneObject("face") { UiRect.Center(100f * shipScale, 160f * shipScale, y: 28f * shipScale), face });
        hull.Transform.LocalRotation = Degrees;
        return Kit.Group("wreck", at, Kit.Picture("fx/glow", UiRect.Center(540f, 500f), Color.Hex("#ff4a3c66")),
            Kit.Group("smoke", UiRect.Fill(), new Smoke(-96f, 40f), new Smoke(104f, -10f)),
            hull,
            Kit.Group("fire", UiRect.Fill(), new Sparks(-62f, 78f), new Sparks(70f, 4f)),
            Piece("shard_blue_1", 92f, -226f, 96f, 34f), Piece("shard_blue_3", 74f, 232f, 130f, -130f), Piece("shard_blue_2", 64f, 214f, -62f, 75f),
            new AutoRefresh(() =>
            {
                var id = GlobalVariable.Battle.GetCurrentShipId() ?? GlobalVariable.StarterShip;
                (ship.Sprite, face.Sprite) = (Art.Sprite($"ship/{id}"), PilotFace.Dizzy(id));
            }));

        // A piece of the hull that drifts beside the ship.
        SceneObject Piece(string art, float size, float x, float y, float degrees)
        {
            var piece = Kit.Picture($"fx/{art}", UiRect.Center(size, size));
            piece.Require<Image>().Material = grey;
            piece.Transform.LocalRotation = degrees;
            return Kit.Group("piece", UiRect.Center(x: x, y: y), piece.With(new Turn { degreesPerSecond = x < 0f ? 9f : -12f })).With(new Hover());
        }

        // The light copy of the cracks is slightly lower, which makes the dark ones look deep.
        static SceneObject Cracks(Color color, float y) => Kit.Picture("fx/crack", UiRect.Center(140f, 140f, y: y), color);
    }

    /// <summary>A thick column of smoke that rises from the hull and bends to the side.</summary>
    private sealed class Smoke(float x, float y) : Component
    {
        private const int Puffs = 9;
        private const float Seconds = 3.2f;

        private readonly SceneObject[] puffs =
            [.. Enumerable.Range(0, Puffs).Select(i => Kit.Picture($"fx/smoke_{i % 3 + 1}", UiRect.Center(180f, 180f)))];

        protected override void OnWake() => Object.With(puffs);

        protected override void OnUpdate()
        {
            for (var i = 0; i < Puffs; i++)
            {
                var age = (Time.UnscaledNow / Seconds + i / (float)Puffs) % 1f;
                puffs[i].Rect!.AnchoredPosition = new Vector2(x + 14f * MathF.Sin(i * 2.4f) + MathF.Sign(x) * 130f * age * age, y + 250f * age);
                puffs[i].Transform.LocalScale = new Vector2(0.45f + 1.25f * age);
                // Puffs rise as they age. Young ones are still close to the fire, which lights them red.
                var color = Color.Lerp(Color.Hex("#c8746a"), Color.Hex("#8482a8"), MathF.Min(age * 3f, 1f));
                puffs[i].Require<Image>().Color = color.WithAlpha(0.85f * MathF.Sin(MathF.PI * MathF.Sqrt(age)));
            }
        }
    }

    /// <summary>Sparks that spray from a hole in the hull, and the glow of the fire inside.</summary>
    private sealed class Sparks(float x, float y) : Component
    {
        private const int Count = 7;
        private const float Seconds = 1.1f, Gravity = 330f;

        private readonly SceneObject fire = Kit.Light("glow", UiRect.Center(130f, 130f), Color.Hex("#ff7a2c"));
        private readonly SceneObject[] sparks = [.. Enumerable.Range(0, Count).Select(_ =>
            Kit.Light("sparkle", UiRect.Center(30f, 30f), Color.Hex("#ffd27a")))];

        protected override void OnWake() => Object.With(fire).With(sparks);

        protected override void OnUpdate()
        {
            var now = Time.UnscaledNow;
            fire.Rect!.AnchoredPosition = new Vector2(x, y);
            fire.Require<Image>().Alpha = 0.6f + 0.25f * MathF.Sin(now * 17f + x) * MathF.Sin(now * 7f);
            for (var i = 0; i < Count; i++)
            {
                var age = (now / Seconds + i * 0.618f) % 1f;
                var speed = new Vector2(95f * MathF.Sin(i * 2.4f + x), 130f + 22f * i);
                sparks[i].Rect!.AnchoredPosition = new Vector2(x, y) + speed * age - new Vector2(0f, Gravity * 0.5f * age * age);
                sparks[i].Transform.LocalScale = new Vector2(1f - age);
            }
        }
    }
}
