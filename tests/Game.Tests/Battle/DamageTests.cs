using Vantoria.Content.Effects;

namespace Game.Tests.Battle;

public class DamageTests
{
    private static ObjectDamageable Target(Host host, params Attribute[] stats)
    {
        var attribute = new ObjectAttribute { listAttributeNormal = new ListAttribute([new Attribute(AttributeId.Hp, 100f), .. stats]) };
        var target = new ObjectDamageable { objectAttribute = attribute };
        host.Add(new SceneObject("target") { attribute, target });
        target.ResetDamage();
        return target;
    }

    [Fact]
    public void A_dead_target_takes_no_further_damage()
    {
        using var host = new Host().StartGame();
        var target = Target(host);
        var seen = new List<DamageResultType>();
        DamageStream.onAfterTakeDamage.Subscribe(data => seen.Add(data.result.resultType));

        var taken = new[] { 30f, 80f, 5f }.Select(damage => target.TakeDamage(new DamageMessage { physicDamage = damage })).ToArray();
        DamageResultType[] expected = [DamageResultType.Damaged, DamageResultType.Dead, DamageResultType.DeadBefore];
        Assert.Equal(expected, taken.Select(result => result.resultType));
        Assert.Equal([30f, 80f, 0f], taken.Select(result => result.HpLost));
        Assert.Equal(0f, target.CurrentHp);
        Assert.Equal(expected, seen);
    }

    [Theory]
    [InlineData(50f, 20f, 0.5f, 15f)]
    [InlineData(50f, 60f, 0f, 0f)]
    [InlineData(50f, 0f, -1f, 100f)]
    public void Defence_stats_reduce_physical_damage(float damage, float defence, float ratio, float taken)
    {
        using var host = new Host();
        var target = Target(host, new Attribute(AttributeId.PhysicDefense, defence), new Attribute(AttributeId.PhysicDefenseRatio, ratio));
        Assert.Equal(taken, target.TakeDamage(new DamageMessage { physicDamage = damage }).physicDamageTaken);
    }

    [Fact]
    public void A_target_takes_no_damage_while_shielded_or_shortly_after_a_hit()
    {
        using var host = new Host();
        var target = Target(host);
        target.invulnerableDurationAfterTakeDamage = 1f;
        DamageResultType Hit() => target.TakeDamage(new DamageMessage { trueDamage = 1f }).resultType;

        Assert.Equal(DamageResultType.Damaged, Hit());
        host.Run(0.5);
        Assert.Equal(DamageResultType.Invulnerable, Hit());
        host.Run(0.6);
        Assert.Equal(DamageResultType.Damaged, Hit());
        host.Run(1.1);
        target.invulnerableCount = 2;
        Assert.Equal(DamageResultType.Invulnerable, Hit());
        target.invulnerableCount = -3;
        Assert.Equal(0, target.invulnerableCount);
        Assert.Equal(DamageResultType.Damaged, Hit());
    }

    [Fact]
    public void Power_level_and_damage_multiplier_increase_the_damage_of_a_bullet()
    {
        using var host = new Host();
        var shooter = new ObjectAttribute { listAttributeNormal = new(new Attribute(AttributeId.PowerLevel, 5f)) };
        host.Add(new SceneObject("ship") { shooter });
        var message = new DamageMessage { trueDamage = 7f };
        Assert.Equal(14f, DamageMessageCreator.FillWithPowerLevel(message, shooter, 10f).physicDamage);
        shooter.ListAttribute.AddAttribute(new Attribute(AttributeId.PhysicDamageMultiplier, 2f));
        Assert.Equal(28f, DamageMessageCreator.FillWithPowerLevel(message, shooter, 10f).physicDamage);
        Assert.Equal((7f, shooter.Object), (message.trueDamage, message.owner));
    }

    [Fact]
    public void Power_upgrades_raise_the_damage_in_battle()
    {
        using var battle = new Skirmish();
        var before = Hit(battle);
        ShipDI.UnlockShip("ship_1");
        while (ShipDI.GetShipDataUnlocked("ship_1")!.powerLevel < 4) ShipDI.UpgradePowerLevel("ship_1");
        Assert.Equal(DamageMessageCreator.PowerFactor(4) / DamageMessageCreator.PowerFactor(1), Hit(battle.Next("ship_1")) / before, 0.001f);

        static float Hit(Skirmish battle) =>
            DamageMessageCreator.FillWithPowerLevel(new(), battle.Ship.Require<ObjectAttribute>(), 100f).physicDamage;
    }

    [Fact]
    public void A_boss_that_is_deactivated_during_a_hit_flash_does_not_stay_bright()
    {
        using var host = new Host().StartGame();
        var (flash, sprite) = (new HitFlash { OnlyBrightens = true }, new SpriteRenderer());
        var body = host.Add(new SceneObject("body") { sprite, flash });
        flash.Flash();
        host.Run(0.02);
        Assert.NotEqual(Material.Default, sprite.Material);

        body.Active = false;
        Assert.Equal(Material.Default, sprite.Material);
    }

    [Fact]
    public void Deactivating_a_target_resets_its_hit_animation()
    {
        using var host = new Host().StartGame();
        var target = Target(host);
        var flash = new HitFlash();
        var body = new SceneObject("body") { flash };
        target.Object.Add(body);
        target.Object.Add(new HitReaction { damageable = target, flash = flash, body = body.Transform });
        target.TakeDamage(new DamageMessage { trueDamage = 1f });
        host.Run(0.05);
        Assert.NotEqual(Vector2.Zero, body.Transform.LocalPosition);

        target.Object.Active = false;
        target.Object.Active = true;
        Assert.Equal(Vector2.Zero, body.Transform.LocalPosition);
    }
}
