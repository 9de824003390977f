using Vantoria.Content.Effects;
using Vantoria.Content.Guns;

namespace Vantoria.Content.Ships;

/// <summary>A ship's main attack, and the special that its third evolution unlocks.</summary>
internal sealed record ShipWeapons(ShipCombat Main, IReadOnlyList<Gun> Guns, ShipEvolutionCombat Special, Glow Glow)
{
    /// <param name="ship">The object to which the guns are added.</param>
    public static ShipWeapons Of(string id, SceneObject ship, ObjectAttribute stats)
    {
        var rack = new GunRack(id, ship, stats);
        return id switch
        {
            "ship_1" => rack.JustFire(Glow.Cyan, rack.AddGunSpecial("special"), "normal"),
            "ship_2" => rack.JustFire(Glow.Cyan, rack.AddGunSpecial("special"), "twin", "dive"),
            "ship_3" => rack.JustFire(Glow.Cyan, rack.AddGunSpecial("special"), "wave_left", "wave_right"),
            "ship_4" => rack.JustFire(Glow.Violet, Specials.ShipShadow(rack), "burst"),
            "ship_5" => rack.JustFire(Glow.Cyan, Specials.ElectricLink(rack), "normal", "thunder"),
            "ship_6" => rack.JustFire(Glow.Cyan, Specials.DroneAround(rack), "normal", "homing"),
            "ship_7" => rack.UseListGun(Glow.Green, Specials.RotationShield(rack), "normal", "ball_shield"),
            "ship_8" => rack.JustFire(Glow.Violet, Specials.RotationKnife(rack), "blade_left", "blade_right"),
            "ship_9" => rack.UseListGun(Glow.Cyan, rack.AddGunSpecial("special"), "laser", "cannon"),
            "ship_10" => Phoenix(rack),
            _ => throw new ArgumentException($"\"{id}\" has no weapons yet: add it to Ships/ShipWeapons.cs, and its guns to Guns/CraftGuns.cs."),
        };
    }

    private static ShipWeapons Phoenix(GunRack rack)
    {
        var (fire, feathers) = (rack.AddGun("fire"), (Ship10Attack4)rack.AddGun("feather"));
        var combat = new Ship10CombatV2
        {
            objectAttribute = rack.Stats,
            step1Gun = (GunLaserAim)rack.AddHiddenGun("aim_laser"),
            step2Gun = (GunLaserV2)rack.AddHiddenGun("laser"),
            step3Gun = (GunLaserV2)rack.AddHiddenGun("power_laser"),
            attack1Loop = new SoundData("Battle", "Heavy Laser Loop"),
            attack2Gun = fire,
            attack2GunRandomRadius = 0.2f,
            spriteBallNormal = Art.Sprite("bullet/player_fire"),
            spriteBallAttack = Art.Sprite("special/ball_fire"),
            attack3Load = BattleSounds.Charge,
            attack3Loop = new SoundData("Battle", "Laser Loop"),
            attack4 = feathers,
        };
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            var laser = (GunLaserV2)rack.AddGun("side_laser");
            var (start, wingTip) = (new Vector2(side * 0.85f, -0.1f), new Vector2(side * 0.55f, 0.56f));
            laser.Object.At = start;
            // The attack plays one hum for both lasers.
            laser.Object.Require<BeamSound>().Enabled = false;
            foreach (var beam in laser.listLaserVisual) (beam.Object.At, beam.drawnStart) = (Vector2.Zero, wingTip - start);
            var ball = new SpriteRenderer { Order = BattleOrder.Player + 1 };
            var place = new SceneObject("ball") { ball };
            place.Transform.LocalScale = new Vector2(0.45f);
            rack.Ship.Add(place.Placed(wingTip.X, wingTip.Y));
            combat.listGunLaser.Add(laser);
            combat.listBallSpriteRenderer.Add(ball);
        }
        return new ShipWeapons(combat, [fire, feathers], Specials.BallFireHoming(rack), Glow.Cyan);
    }
}

/// <summary>Adds guns to a ship, with the values from the bullet tables.</summary>
internal sealed record GunRack(string ShipId, SceneObject Ship, ObjectAttribute Stats)
{
    /// <summary>Adds a gun that fires only when another component triggers it.</summary>
    public GunUseBulletData AddGun(string id)
    {
        var gun = CraftGuns.Build(ShipId, id, Stats);
        gun.autoFire = false;
        Ship.Add(gun.Object);
        return gun;
    }

    /// <summary>Adds a gun on an inactive object. Activate the object to fire.</summary>
    public GunUseBulletData AddHiddenGun(string id, SceneObject? carrier = null)
    {
        var gun = CraftGuns.Build(ShipId, id, Stats);
        gun.autoFire = true;
        gun.Object.Active = false;
        (carrier ?? Ship).Add(gun.Object);
        return gun;
    }

    public ShipWeapons JustFire(Glow glow, ShipEvolutionCombat special, params string[] guns)
    {
        List<Gun> all = [.. guns.Select(AddGun)];
        return new ShipWeapons(new ShipCombat_JustFire { listGun = all }, all, special, glow);
    }

    /// <summary>Returns weapons whose guns are deactivated after each attack, so that shields and other lasting effects end, too.</summary>
    public ShipWeapons UseListGun(Glow glow, ShipEvolutionCombat special, params string[] guns)
    {
        List<Gun> all = [.. guns.Select(x => AddHiddenGun(x))];
        return new ShipWeapons(new ShipCombat_UseListGun { listGun = all.ConvertAll(x => x.Object) }, all, special, glow);
    }

    /// <summary>Adds a special that activates an additional gun for a few seconds.</summary>
    public ShipEvolutionCombat AddGunSpecial(string gun)
    {
        var storm = new ShipCombatActiveWithTime { activeDuration = 3f };
        storm.listObject.Add(AddHiddenGun(gun, AddSpecial(storm)).Object);
        return storm;
    }

    /// <summary>Adds the ship's special attack, with parts that are active only during the attack.</summary>
    public SceneObject AddSpecial(ShipEvolutionCombat special, params ReadOnlySpan<SceneObject> parts)
    {
        var carrier = new SceneObject("special") { special }.With([.. parts]);
        carrier.Active = false;
        Ship.Add(carrier);
        return carrier;
    }
}
