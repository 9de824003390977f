using Vantoria.Content.Pickups;

namespace Game.Tests.Battle;

/// <summary>Compares the player's ship with a simple model after random battle events.</summary>
public sealed class ArsenalTests
{
    private const int Events = 120, MaxLevelsOfUpgraded = 13, MaxLevelsOfOthers = 10;

    /// <summary>Events to pick at random. Some are listed several times to make them more likely.</summary>
    private static readonly Event[] WeightedEvents =
    [
        .. Enum.GetValues<Event>(), .. Enumerable.Repeat(Event.LevelUp, 8), .. Enumerable.Repeat(Event.Switch, 2), Event.SuperPower, Event.SuperPower,
        .. Enumerable.Repeat(Event.LoseLife, 2), .. Enumerable.Repeat(Event.Revive, 6), .. Enumerable.Repeat(Event.Wait, 2),
    ];

    [Theory, InlineData(1), InlineData(2), InlineData(3), InlineData(4), InlineData(5), InlineData(6)]
    public void The_gun_level_matches_the_collected_pickups_after_any_sequence_of_battle_events(int seed)
    {
        var battle = new Skirmish(seed: seed);
        using var host = battle.Host;
        foreach (var ship in ShipTable.Rows.Where(ship => IsUpgraded(ship.Id)))
        {
            ShipDI.UnlockShip(ship.Id);
            while (ShipDI.GetShipDataUnlocked(ship.Id)!.maxBulletLevel < MaxLevelsOfUpgraded) ShipDI.UpgradeMaxBulletLevel(ship.Id);
        }
        var (random, model) = (new Random(seed), new Model());
        var pastEvents = new List<string>();
        for (var i = 0; i < Events; i++)
        {
            var battleEvent = WeightedEvents[random.Next(WeightedEvents.Length)];
            var shipId = "ship_" + random.Next(1, 11);
            pastEvents.Add(battleEvent is Event.Switch or Event.NextBattle ? $"{battleEvent} {shipId}" : $"{battleEvent}");
            if (battleEvent == Event.NextBattle)
            {
                battle = battle.Next(shipId);
                model = new Model { Ship = shipId };
            }
            else ApplyEvent(battle, battleEvent, shipId, model);
            host.Run(random.NextDouble());
            var history = string.Join(", ", pastEvents.TakeLast(8));
            Assert.True(battle.Ship.Active == model.Alive, $"The ship should be {(model.Alive ? "there" : "gone")} after: {history}");
            if (model.Alive) Check(battle, model, history);
            Assert.True(!host.Errors.Any(), $"{string.Join("\n", host.Errors)} after: {history}");
        }
    }

    private enum Event { LevelUp, SuperPower, Switch, Shield, SlowTime, Drone, LoseLife, GainLife, Revive, Pause, TouchAndLift, Wait, NextBattle }

    private static bool IsUpgraded(string shipId) => shipId[^1] is '2' or '4' or '6' or '8';

    /// <summary>Expected state of the battle, tracked without any game code.</summary>
    private sealed class Model
    {
        private float powerLeft;
        private float updatedAt = Time.Now;

        public string Ship = GlobalVariable.StarterShip;
        public int Level = 1;
        public int Lives = 1;

        public bool Alive => Lives > 0;
        public int MaxLevels => IsUpgraded(Ship) ? MaxLevelsOfUpgraded : MaxLevelsOfOthers;

        /// <summary>Seconds of super power left. Counted down only while the ship is alive.</summary>
        public float PowerLeft
        {
            get
            {
                if (Alive) powerLeft = MathF.Max(0f, powerLeft - (Time.Now - updatedAt));
                updatedAt = Time.Now;
                return powerLeft;
            }
            set => (powerLeft, updatedAt) = (value, Time.Now);
        }
    }

