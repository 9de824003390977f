using Vantoria.Content.Effects;
using Vantoria.Content.Guns;

namespace Vantoria.Content.Ships;

/// <summary>What a ship fights with: the attack that never rests, and the special that its third evolution brings.</summary>
internal sealed record ShipWeapons(ShipCombat Main, IReadOnlyList<Gun> Guns, ShipEvolutionCombat Special, Glow Glow)
{
    /// <param name="ship">Carries the guns.</param>
    public static ShipWeapons Of(string id, SceneObject ship, ObjectAttribute stats)
    {
        var rack = new Rack(id, ship, stats);
        return id switch
        {
            "ship_1" => rack.JustFire(Glow.Cyan, rack.Storm("special"), "normal"),
            "ship_2" => rack.JustFire(Glow.Cyan, rack.Storm("special"), "twin", "dive"),
            "ship_3" => rack.JustFire(Glow.Cyan, rack.Storm("special"), "wave_left", "wave_right"),
            "ship_4" => rack.JustFire(Glow.Violet, Specials.ShipShadow(rack), "burst"),
            "ship_5" => rack.JustFire(Glow.Cyan, Specials.ElectricLink(rack), "normal", "thunder"),
            "ship_6" => rack.JustFire(Glow.Cyan, Specials.DroneAround(rack), "normal", "homing"),
            "ship_7" => rack.UseListGun(Glow.Green, Specials.RotationShield(rack), "normal", "ball_shield"),
            "ship_8" => rack.JustFire(Glow.Violet, Specials.RotationKnife(rack), "blade_left", "blade_right"),
            "ship_9" => rack.UseListGun(Glow.Cyan, rack.Storm("special"), "laser", "cannon"),
            "ship_10" => Phoenix(rack),
            _ => throw new ArgumentException($"Nobody has armed \"{id}\" yet: it needs a line in Ships/ShipWeapons.cs, and its guns in Guns/CraftGuns.cs."),
        };
    }

    private static ShipWeapons Phoenix(Rack rack)
    {
        var (fire, feathers) = (rack.Gun("fire"), (Ship10Attack4)rack.Gun("feather"));
        var combat = new Ship10CombatV2
        {
            objectAttribute = rack.Stats,
            step1Gun = (GunLaserAim)rack.Hidden("aim_laser"),
            step2Gun = (GunLaserV2)rack.Hidden("laser"),
            step3Gun = (GunLaserV2)rack.Hidden("power_laser"),
            attack1Loop = new SoundData("Battle", "Heavy Laser Loop"),
            attack2Gun = fire,
            attack2GunRandomRadius = 0.2f,
            spriteBallNormal = Art.Sprite("bullet/player_fire"),
            spriteBallAttack = Art.Sprite("special/ball_fire"),
            attack3Load = BattleSounds.Charge,
            attack3Loop = new SoundData("Battle", "Laser Loop"),
            attack4 = feathers,
        };
        foreach (var x in (ReadOnlySpan<float>)[-0.85f, 0.85f])
        {
            var laser = (GunLaserV2)rack.Gun("side_laser");
            laser.Object.At = new Vector2(x, -0.1f);
            foreach (var beam in laser.listLaserVisual) beam.Object.At = Vector2.Zero;
            var ball = new SpriteRenderer { Order = BattleOrder.Player + 1 };
            var place = new SceneObject("ball") { ball };
            place.Transform.LocalScale = new Vector2(0.45f);
            laser.Object.Add(place);
            combat.listGunLaser.Add(laser);
            combat.listBallSpriteRenderer.Add(ball);
        }
        return new ShipWeapons(combat, [fire, feathers], Specials.BallFireHoming(rack), Glow.Cyan);
    }
}

/// <summary>Hangs guns of the bullet tables below a ship.</summary>
internal sealed record Rack(string ShipId, SceneObject Ship, ObjectAttribute Stats)
{
    /// <summary>Fires only when it is told to.</summary>
    public GunUseBulletData Gun(string id)
    {
        var gun = CraftGuns.Build(ShipId, id, Stats);
        gun.autoFire = false;
        Ship.Add(gun.Object);
        return gun;
    }

    /// <summary>Fires for as long as it is shown.</summary>
    public GunUseBulletData Hidden(string id, SceneObject? carrier = null)
    {
        var gun = CraftGuns.Build(ShipId, id, Stats);
        gun.autoFire = true;
        gun.Object.Active = false;
        (carrier ?? Ship).Add(gun.Object);
        return gun;
    }

    public ShipWeapons JustFire(Glow glow, ShipEvolutionCombat special, params string[] guns)
    {
        List<Gun> all = [.. guns.Select(Gun)];
        return new ShipWeapons(new ShipCombat_JustFire { listGun = all }, all, special, glow);
    }

    /// <summary>For guns that do something even while they don't fire.</summary>
    public ShipWeapons UseListGun(Glow glow, ShipEvolutionCombat special, params string[] guns)
    {
        List<Gun> all = [.. guns.Select(x => Hidden(x))];
        return new ShipWeapons(new ShipCombat_UseListGun { listGun = all.ConvertAll(x => x.Object) }, all, special, glow);
    }

    /// <summary>A special that is simply one more gun for some seconds.</summary>
    public ShipEvolutionCombat Storm(string gun)
    {
        var storm = new ShipCombatActiveWithTime { activeDuration = 3f };
        storm.listObject.Add(Hidden(gun, Special(storm)).Object);
        return storm;
    }

    /// <summary>Gives a special the object that is there while it runs.</summary>
    public SceneObject Special(ShipEvolutionCombat special, params ReadOnlySpan<SceneObject> parts)
    {
        var carrier = new SceneObject("special") { special }.With([.. parts]);
        carrier.Active = false;
        Ship.Add(carrier);
        return carrier;
    }
}
