using System.Collections;
using Nimbrel.DamageSystem.Sample;
using Vantoria.Content.Effects;

namespace Vantoria.Gallery;

/// <summary>Gallery page that shows how stats determine the damage to a ship and an enemy.</summary>
public static class DamagePage
{
    [Scene("Gallery/damage and stats"), Tile("item/shield_hp", GalleryPart.Battle)]
    public static readonly SceneTemplate Scene = new(() =>
    {
        var (ship, enemy) = (new Fighter("ship/ship_1", 0.8f, new(-1.7f, 3.1f), new ObjectAttribute
        {
            listAttributeNormal = new(new Attribute(AttributeId.Hp, 100f), new Attribute(AttributeId.PhysicDefense, 0f),
                new Attribute(AttributeId.PhysicDefenseRatio, 0f)),
        }), new Fighter("enemy/guard", 1.5f, new(1.7f, 3.1f), new ObjectAttribute
        {
            mode = ObjectAttributeMode.InitFromTemplate,
            attributeTemplate = new AttributeTemplate { ListAttribute = new(new Attribute(AttributeId.Hp, 200f)) },
        }));
        var attack = new EnemyTest { objectAttribute = enemy.Stats, player = ship.Object };
        var answer = new TestMethodDamageSystem { damageable = enemy.Damageable, textHp = enemy.Hp, physicDamage = 40f };
        ship.Object.Add(new PlayerTest { damageable = ship.Damageable, textHp = ship.Hp });
        enemy.Object.With(attack, answer);

        SceneObject[] numbers = [Number(), Number(), Number()];
        var labels = new TestMethodAttributeSystem
        {
            textValue = numbers[0].Require<Label>(), textFillValue = numbers[1].Require<Label>(), textBoth = numbers[2].Require<Label>(),
            objectAttribute = ship.Stats, objectAttributeTemplate = enemy.Stats,
        };
        var mods = Kit.Note("", 24f, UiRect.Center(height: 64f), Align.Center);
        var camera = new Camera();
        var bubble = new SceneObject("bubble")
        {
            new SpriteRenderer { Sprite = Art.Sprite("fx/shield_player"), Order = BattleOrder.Player }, new Pulse(),
        };
        ship.Object.Add(bubble);
        var control = new DamageControl
        {
            ship = ship.Damageable, enemy = enemy.Damageable, attack = attack, labels = labels, bubble = bubble, mods = mods.Require<Label>(),
        };
        return
        [
            new SceneObject("page")
            {
                new GalleryPage
                {
                    About = "Hit, heal and protect. Modifiers of the ship's hit points are applied by type, not in the order of your clicks.",
                    Steps =
                    [
                        new("hits do damage, kill, and can be healed", control.TryHits),
                        new("armour and shield", control.TryDefences),
                        new("modifiers combine", control.TryModifiers),
                    ],
                },
                control, labels,
            },
            new SceneObject("camera") { camera, new CameraController { Camera = camera, defaultShakeSetting = new(0.2f) } },
            new SceneObject("sound") { new SoundManager() },
            Sky.Build(),
            ship.Object, enemy.Object,
            new SceneObject("screen")
            {
                new Canvas(),
                ship.Hp.Object, enemy.Hp.Object,
                Kit.Panel("panel_dark", UiRect.Along(Align.Bottom, 716f, inset: 8f, margin: 8f),
                    new VerticalLayout { Spacing = 14f, Padding = new Padding(24f, 24f), ChildWidth = ChildSize.Expand },
                    Shelf.Grid(3, 92f, Shelf.Card("Most", numbers[0]), Shelf.Card("Left", numbers[1]), Shelf.Card("Both", numbers[2])),
                    mods,
                    Shelf.Grid(3, 78f,
                        ActionButton("Enemy hits", attack.SendDamageToPlayer, Tone.Red), ActionButton("Hit back", answer.SendDamage, Tone.Red),
                        ActionButton("Heal", control.Heal, Tone.Green),
                        ActionButton("Armour 5", control.ToggleArmour, Tone.Violet), ActionButton("Half damage", control.ToggleHalfDamage,
                            Tone.Violet), ActionButton("Shield", control.ToggleShield, Tone.Violet),
                        Mod(ModType.BaseValue, 20f), Mod(ModType.BaseMultiply, 0.5f), Mod(ModType.AddValue, 10f),
                        Mod(ModType.AddMultiply, 1f), Mod(ModType.QueueMultiply, 0.1f), Mod(ModType.QueueValue, 5f),
                        Mod(ModType.FinalMultiply, -0.5f), ActionButton("Remove one", control.RemoveOne, Tone.Grey),
                        ActionButton("Remove all", control.RemoveAll, Tone.Grey))),
            },
        ];

        SceneObject Mod(ModType type, float value) => ActionButton(DamageControl.Describe(type, value), () => control.Add(type, value), Tone.Blue);
    });

    private static SceneObject Number() => Kit.Text("", 38f, UiRect.Fill(0f, 4f, 0f, 6f));

    private static SceneObject ActionButton(string name, Action run, Tone tone) => Kit.Button($"{name}", run, tone, size: 26f);

