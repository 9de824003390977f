using Vantoria.Content.Bullets;
using Vantoria.Content.Effects;
using Vantoria.Content.Guns;

namespace Game.Tests.Battle;

public sealed class BoosterTests : IDisposable
{
    private static readonly Vector2 Finger = new(360f, 700f);
    private readonly Skirmish battle = new();

    private Host Host => battle.Host;

    public void Dispose() => battle.Dispose();

    [Fact]
    public void A_ship_stays_invulnerable_until_its_last_shield_ends()
    {
        var (ship, invulnerable, shield) = (battle.Ship.Require<ObjectDamageable>(), Booster<ShieldInvulnerable>(), Booster<ShieldWithHP>());
        Assert.True(invulnerable.StartBoost(3f) && shield.StartBoost());
        Host.Run(1);
        shield.shieldDamageable.TakeDamage(new DamageMessage { physicDamage = 5f });
        Assert.Equal((false, true), (shield.IsRunning, ship.IsInvulnerable));
        Host.Run(2.1);
        Assert.False(ship.IsInvulnerable);
        Assert.True(shield.StartBoost(), "A broken shield can be raised again.");
        Assert.True(ship.IsInvulnerable);
    }

    [Fact]
    public void A_shield_blocks_a_hit_on_the_ship_and_ignores_a_near_miss()
    {
        var (shield, shipPosition) = (Booster<ShieldWithHP>(), battle.Ship.Transform.Position);
        var shooter = battle.AddEnemy(new Vector2(3f, 5f)).objectAttribute;
        Assert.True(shield.StartBoost());
        Shoot(0.6f);
        Assert.True(shield.IsRunning);
        var lives = battle.Stats.GetValue(AttributeId.Life);
        Shoot(0f);
        Assert.Equal((false, lives), (shield.IsRunning, battle.Stats.GetValue(AttributeId.Life)));
        Shoot(0f);
        Assert.Equal(lives - 1f, battle.Stats.GetValue(AttributeId.Life));

        void Shoot(float offsetX)
        {
            var pool = PoolManager.Instance.GetOrCreatePool(EnemyBullets.Orb);
            pool.Launch(pool.Load(shipPosition + new Vector2(offsetX, 2f), shooter, 1f, 8f), -Vector2.UnitY, 1f);
            Host.Run(0.6);
        }
    }

    [Fact]
    public void A_shield_protects_the_ship_from_an_enemy_that_flies_into_it()
    {
        var (shield, lives, position) = (Booster<ShieldWithHP>(), battle.Stats.GetValue(AttributeId.Life), battle.Ship.Transform.Position);
        shield.StartBoost();
        var enemy = battle.AddEnemy(position + new Vector2(0f, 2f));
        enemy.Object.Add(new DamageOnTouch { objAttribute = enemy.objectAttribute });
        enemy.Transform.DoMoveY(position.Y - 2f, 1f);
        Host.Run(1.1);
        Assert.Equal((false, lives), (shield.IsRunning, battle.Stats.GetValue(AttributeId.Life)));
    }

    [Fact]
    public void A_beam_breaks_the_shield_with_its_first_hit_and_then_destroys_the_ship()
    {
        var (shield, ship) = (Booster<ShieldWithHP>(), battle.Ship.Require<ObjectDamageable>());
        var gun = GunKinds.Enemy.PiercingLaser(battle.AddEnemy(new Vector2(3f, 5f)).objectAttribute, Glow.Red);
        gun.listBulletData = [new BulletData { physicDamage = 1f, size = 0.5f }];
        gun.autoFire = true;
        gun.Object.At = battle.Ship.Transform.Position + new Vector2(0f, 6f);
        shield.StartBoost();
        Host.Add(gun.Object);
        Host.Run(0.2);
        Assert.Equal((false, 1f), (shield.IsRunning, ship.CurrentHp));
        Host.Run(0.4);
        Assert.Equal(0f, ship.CurrentHp);
    }

