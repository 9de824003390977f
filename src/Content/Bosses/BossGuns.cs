using System.Collections;
using Vantoria.Content.Effects;

namespace Vantoria.Content.Bosses;

/// <summary>A gun that fires walls of bullets with marked gaps. Needs bullets of the type <see cref="PreparedBullet"/>.</summary>
public sealed class GunWall : GunBulletNormal
{
    private const float BrickSpacing = 0.62f, BelowMuzzle = 0.9f, LampSeconds = 2.4f;

    public int gaps = 1;

    /// <summary>Width in units of each gap through which the player can pass the wall.</summary>
    public float gapWidth = 1.9f;

    /// <summary>True to leave the gap directly below the gun instead of at a random position.</summary>
    public bool isGapBelow;

    /// <summary>On which side of the gap the wall has bullets: 1 for right, -1 for left, 0 for both.</summary>
    public int sideOfGap;

    /// <summary>Number of walls of bullets, fired one after another. Each wall has its own gaps.</summary>
    public int wallCount = 1;

    /// <summary>Seconds between two walls of bullets.</summary>
    public float pauseSeconds = 2.2f;

    protected override void ExecuteFire() => RunVolley(FireWalls());

    protected override void FireRow(BulletData row)
    {
        var screen = ScreenInWorld.Instance;
        var height = Transform.Position.Y - BelowMuzzle;
        var gapCentres = PlaceGaps(screen.minPosX + gapWidth / 2f, screen.maxPosX - gapWidth / 2f);
        foreach (var x in gapCentres) BossEffects.GapMarker.PlayAt(new Vector2(x, height), seconds: LampSeconds);
        for (var x = screen.minPosX + 0.2f; x < screen.maxPosX; x += BrickSpacing)
        {
            if (gapCentres.Exists(centre => MathF.Abs(centre - x) < gapWidth / 2f || (x - centre) * sideOfGap < 0f)) continue;
            var bullet = TakeBullet(row, Transform.Position);
            if (bullet is PreparedBullet prepared) prepared.preparedPos = new Vector2(x, height);
            this.Launch(bullet, -Vector2.UnitY);
        }
    }

    private List<float> PlaceGaps(float first, float last)
    {
        if (isGapBelow) return [Math.Clamp(Transform.Position.X, first, last)];
        var sectionWidth = (last - first + gapWidth) / gaps;
        return [.. Enumerable.Range(0, gaps).Select(i => Rng.Range(first + sectionWidth * i, MathF.Min(last, first + sectionWidth * (i + 0.8f))))];
    }

    private IEnumerator FireWalls()
    {
        for (var i = 0; i < wallCount; i++)
        {
            if (i > 0) yield return new WaitSeconds(pauseSeconds);
            foreach (var row in listBulletData) FireRow(row);
            PlayFX();
        }
    }
}

/// <summary>Light that swells at a muzzle before a shot.</summary>
internal sealed class MuzzleCharge : Component
{
    private readonly SpriteRenderer light = new()
    {
        Sprite = Art.Sprite("fx/glow"), Material = Material.Additive, Order = BattleOrder.Warning, Color = Glow.Amber.Middle, Alpha = 0f,
    };

    public static MuzzleCharge AddTo(Gun gun)
    {
        var charge = new MuzzleCharge();
        gun.Object.Add(new SceneObject("charge") { charge, charge.light });
        return charge;
    }

    public void Swell(float seconds)
    {
        Transform.LocalScale = new Vector2(0.3f);
        Transform.DoScale(1.3f, seconds).SetEase(Ease.InQuad);
        light.DoFade(1f, seconds).OnComplete(() => light.DoFade(0f, 0.25f));
    }

    /// <summary>Puts out the light if the attack is interrupted.</summary>
    protected override void OnDisabled()
    {
        Tweens.Kill(light);
        light.Alpha = 0f;
    }
}

/// <summary>Fires another gun after a delay, so that its owner can wind up.</summary>
public sealed class GunWithWindUp : Gun
{
    public required Gun gun;
    public float delaySeconds;

    public Action? onWindUp;

    /// <summary>Called when the gun fires.</summary>
    public Action? onFired;

    protected override void ExecuteFire() => RunVolley(WindUpAndFire());

    private IEnumerator WindUpAndFire()
    {
        onWindUp?.Invoke();
        yield return new WaitSeconds(delaySeconds);
        gun.FireForce();
        onFired?.Invoke();
        yield return new WaitWhile(() => gun.IsAlive() && gun.IsRunning);
    }
}

/// <summary>Finds the player's ship, even while it recovers from a hit and has no collider.</summary>
internal sealed class ShipSensor : TargetSensor
{
    public override SceneObject? FindTarget() => PlayerShipSingleton.GetShipObjectRandom();
}

internal static class BossGunExtensions
{
    /// <summary>Makes a gun fire its whole pattern several times.</summary>
    public static T Times<T>(this T gun, int times, float pause = 0.7f) where T : GunOneForAll
    {
        gun.waveConfig = new WaveConfig { numberWave = times, restTimeBetweenWave = times > 1 ? pause : 0f };
        return gun;
    }

    /// <summary>Makes a gun fire its whole pattern once at each of the given angles.</summary>
    /// <param name="angles">Rotations of the pattern in degrees, one after another.</param>
    public static T AtAngles<T>(this T gun, IEnumerable<float> angles, float pause = 0.7f) where T : GunOneForAll
    {
        var speed = gun.listBulletData[0].speed;
        gun.listBulletData = [.. angles.Select(angle => new BulletData { physicDamage = 1f, speed = speed, angleZ = angle })];
        gun.bulletDataConfig = new BulletDataConfig { restTimeBetweenBulletData = pause };
        return gun;
    }

    /// <summary>Makes each barrel of a gun fire several bullets one after another.</summary>
    public static T WithBulletsPerBarrel<T>(this T gun, int balls, float pause = 0.3f) where T : GunOneForAll
    {
        gun.bulletConfig = new BulletConfig { numberBullet = balls, restTimeBetweenBullet = pause };
        return gun;
    }
}
