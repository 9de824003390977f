using Vantoria.Content.Effects;

namespace Vantoria.Content.Ships;

/// <summary>Builds a ship that the player can fly.</summary>
internal static class ShipVariant
{
    /// <summary>Scale of the sprites in battle. The hangar shows them at their original size.</summary>
    public const float Scale = 0.55f;

    /// <summary>Evolutions that increase the damage, and the fraction that each adds.</summary>
    private static readonly (int Evolution, float Damage)[] Overcharges = [(2, 0.1f), (4, 0.15f), (5, 0.25f)];

    private const int EvolutionOfSpecial = 3;

    /// <summary>Width of the outline around a ship, in pixels of the sprite.</summary>
    private const float RimWidth = 5f;

    /// <summary>Opaque, so that the outlines of two parts look the same where they overlap.</summary>
    private static readonly Color RimColor = Color.Hex("#b9cdec");

    public static SceneObject Build(string id, ObjectAttribute stats, ObjectDamageable damageable)
    {
        var look = ShipLooks.Of(id);
        var ship = new SceneObject(id);
        var frame = new SceneObject("frame");
        frame.Transform.LocalScale = new Vector2(Scale);
        var skins = new SkinManager { targetInstall = ship };
        foreach (var (skin, dye) in (ReadOnlySpan<(string, Material?)>)[("default", null), .. ShipLooks.Dyes])
        {
            var skinObject = look.Build(skin, dye);
            skinObject.Active = false;
            AddRim(skinObject);
            frame.Add(skinObject);
            skins.listSkin.Add(new SkinInfo(skin, skinObject.Require<ShipSkin>()));
        }
        // Some ships have the same colours as a chapter's sky and would blend into it, so every ship gets a light behind it.
        frame.Add(new SceneObject("backlight")
        {
            new SpriteRenderer
            {
                Sprite = Art.Sprite("fx/glow"), Size = new Vector2(3.2f, 3.6f), Color = new Color(0.7f, 0.88f, 1f, 0.4f),
                Material = Material.Additive, Order = BattleOrder.Player - 5,
            },
        });

        var weapons = ShipWeapons.Of(id, ship, stats);
        var evolutions = new EvolutionCombatManager { objectAttribute = stats, listCombat = [new(EvolutionOfSpecial, weapons.Special)] };
        foreach (var (evolution, damage) in Overcharges)
        {
            var overcharge = new IncreasePhysicDamage { objectAttribute = stats, modName = $"evolution_{evolution}", modValue = damage };
            ship.Add(new SceneObject(overcharge.modName) { overcharge });
            evolutions.listCombat.Add(new EvolutionCombatInfo(evolution, overcharge));
        }
        var glow = SpecialGlow(weapons.Glow);
        ship.With(
            weapons.Main, evolutions, skins,
            new ShipAnimation { objectAttribute = stats },
            new BlinkOnDead { shipDamageable = damageable, visuals = frame },
            new ShipFlight { frame = frame.Transform, guns = weapons.Guns },
            new SpecialSound { evolutions = evolutions, sound = new SoundData("Battle", id.Replace("ship_", "Super Power ")) },
            new SceneObject("special glow") { new EvolutionCombatEffect { vfx = glow }, glow.Object },
            frame);
        // The phoenix revives once for free.
        if (id == "ship_10") ship.Add(new BonusLifeOnActive());
        ship.Active = false;
        return ship;
    }

    /// <summary>Gives a ship a thin pale outline, so that its shape stands out from the sky. It is drawn behind all parts of the ship.</summary>
    private static void AddRim(SceneObject skin)
    {
        foreach (var part in skin.GetAllInChildren<SpriteRenderer>(includeInactive: true))
        {
            // Plumes are too small and too many for an outline of their own.
            if (part.Material.Blend == BlendMode.Additive || part.Name.StartsWith("plume", StringComparison.Ordinal)) continue;
            var rim = new SpriteRim(RimWidth, minAlpha: 0.3f) { picture = part, color = RimColor, Order = BattleOrder.Player - 4 };
            skin.Add(new SceneObject("rim") { rim });
        }
    }