    [Fact]
    public void The_shield_sound_plays_only_while_the_shield_is_active()
    {
        static bool IsShieldSoundPlaying() => Sounds.Playing.Any(x => x.Loop && x.Clip.Path.EndsWith("Shield Loop"));
        Host.Run(5);
        Assert.False(IsShieldSoundPlaying());
        Assert.True(Booster<ShieldInvulnerable>().StartBoost(3f));
        Host.Run(2.8);
        Assert.True(IsShieldSoundPlaying());
        Host.Run(0.4);
        Assert.False(IsShieldSoundPlaying());
        Assert.True(Booster<ShieldWithHP>().StartBoost());
        Assert.True(IsShieldSoundPlaying());
        battle.Ship.Active = false;
        Host.Frame();
        Assert.False(IsShieldSoundPlaying());
    }

    [Fact]
    public void A_revived_ship_does_not_play_the_end_sound_of_a_slowdown_from_before_its_death()
    {
        Booster<SlowTimeWhenTouchUp>().StartBoost();
        Host.Tap(Finger);
        Assert.Equal(0.2f, Time.Scale);
        battle.Ship.Active = false;
        Host.Run(5);
        Assert.Equal(1f, Time.Scale);
        battle.Ship.Active = true;
        Host.Frame();
        Assert.DoesNotContain(Sounds.Playing, x => x.Clip.Path.EndsWith("Slow Time End"));
    }

    [Fact]
    public void Booster_timers_are_paused_while_the_ship_is_inactive()
    {
        var (power, shield) = (Booster<SuperPower>(), Booster<ShieldInvulnerable>());
        power.StartBoost(3f);
        Host.Run(2.5);
        battle.Ship.Active = false;
        shield.StartBoost(0.5f);
        Host.Run(5);
        battle.Ship.Active = true;
        Host.Run(0.4);
        Assert.True(power.IsRunning && shield.IsRunning);
        Host.Run(0.2);
        Assert.False(power.IsRunning || shield.IsRunning);
        Assert.Empty(Host.Errors);
    }

    [Fact]
    public void The_slow_time_booster_works_only_while_the_screen_is_not_touched()
    {
        var slow = Booster<SlowTimeWhenTouchUp>();
        slow.StartBoost();
        // Before the first touch, the booster must neither slow the game down nor use up its time.
        Host.Run(12);
        Assert.Equal(1f, Time.Scale);
        Touch(TouchPhase.Began);
        Touch(TouchPhase.Ended);
        Assert.Equal(0.2f, Time.Scale);
        Touch(TouchPhase.Began);
        Assert.Equal(1f, Time.Scale);
        Touch(TouchPhase.Ended);
        // Each slowdown lasts for three seconds of real time, which is 180 frames.
        for (var i = 0; i < 175; i++) Host.Frame(1 / 60.0);
        Assert.Equal(0.2f, Time.Scale);
        for (var i = 0; i < 10; i++) Host.Frame(1 / 60.0);
        Assert.Equal(1f, Time.Scale);
        Assert.InRange(slow.RemainingTime, 56.8f, 57.1f);

        TimeScaleController.Instance.PauseTime();
        Touch(TouchPhase.Began);
        Touch(TouchPhase.Ended);
        TimeScaleController.Instance.CancelPauseTime();
        Assert.Equal(1f, Time.Scale);

        Touch(TouchPhase.Began);
        Touch(TouchPhase.Ended);
        Assert.Equal(0.2f, Time.Scale);
        // Even a frame of 6 seconds shortens the booster by only a third of a second.
        var left = slow.RemainingTime;
        Host.Frame(6);
        Assert.Equal((0.2f, true), (Time.Scale, left - slow.RemainingTime < 0.4f));
        GlobalStream.Battle.onWin.Emit();
        Assert.Equal((1f, false), (Time.Scale, slow.IsRunning));
    }

    private T Booster<T>() where T : Booster => battle.Ship.GetComponentManaged<T>()!;

    private void Touch(TouchPhase phase)
    {
        Input.FeedTouch(0, phase, Finger);
        Host.Frame();
    }
}
