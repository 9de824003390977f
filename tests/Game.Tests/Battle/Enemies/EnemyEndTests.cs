namespace Game.Tests.Battle.Enemies;

public sealed class EnemyEndTests : IDisposable
{
    private readonly Arena arena = new();

    public void Dispose() => arena.Dispose();

    [Fact]
    public void An_enemy_death_is_reported_only_once()
    {
        var enemy = arena.Add("scout", hp: 30f);
        var reports = new List<(string Who, bool IsDead, string Id)>();
        void Report(string who, EnemyDeadInfo info) => reports.Add((who, info.enemy.Require<EnemyDead>().IsDead, info.enemy.Require<EnemyInfo>().Id));
        enemy.Object.Require<EnemyDead>().onDead.AddListener(info => Report("template", info));
        GlobalStream.Battle.onEnemyDead.Subscribe(info => Report("battle", info));
        arena.Hit(enemy, 20f);
        Assert.Empty(reports);
        arena.Hit(enemy, 20f);
        enemy.Object.Require<EnemyDead>().Dead(null);
        Assert.Equal([("template", true, "scout"), ("battle", true, "scout")], reports);
        Assert.Same(arena.Ship, arena.ReportedDeaths[0].killer);
        arena.Host.Frame();
        Assert.False(enemy.IsAlive());
    }

    [Fact]
    public void An_enemy_death_is_reported_to_the_battle_even_if_listeners_throw()
    {
        var stats = new ObjectAttribute { id = "scout", listAttributeNormal = new(new Attribute(AttributeId.Hp, 10f)) };
        var damageable = new ObjectDamageable { objectAttribute = stats };
        var dead = new EnemyDeadNormal { damageable = damageable, death = Vantoria.Content.Effects.Explosions.Small };
        // These failing listeners are called before the ones that handle the death.
        damageable.Events.OnTakeDamage.Add(_ => throw new InvalidOperationException("oh dear"));
        dead.onDead.Add(_ => throw new InvalidOperationException("oh no"));
        arena.Host.Add(new SceneObject("scout", LayerLibrary.Enemy) { stats, damageable, dead });
        damageable.ResetDamage();
        damageable.TakeDamage(new DamageMessage { physicDamage = 10f });
        Assert.Single(arena.ReportedDeaths);
        Assert.Equal(["oh dear", "oh no"], arena.Host.Errors.Select(x => x.Contains("oh dear") ? "oh dear" : "oh no"));
        arena.Host.ClearLogs();
    }

    [Fact]
    public void An_enemy_with_several_parts_dies_when_its_last_part_is_destroyed()
    {
        var stats = new ObjectAttribute { id = "boss", listAttributeNormal = new(new Attribute(AttributeId.Hp, 100f)) };
        var parts = Enumerable.Range(0, 2).Select(_ =>
        {
            var own = new ObjectAttribute { listAttributeNormal = new(new Attribute(AttributeId.Hp, 1000f)) };
            var damageable = new ObjectDamageable { objectAttribute = own };
            return (Part: new SceneObject("part") { own, damageable, new SceneObject("bar") }, damageable);
        }).ToList();
        var bars = parts.ConvertAll(x => x.Part.Children[0].Transform);
        var dead = new EnemyDeadMultiPart
        {
            mainAttribute = stats, death = Vantoria.Content.Effects.Explosions.Small,
            listPartInfo = [.. parts.Select((x, i) => new EnemyDeadMultiPart.PartInfo { damageable = x.damageable, hpFillTransform = bars[i] })],
        };
        arena.Host.Add(new SceneObject("boss", LayerLibrary.Enemy) { stats, dead }.With([.. parts.Select(x => x.Part)]));
        stats.ListAttribute.ResetFillValue(AttributeId.Hp);
        foreach (var (_, damageable) in parts) damageable.ResetDamage();

        void Hit(int part, float damage) => parts[part].damageable.TakeDamage(new DamageMessage { physicDamage = damage });
        Hit(0, 20f);
        Assert.Equal(0.6f, bars[0].LocalScale.X, 0.01f);
        Hit(0, 30f);
        arena.Host.Frame();
        Assert.Equal((false, true, false), (parts[0].Part.IsAlive(), parts[1].Part.IsAlive(), dead.IsDead));
        Hit(1, 60f);
        Assert.True(dead.IsDead);
        Assert.Single(arena.ReportedDeaths);
    }

    [Theory]
    [InlineData("super_power", false, 0f, 0, 0, "power")]
    [InlineData("", false, 100f, 1, 0, "")]
    [InlineData("", true, 0f, 0, 1, "level")]
    [InlineData("", true, 0f, 0, 2, "power")]
    [InlineData("", true, 100f, 1, 0, "level")]
    [InlineData("", true, 100f, 2, 0, "power")]
    [InlineData("", true, -1f, 2, 0, "")]
    public void The_first_kill_drops_an_equipped_super_power_instead_of_the_configured_pickup(
        string equipped, bool isDrop, float percent, int type, int bonus, string expected)
    {
        Template Pickup(string name) => new Template<Body>(() => new SceneObject(name) { new Body() });
        arena.Host.Add(new SceneObject("drops") { new DropItemManager { superPowerTemplate = Pickup("power"),
            bulletLevelUpTemplate = Pickup("level") } });
        GlobalVariable.Battle.SetListItemEquipped(equipped.Length > 0 ? [GameItemIdCommon.superPower] : []);
        var enemy = arena.Add("scout",
            drop: new EnemyDropDataClassic { isDrop = isDrop, percentDrop = percent, dropType = type, dropBonusEnemy = bonus });
        arena.Hit(enemy);
        arena.Host.Frame();
        Assert.Equal(expected, string.Join(" ", Scenes.FindAll<Body>().Select(x => x.Name).Where(x => x is "power" or "level")));
        GlobalVariable.Battle.Clear();
    }

    [Fact]
    public void Touching_an_enemy_destroys_the_ship_unless_its_shield_is_active()
    {
        var stats = new ObjectAttribute { listAttributeNormal = new(new Attribute(AttributeId.Hp, 1f)) };
        var ship = new ObjectDamageable { objectAttribute = stats };
        arena.Host.Add(new SceneObject("pilot", LayerLibrary.Player)
        {
            stats, ship, new SceneObject("shield", LayerLibrary.Shield) { new CircleCollider { Radius = 1f } },
        });
        ship.ResetDamage();
        var enemy = arena.Add("gnat");
        enemy.Transform.Position = new Vector2(0.5f, 0f);
        arena.Host.Run(0.1);
        Assert.Equal(1f, ship.CurrentHp);
        ship.Object.Add(new CircleCollider { Radius = 0.3f });
        enemy.Transform.Position = Vector2.Zero;
        arena.Host.Run(0.1);
        Assert.Equal(0f, ship.CurrentHp);
    }
}
