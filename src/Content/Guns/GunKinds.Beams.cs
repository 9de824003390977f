using Vantoria.Content.Effects;
using static Vantoria.Content.Guns.GunParts;

namespace Vantoria.Content.Guns;

// Guns without bullets: beams and lightning.
public sealed partial class GunKinds
{
    /// <summary>Builds a gun that fires a steady beam straight ahead.</summary>
    public GunLaser Laser(ObjectAttribute shooter)
    {
        var gun = new GunLaser
        {
            objectAttribute = shooter,
            targetLayer = side.TargetMask,
            fireRate = 12f,
        };
        var (line, muzzle, ends) = (BeamLine(side, side.Glow), BeamMuzzle(side.Glow), new SceneObject("ends"));
        var look = new GunLaserVFX
        {
            gunLaser = gun,
            laserLine = line,
            muzzleVfx = muzzle,
            hitEffectVfxContainer = ends.Transform,
            hitEffectVfxTemplate = BeamEndOf(side.Glow),
            alwaysShowLaserLine = false,
            laserLineShowDuration = 0.2f,
        };
        Mount(gun, [look, .. BuildHum(gun), line.Object, muzzle.Object, ends]).Object.At = Vector2.UnitY.Rotated(side.Heading) * 0.7f;
        return gun;
    }

    /// <summary>Builds a gun whose beam locks on to one target after another.</summary>
    public GunLaserAim AimedLaser(ObjectAttribute shooter) => AimedLaser(shooter, ForSide(Glow.Green, side.Glow));

    public GunLaserAim AimedLaser(ObjectAttribute shooter, Glow glow)
    {
        var beam = Beam(side, glow);
        beam.Object.At = new Vector2(0f, 0.6f);
        var gun = new GunLaserAim
        {
            objectAttribute = shooter,
            listLaserVisual = [beam],
            prioritizeOldTarget = true,
            fireRate = 8f,
        };
        return Mount(gun, [new BeamWidthFromRow { gun = gun, beams = gun.listLaserVisual }, .. BuildHum(gun), beam.Object]);
    }

    /// <summary>Builds a gun whose beam pierces all targets.</summary>
    public GunLaserV2 PiercingLaser(ObjectAttribute shooter, Glow glow) => Lasers(shooter, glow, (0f, 0.6f, 0f));

    /// <summary>Builds a gun with a broad beam. The attack that uses the gun must animate the beam's size.</summary>
    public GunLaserV2 MightyLaser(ObjectAttribute shooter, Glow glow)
    {
        var gun = new GunLaserV2 { objectAttribute = shooter, keepDrawLaserVisualWhenEnableAutoFire = true, fireRate = 10f };
        var beam = Beam(side, glow, through: true);
        // The beam starts underneath the ship's wings, which hide its lower end.
        beam.Object.At = new Vector2(0f, 0.1f);
        // Translucent, because a beam of this width would hide approaching enemies.
        beam.lineRenderer.Color = Color.White.WithAlpha(0.45f);
        beam.lineRendererSize = beam.raycastSize = new SizeData(SizeType.RelativeWithCore, 0.7f);
        beam.muzzleSize = new SizeData(SizeType.RelativeWithCore, 0.45f);
        beam.hitPointSize = new SizeData(SizeType.RelativeWithCore, 0.26f);
        gun.listLaserVisual.Add(beam);
        return Mount(gun, beam.Object);
    }

    /// <summary>Builds a gun with one piercing beam on each side, turned slightly outwards.</summary>
    public GunLaserV2 SideLasers(ObjectAttribute shooter) =>
        Lasers(shooter, ForSide(Glow.Violet, side.Glow), (-0.55f, -0.3f, 7f), (0.55f, -0.3f, -7f));

    private GunLaserV2 Lasers(ObjectAttribute shooter, Glow glow, params ReadOnlySpan<(float X, float Y, float Angle)> places)
    {
        var gun = new GunLaserV2
        {
            objectAttribute = shooter,
            keepDrawLaserVisualWhenEnableAutoFire = true,
            fireRate = 10f,
        };
        Mount(gun, [new BeamWidthFromRow { gun = gun, beams = gun.listLaserVisual }, .. BuildHum(gun)]);
        foreach (var (x, y, angle) in places)
        {
            var beam = Beam(side, glow, through: true);
            beam.Object.At = new Vector2(x, y);
            beam.Transform.LocalRotation = angle;
            gun.listLaserVisual.Add(beam);
            gun.Object.Add(beam.Object);
        }
        return gun;
    }

    /// <summary>Builds a gun with a fan of thin beams. Their number grows with the bullet level.</summary>
    public GunLaserMulti FanOfLasers(ObjectAttribute shooter)
    {
        const int MaxBeams = 7;
        var glow = side.Glow;
        var gun = new GunLaserMulti
        {
            objectAttribute = shooter,
            targetMask = side.TargetMask,
            fireRate = 10f,
            barrelSpace = 0.16f,
            barrelStepAngle = -5f,
            laserWidth = 0.06f,
            listBarrelData = [new(1, 1), new(3, 2), new(5, 3), new(7, 4), new(9, 5), new(12, 6), new(15, MaxBeams)],
        };
        var fan = Mount(gun, BuildHum(gun));
        for (var i = 0; i < MaxBeams; i++)
        {
            var line = BeamLine(side, glow);
            line.WidthFactor = 0.3f;
            var end = BeamEndOf(glow).Build().Require<ParticleEmitter>();
            end.Object.Transform.LocalScale = new Vector2(0.5f);
            var beam = new GunLaserVfxSimple { lineRenderer = line, hitEffect = end };
            gun.listLineLaserVfx.Add(beam);
            fan.Object.Add(new SceneObject("beam") { beam, line.Object, end.Object });
        }
        return fan;
    }

    public GunThunder Thunder(ObjectAttribute shooter) => Mount(new GunThunder
    {
        objectAttribute = shooter,
        targetLayer = side.TargetMask,
        thunderLineTemplate = ForSide(Lightning, HostileLightning),
        thunderLineDuration = 0.22f,
        fireRate = side.PerSecond(3f),
        shotSFX = Sound("Lightning"),
    });

    /// <summary>Returns a hum for the player's beams. Bosses' beam attacks have their own sounds.</summary>
    private EngineObject[] BuildHum(Gun gun) => side.IsPlayer ? [new BeamSound { gun = gun }] : [];
}