    /// <summary>Builds the light that streams off the ship while its special is active.</summary>
    private static ParticleEmitter SpecialGlow(Glow glow)
    {
        var light = new ParticleEmitter
        {
            Sprites = [Art.Sprite("fx/sparkle"), Art.Sprite("fx/soft_circle")],
            Material = Material.Additive,
            Order = BattleOrder.Player - 5,
            PlayOnEnable = false,
            Loop = true,
            Rate = 40f,
            Radius = 0.9f,
            Life = (0.4f, 0.8f),
            Speed = (0.2f, 0.8f),
            Size = (0.12f, 0.36f),
            Gravity = new Vector2(0f, -5f),
            SizeOverLife = new Curve(0.4f, 1f, 0f),
            // White dots around the ship would look like enemy bullets.
            Color = glow.Soft,
        };
        _ = new SceneObject("light") { light };
        return light;
    }
}

/// <summary>Animates a flying ship: its tilt, recoil and engine flames.</summary>
internal sealed class ShipFlight : Component
{
    private const float MaxLean = 15f, LeanPerSpeed = 2.6f, MaxRecoil = 0.09f;

    /// <summary>Size of the engine flames during a super power, as a multiple of their normal size.</summary>
    private static readonly Vector2 SuperFlames = new(1.5f, 1.4f);

    private readonly List<Transform> engines = [];
    private readonly List<(SpriteRenderer Picture, Sprite Usual)> flames = [];
    private readonly Sprite goldenFlame = Art.Sprite("fx/flame_gold");
    private bool isSuper;
    private Vector2 lastPosition;
    private float lean, recoil, thrust;
    private float lastShot = ObjectEngine.Never;

    public required Transform frame;
    public required IReadOnlyList<Gun> guns;

    protected override void OnWake()
    {
        foreach (var look in frame.Object.Children)
        {
            if (look.Find("engines") is not { } found) continue;
            engines.Add(found.Transform);
            foreach (var flame in found.GetAllInChildren<SpriteRenderer>(includeInactive: true)) flames.Add((flame, flame.Sprite!));
        }
    }

    protected override void OnEnabled()
    {
        lastPosition = Transform.Position;
        lean = recoil = thrust = 0f;
    }

    protected override void OnUpdate()
    {
        if (Time.Delta <= 0f) return;
        var speed = (Transform.Position - lastPosition) / Time.Delta;
        lastPosition = Transform.Position;
        var smoothing = 1f - MathF.Exp(-10f * Time.Delta);
        lean += (Math.Clamp(-speed.X * LeanPerSpeed, -MaxLean, MaxLean) - lean) * smoothing;
        thrust += (Math.Clamp(speed.Y * 0.08f, -0.45f, 0.9f) - thrust) * smoothing;
        recoil *= 1f - smoothing;
        ApplyRecoil();
        frame.LocalRotation = lean;
        // A tilted ship looks narrower.
        frame.LocalScale = new Vector2(1f - MathF.Abs(lean) * 0.011f, 1f) * ShipVariant.Scale;
        frame.LocalPosition = new Vector2(0f, -recoil);
        UpdateFlames();
    }

    private void UpdateFlames()
    {
        if (isSuper != SuperPowerLook.IsRunning)
        {
            isSuper = !isSuper;
            // Additive gold would look pink on a blue sky.
            foreach (var (picture, usual) in flames)
                (picture.Sprite, picture.Material) = isSuper ? (goldenFlame, Material.Default) : (usual, Material.Additive);
        }
        foreach (var engine in engines) engine.LocalScale = new Vector2(1f, 1f + thrust) * (isSuper ? SuperFlames : Vector2.One);
    }

    private void ApplyRecoil()
    {
        foreach (var gun in guns)
        {
            if (gun.lastTimeStartFire <= lastShot || gun.fireRate <= 0f) continue;
            lastShot = gun.lastTimeStartFire;
            // The lower the fire rate, the stronger the recoil.
            recoil = MathF.Max(recoil, MathF.Min(MaxRecoil, 0.22f / gun.fireRate));
        }
    }
}

/// <summary>Plays sounds when a ship's special starts and ends, and a quiet loop in between.</summary>
internal sealed class SpecialSound : Component
{
    private bool wasRunning;
    private SoundController? playingLoop;

    public required EvolutionCombatManager evolutions;
    public required SoundData sound;

    protected override void OnEnabled() => wasRunning = false;

    protected override void OnDisabled() => playingLoop?.Stop();

    protected override void OnUpdate()
    {
        var isRunning = evolutions.AnyNeedShowRunningEffect();
        if (isRunning == wasRunning) return;
        wasRunning = isRunning;
        playingLoop?.Stop();
        playingLoop = isRunning ? BattleSounds.SuperPowerLoop.PlayLoop() : null;
        (isRunning ? sound : BattleSounds.SuperPowerEnd).PlayIfNotInFrame(Transform.Position);
    }
}