    private static void ApplyEvent(Skirmish battle, Event battleEvent, string shipId, Model model)
    {
        _ = model.PowerLeft;
        switch (battleEvent)
        {
            case Event.LevelUp when model.Alive:
                CatchPickup(battle, Pickups.BulletLevelUp);
                model.Level = Math.Min(model.Level + 1, model.MaxLevels);
                break;
            case Event.SuperPower when model.Alive:
                var left = model.PowerLeft;
                CatchPickup(battle, Pickups.SuperPower);
                if (left <= 0f) model.PowerLeft = 10f;
                break;
            case Event.Switch when model.Alive:
                CatchPickup(battle, Pickups.Ships.First(x => x.id == shipId).template);
                model.Ship = shipId;
                model.Level = Math.Min(model.Level, model.MaxLevels);
                break;
            case Event.Shield when model.Alive: CatchPickup(battle, Pickups.Shield); break;
            case Event.SlowTime when model.Alive: CatchPickup(battle, Pickups.SlowTime); break;
            case Event.Drone when model.Alive: CatchPickup(battle, Pickups.Drones[shipId.Length].template); break;
            case Event.GainLife when model.Alive:
                CatchPickup(battle, Pickups.Life);
                model.Lives++;
                break;
            case Event.LoseLife when model.Alive:
                var hit = battle.Ship.Require<ObjectDamageable>().TakeDamage(new DamageMessage { physicDamage = 1000f });
                if (hit.resultType == DamageResultType.Dead) model.Lives--;
                break;
            case Event.Revive when !model.Alive:
                battle.Ship.Require<ShipReviver>().Revive();
                battle.Ship.Require<ShipManager>().StartCombatCurrentShip();
                model.Lives = 1;
                break;
            case Event.Pause:
                TimeScaleController.Instance.PauseTime();
                battle.Host.Run(0.5);
                TimeScaleController.Instance.CancelPauseTime();
                break;
            case Event.Wait: battle.Host.Run(5); break;
            case Event.TouchAndLift:
                Input.FeedTouch(0, TouchPhase.Began, new Vector2(360f, 700f));
                battle.Host.Run(0.1);
                Input.FeedTouch(0, TouchPhase.Ended, new Vector2(360f, 700f));
                break;
        }
    }

    private static void CatchPickup(Skirmish battle, Template pickup)
    {
        var item = pickup.CreateObject(battle.Ship.Transform.Position);
        Assert.True(battle.Host.RunUntil(() => !item.IsAlive(), 5), $"Nobody caught {item.Name}.");
    }

    private static void Check(Skirmish battle, Model model, string history)
    {
        var ships = battle.Ship.Require<ShipManager>();
        Assert.True(model.Ship == ships.GetCurrentShipIdActive(), $"{model.Ship} should fly, not {ships.GetCurrentShipIdActive()}, after: {history}");
        Assert.True(ships.ListShip.Count(x => x.ship.Active) == 1, "Only one ship may fly after: " + history);
        var variant = ships.GetCurrentShipActive()!;
        var now = Time.Now;
        var guns = variant.GetAllInChildren<Gun>(includeInactive: true);
        Assert.True(battle.Host.RunUntil(() => guns.Exists(gun => gun.lastTimeStartFire > now), 6), $"{model.Ship} should fire after: {history}");

        var left = model.PowerLeft;
        // Just before super power ends, the expected level depends on the exact frame.
        if (left is > 0f and < 0.1f) return;
        var level = left > 0f ? ShipBulletTable.maxBulletLevel : model.Level;
        foreach (var filler in variant.GetAllInChildren<AutoFillShipGunData>())
        {
            var expected = ShipBulletTable.GetListBulletData(filler.shipId, filler.combatId, level);
            static (float, float) Key(BulletData row) => (row.physicDamage, row.angleZ);
            var isRight = expected.Select(Key).SequenceEqual(filler.gun.listBulletData.Select(Key));
            Assert.True(isRight, $"{filler.combatId} of {filler.shipId} should fire at level {level} after: {history}");
        }
    }
}
