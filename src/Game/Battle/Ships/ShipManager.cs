namespace Vantoria.Battle;

/// <summary>One of the ships that the player can fly.</summary>
public readonly record struct ShipInfo(string id, SceneObject ship);

/// <summary>Switches between the player's ships. All ships share the stats and controls on this object.</summary>
public sealed class ShipManager : Component
{
    public required List<ShipInfo> listShip;

    /// <summary>Called with the ship's id after every switch, even if that ship was already active.</summary>
    public Action<string>? onSwitchShip;

    public IReadOnlyList<ShipInfo> ListShip => listShip;

    public SceneObject? GetShip(string shipId) => Find(shipId).ship;

    public SceneObject? GetCurrentShipActive() => Current().ship;

    public string? GetCurrentShipIdActive() => Current().id;

    public void SwitchToShip(string shipId, bool startCombat)
    {
        if (Find(shipId).ship is not { } chosen)
        {
            Log.Error("Cannot find ship with id: " + shipId, this);
            return;
        }
        foreach (var (_, ship) in listShip)
        {
            if (ship == chosen) continue;
            if (ship.Active) StopCombat(ship);
            ship.Active = false;
        }
        chosen.Active = true;
        chosen.Get<SkinManager>()?.ReInstallCurrentSkin();
        if (startCombat) StartCombat(chosen);
        onSwitchShip?.Invoke(shipId);
    }

    public void StartCombatCurrentShip()
    {
        if (GetCurrentShipActive() is { } ship) StartCombat(ship);
    }

    public void StartAllCombat()
    {
        foreach (var (_, ship) in listShip) StartCombat(ship);
    }

    public void StopAllCombat()
    {
        foreach (var (_, ship) in listShip) StopCombat(ship);
    }

    private ShipInfo Find(string shipId) => listShip.Find(x => x.id.Equals(shipId, StringComparison.OrdinalIgnoreCase));

    private ShipInfo Current() => listShip.Find(x => x.ship.Active);

    private static void StartCombat(SceneObject ship)
    {
        // A ship that was activated during the battle may already be firing.
        if (ship.Get<ShipCombat>() is { IsRunning: false } combat) combat.StartCombat(useDelayStart: true);
        ship.Get<EvolutionCombatManager>()?.StartCombat();
    }

    private static void StopCombat(SceneObject ship)
    {
        if (ship.Get<ShipCombat>() is { IsRunning: true } combat) combat.EndCombat(true);
        ship.Get<EvolutionCombatManager>()?.StopCombat();
    }
}

public sealed class ShipMovement : Component
{
    public Vector2 CurrentPosition => Transform.Position;

    public void MoveToPos(Vector2 position) => Transform.Position = position;

    public void MoveWithDeltaPos(Vector2 delta) => MoveToPos(CurrentPosition + delta);
}

/// <summary>Registers a ship in <see cref="listShip"/>. A ship without lives stays there, because it can be revived.</summary>
public sealed class PlayerShipSingleton : Component
{
    public static readonly List<SceneObject> listShip = [];

    static PlayerShipSingleton() => Statics.OnReset(listShip.Clear);

    public static SceneObject? GetShipObject(int index) => index >= 0 && index < listShip.Count ? listShip[index] : null;

    public static Transform? GetShipTransform(int index) => GetShipObject(index)?.Transform;

    public static SceneObject? GetShipObjectRandom() => listShip.Count switch
    {
        0 => null,
        1 => listShip[0],
        _ => listShip[Rng.Range(0, listShip.Count)],
    };

    public static Transform? GetShipTransformRandom() => GetShipObjectRandom()?.Transform;

    protected override void OnWake()
    {
        if (!listShip.Contains(Object)) listShip.Add(Object);
    }

    protected override void OnDestroyed() => listShip.Remove(Object);
}

/// <summary>Plays the idle animation for the ship's evolution level.</summary>
public sealed class ShipAnimation : Component
{
    private const float CrossfadeSeconds = 0.25f;
    private string currentAnimationName = "";

    public required ObjectAttribute objectAttribute;
    public bool syncWithEvolutionLevel = true;
    public Skeleton? skeletonAnimation;
    public int minLevel = 1;
    public int maxLevel = 6;
    public string prefixAnimation = "idle_";

    public void OnEvolutionLevelChanged(float value)
    {
        if (!syncWithEvolutionLevel) return;
        currentAnimationName = prefixAnimation + Math.Clamp((int)value, minLevel, maxLevel);
        skeletonAnimation?.Play(currentAnimationName, mix: CrossfadeSeconds);
    }

    /// <summary>Replaces the skeleton, for example when the skin changes. The current animation continues.</summary>
    public void SetSkeletonAnimation(Skeleton skeleton)
    {
        skeletonAnimation = skeleton;
        if (currentAnimationName.Length > 0) skeleton.Play(currentAnimationName, mix: CrossfadeSeconds);
    }

    /// <summary>Plays the idle animation of evolution level 1, with which a preview starts, without a crossfade.</summary>
    public void ResetShipAnimationInstant()
    {
        if (skeletonAnimation is null) return;
        skeletonAnimation.Clear();
        skeletonAnimation.Play(prefixAnimation + 1);
        skeletonAnimation.ReturnToSetupPose();
    }

    protected override void OnStart() => objectAttribute.ListAttribute.BindValue(AttributeId.EvolutionLevel, OnEvolutionLevelChanged);
}
