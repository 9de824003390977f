using System.Collections;
using Vantoria.Content.Bullets;
using Vantoria.Content.Effects;

namespace Vantoria.Content.Bosses;

/// <summary>Lightning that strikes straight down when it is switched on: a line that warns first, then the light that hurts.</summary>
internal sealed class Bolt : Component
{
    private const float Warning = 0.55f, Burning = 0.65f, Length = 13f, Width = 0.4f;

    /// <summary>From the line to the end of the light.</summary>
    public const float Seconds = Warning + Burning;

    public required SceneObject line;
    public required SceneObject light;

    /// <summary>Whoever throws it winds up meanwhile.</summary>
    public required Skeleton thrower;

    public static SceneObject Build(ObjectAttribute shooter, Skeleton thrower)
    {
        var (top, end) = (new Vector2(0f, -0.5f), new Vector2(0f, -Length));
        var bolt = Lightning();
        bolt.SetPoints(top, end);
        var (line, light) = (new SceneObject("line") { BossEffects.BeamWarning(Width, top, end) }, new SceneObject("light", LayerLibrary.EnemyBullet)
        {
            new BoxCollider { Size = new Vector2(Width, Length), Offset = new Vector2(0f, -Length / 2f) },
            new DamageOnTouch { objAttribute = shooter }, bolt.Object,
        });
        return new SceneObject("bolt") { Active = false }.With(new Bolt { line = line, light = light, thrower = thrower }, line, light);
    }

    public static LineRenderer Lightning()
    {
        var pictures = Art.Sprites("fx/lightning_", 4);
        var line = new LineRenderer
        {
            Width = 0.9f, Sprite = pictures[0], Tiled = true, Material = Side.Enemy.Light,
            Color = Glow.Red.Middle * Side.Enemy.Shine, Order = BattleOrder.EnemyShot,
        };
        _ = new SceneObject("lightning") { line, new LineRenderTextureSheet { lineRenderer = line, listTexture = [.. pictures], speed = 24f } };
        return line;
    }

    protected override void OnEnabled() => StartRoutine(Strike());

    private IEnumerator Strike()
    {
        line.Active = true;
        light.Active = false;
        thrower.Play(BossClips.Attack, mix: 0.1f);
        yield return new WaitSeconds(Warning);
        line.Active = false;
        light.Active = true;
        new SoundData("Battle", "Lightning").PlayIfNotInFrame(Transform.Position);
        Camera.Main?.Shake(0.08f, 0.2f);
        yield return new WaitSeconds(Burning - 0.1f);
        thrower.Play(BossClips.Idle, mix: 0.2f);
    }
}