    /// <summary>A ship or an enemy that can be hit, with its hit points above it.</summary>
    private sealed class Fighter
    {
        public Fighter(string art, float scale, Vector2 position, ObjectAttribute stats)
        {
            Stats = stats;
            Damageable = new ObjectDamageable { objectAttribute = stats };
            var flash = new HitFlash();
            var body = new SceneObject("body") { new SpriteRenderer { Sprite = Art.Sprite(art), Order = BattleOrder.Enemy }, flash };
            var scaledBody = new SceneObject("size") { body };
            scaledBody.Transform.LocalScale = new Vector2(scale);
            var bar = new SceneObject("bar") { new HealthBar { damageable = Damageable, size = new Vector2(2f, 0.14f) } }.Placed(0f, 1.35f);
            Object = new SceneObject(art)
            {
                stats, Damageable, new HitReaction { damageable = Damageable, flash = flash, body = body.Transform }, scaledBody, bar,
            };
            Object.At = position;
            Damageable.Events.OnTakeDamage.Add(result =>
            {
                if (result.resultType != DamageResultType.Dead) return;
                Explosions.Small.SetOff(Object.Transform.Position);
                scaledBody.Active = false;
            });
            Damageable.Events.OnResetDamage.Add(_ => scaledBody.Active = true);
            var labelPosition = position * 100f + new Vector2(0f, 172f);
            Hp = Kit.Text("", 34f, UiRect.Center(300f, 50f, labelPosition.X, labelPosition.Y)).Require<Label>();
        }

        public SceneObject Object { get; }
        public ObjectAttribute Stats { get; }
        public ObjectDamageable Damageable { get; }
        public Label Hp { get; }
    }
}

/// <summary>Implements the page's buttons, and the actions in its <see cref="GalleryPage.Steps"/>.</summary>
internal sealed class DamageControl : Component
{
    private const string ModSource = "tried", Half = "half";

    public required ObjectDamageable ship;
    public required ObjectDamageable enemy;
    public required EnemyTest attack;
    public required TestMethodAttributeSystem labels;
    public required SceneObject bubble;
    public required Label mods;

    private ListAttribute Stats => ship.ObjectAttribute.ListAttribute;
    private Attribute Hp => Stats.GetAttribute(AttributeId.Hp)!;

    public static string Describe(ModType type, float value) => type switch
    {
        ModType.BaseValue => $"+{value} base",
        ModType.BaseMultiply => $"+{value * 100f:0}% base",
        ModType.AddValue => $"+{value} added",
        ModType.AddMultiply => $"+{value * 100f:0}% added",
        ModType.QueueMultiply => $"then +{value * 100f:0}%",
        ModType.QueueValue => $"then +{value}",
        _ => $"{value * 100f:+0;−0}% last",
    };

    protected override void OnStart()
    {
        labels.Bind();
        Heal();
        Show();
    }

    public void Heal()
    {
        ship.ResetDamage();
        enemy.ResetDamage();
    }

    public void ToggleArmour()
    {
        Stats.SetBaseValueRoot(AttributeId.PhysicDefense, 5f - Stats.GetValue(AttributeId.PhysicDefense));
        Show();
    }

    public void ToggleHalfDamage()
    {
        var ratio = Stats.GetAttribute(AttributeId.PhysicDefenseRatio)!;
        if (!ratio.RemoveMod(Half)) ratio.AddMod(Half, ModType.BaseValue, 0.5f);
        Show();
    }

    public void ToggleShield()
    {
        ship.invulnerableCount = 1 - ship.invulnerableCount;
        Show();
    }

    public void Add(ModType type, float value)
    {
        Hp.AddMod(ModSource, type, value);
        Show();
    }

    public void RemoveOne()
    {
        if (Hp.CountMod > 0) Hp.RemoveMod(Hp.CountMod - 1);
        Show();
    }

    public void RemoveAll()
    {
        Hp.RemoveMods(ModSource);
        Show();
    }

    private void Show()
    {
        bubble.Active = ship.IsInvulnerable;
        var effects = Hp.GetMods(ModSource).Select(mod => Describe(mod.Type, mod.Value)).ToList();
        if (Stats.GetValue(AttributeId.PhysicDefense) > 0f) effects.Add("armour");
        if (Stats.GetValue(AttributeId.PhysicDefenseRatio) > 0f) effects.Add("half damage");
        mods.Text = effects.Count == 0 ? "The ship has no modifiers." : string.Join("  ·  ", effects);
    }

    public IEnumerator TryHits()
    {
        RemoveAll();
        Heal();
        for (var left = 85f; left > 0f; left -= 15f)
        {
            attack.SendDamageToPlayer();
            Expect.Equal(left, ship.CurrentHp, "the ship's hit points");
            yield return new WaitSeconds(0.25f);
        }
        attack.SendDamageToPlayer();
        Expect.Equal("100/0", labels.textBoth.Text, "the label of a destroyed ship");
        yield return new WaitSeconds(0.5f);
        Heal();
        Expect.Equal("100/100", labels.textBoth.Text, "the label of a healed ship");
    }

    public IEnumerator TryDefences()
    {
        (Action Turn, float Lost)[] defences = [(ToggleArmour, 10f), (ToggleHalfDamage, 5f), (ToggleShield, 0f)];
        foreach (var (turn, lost) in defences)
        {
            Heal();
            turn();
            attack.SendDamageToPlayer();
            Expect.Equal(lost, ship.MaxHp - ship.CurrentHp, "the hit points lost to a hit of 15");
            yield return new WaitSeconds(0.4f);
        }
        foreach (var (turn, _) in defences) turn();
        Heal();
    }

    public IEnumerator TryModifiers()
    {
        (ModType Type, float Value, float Most)[] steps =
        [
            (ModType.BaseValue, 20f, 120f), (ModType.BaseMultiply, 0.5f, 180f), (ModType.AddValue, 10f, 190f), (ModType.AddMultiply, 1f, 200f),
            (ModType.QueueMultiply, 0.1f, 220f), (ModType.QueueValue, 5f, 225f), (ModType.FinalMultiply, -0.5f, 112.5f),
        ];
        RemoveAll();
        foreach (var (type, value, most) in steps)
        {
            Add(type, value);
            Expect.Equal($"{most}", labels.textValue.Text, $"the hit points with {Describe(type, value)}");
            yield return new WaitSeconds(0.4f);
        }
        RemoveAll();
    }
}
