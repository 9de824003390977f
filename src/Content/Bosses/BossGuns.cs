using System.Collections;
using Vantoria.Content.Effects;

namespace Vantoria.Content.Bosses;

/// <summary>
/// A wall of bullets: they take up their places in a row across the screen, rest there, and come down together. Lamps show the holes.
/// Its bullets must be of a kind that is prepared.
/// </summary>
public sealed class GunWall : GunBulletNormal
{
    private const float Apart = 0.62f, BelowMuzzle = 0.9f, LampSeconds = 2.4f;

    public int holes = 1;

    /// <summary>Their width.</summary>
    public float hole = 1.9f;

    /// <summary>The hole is right below the gun, and not somewhere.</summary>
    public bool holeBelow;

    /// <summary>Only the bricks on the right of the hole, or with -1 those on its left; 0 for all.</summary>
    public int half;

    /// <summary>So many walls, one after another, each with holes of its own.</summary>
    public int times = 1;

    /// <summary>Seconds between two walls.</summary>
    public float pause = 2.2f;

    protected override void ExecuteFire() => RunVolley(Build());

    protected override void FireRow(BulletData row)
    {
        var screen = ScreenInWorld.Instance;
        var height = Transform.Position.Y - BelowMuzzle;
        var free = PlaceHoles(screen.minPosX + hole / 2f, screen.maxPosX - hole / 2f);
        foreach (var x in free) BossEffects.Lamp.PlayAt(new Vector2(x, height), seconds: LampSeconds);
        for (var x = screen.minPosX + 0.2f; x < screen.maxPosX; x += Apart)
        {
            if (free.Exists(middle => MathF.Abs(middle - x) < hole / 2f || (x - middle) * half < 0f)) continue;
            var bullet = TakeBullet(row, Transform.Position);
            if (bullet is PreparedBullet prepared) prepared.preparedPos = new Vector2(x, height);
            this.SendOff(bullet, -Vector2.UnitY);
        }
    }

    private List<float> PlaceHoles(float first, float last)
    {
        if (holeBelow) return [Math.Clamp(Transform.Position.X, first, last)];
        var part = (last - first + hole) / holes;
        return [.. Enumerable.Range(0, holes).Select(i => Rng.Range(first + part * i, MathF.Min(last, first + part * (i + 0.8f))))];
    }

    private IEnumerator Build()
    {
        for (var i = 0; i < times; i++)
        {
            if (i > 0) yield return new WaitSeconds(pause);
            foreach (var row in listBulletData) FireRow(row);
            PlayFX();
        }
    }
}

/// <summary>The light that swells at a muzzle before its shot.</summary>
internal sealed class MuzzleCharge : Component
{
    private readonly SpriteRenderer light = new()
    {
        Sprite = Art.Sprite("fx/glow"), Material = Material.Additive, Order = BattleOrder.Warning, Color = Glow.Amber.Middle, Alpha = 0f,
    };

    public static MuzzleCharge On(Gun gun)
    {
        var charge = new MuzzleCharge();
        gun.Object.Add(new SceneObject("charge") { charge, charge.light });
        return charge;
    }

    public void Swell()
    {
        Transform.LocalScale = new Vector2(0.3f);
        Transform.DoScale(1.3f, BossBody.WindUp).SetEase(Ease.InQuad);
        light.DoFade(1f, BossBody.WindUp).OnComplete(() => light.DoFade(0f, 0.25f));
    }
}

/// <summary>Waits before it lets another gun fire, so that its owner can wind up.</summary>
public sealed class GunAnnounced : Gun
{
    public required Gun gun;
    public float seconds;

    /// <summary>The wind-up begins.</summary>
    public Action? onAnnounce;

    protected override void ExecuteFire() => RunVolley(AnnounceAndFire());

    private IEnumerator AnnounceAndFire()
    {
        onAnnounce?.Invoke();
        yield return new WaitSeconds(seconds);
        gun.FireForce();
        yield return new WaitWhile(() => gun.IsAlive() && gun.IsRunning);
    }
}

internal static class BossVolleys
{
    /// <summary>The whole figure some times over.</summary>
    public static T Times<T>(this T gun, int times, float pause = 0.7f) where T : GunOneForAll
    {
        gun.waveConfig = new WaveConfig { numberWave = times, restTimeBetweenWave = times > 1 ? pause : 0f };
        return gun;
    }

    /// <summary>So many balls behind each other on each way, for attacks that change every next one.</summary>
    public static T InFile<T>(this T gun, int balls, float pause = 0.3f) where T : GunOneForAll
    {
        gun.bulletConfig = new BulletConfig { numberBullet = balls, restTimeBetweenBullet = pause };
        return gun;
    }
}
