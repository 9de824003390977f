using System.Collections;
using Vantoria.Content.Bullets;
using Vantoria.Content.Effects;

namespace Vantoria.Content.Bosses;

/// <summary>Lightning that strikes straight down when its object is activated. A warning line precedes the bolt.</summary>
internal sealed class Bolt : Component
{
    private const float WarningSeconds = 0.55f, BurningSeconds = 0.65f, Length = 13f, Width = 0.4f;

    /// <summary>Seconds from the start of the warning to the end of the lightning.</summary>
    public const float Seconds = WarningSeconds + BurningSeconds;

    public required SceneObject line;
    public required SceneObject light;

    /// <summary>Skeleton of the attacking boss. It plays the attack animation during the strike.</summary>
    public required Skeleton thrower;

    public static SceneObject Build(ObjectAttribute shooter, Skeleton thrower)
    {
        var (top, end) = (new Vector2(0f, -0.5f), new Vector2(0f, -Length));
        var bolt = BuildLightning();
        bolt.SetPoints(top, end);
        var (line, light) = (AimLine.BuildForBeam(Width, top, end, WarningSeconds), new SceneObject("light", LayerLibrary.EnemyBullet)
        {
            new BoxCollider { Size = new Vector2(Width, Length), Offset = new Vector2(0f, -Length / 2f) },
            new DamageOnTouch { objAttribute = shooter }, bolt.Object,
        });
        return new SceneObject("bolt") { Active = false }.With(new Bolt { line = line, light = light, thrower = thrower }, line, light);
    }

    public static LineRenderer BuildLightning()
    {
        var sprites = Art.Sprites("fx/lightning_", 4);
        var line = new LineRenderer
        {
            Width = 0.9f, Sprite = sprites[0], Tiled = true, Material = Side.Enemy.LightMaterial,
            Color = Glow.Red.Middle * Side.Enemy.SpriteTint, Order = BattleOrder.EnemyShot,
        };
        _ = new SceneObject("lightning") { line, new LineRenderTextureSheet { lineRenderer = line, listTexture = [.. sprites], speed = 24f } };
        return line;
    }

    protected override void OnEnabled() => StartRoutine(Strike());

    private IEnumerator Strike()
    {
        line.Active = true;
        light.Active = false;
        thrower.Play(BossClips.Attack, mix: 0.1f);
        yield return new WaitSeconds(WarningSeconds);
        line.Active = false;
        light.Active = true;
        new SoundData("Battle", "Lightning").PlayIfNotInFrame(Transform.Position);
        CameraController.Instance?.Shake(new ShakeSetting(0.08f), 0.5f);
        yield return new WaitSeconds(BurningSeconds - 0.1f);
        thrower.Play(BossClips.Idle, mix: 0.2f);
    }
}
