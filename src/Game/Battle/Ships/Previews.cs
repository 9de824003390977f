using System.Collections;

namespace Vantoria.Battle;

/// <summary>A whole ship that fires nothing and hears no touch, parked far from everything, for the screens that show it alive.</summary>
public sealed class ShipPreviewer : OnlyOne<ShipPreviewer>
{
    private const string TemplatePath = "Ship/Ship Preview";
    private static readonly Vector2 ParkingPlace = new(8000f, 8000f);

    public required SceneObject ship;

    /// <summary>Made at its first use in a scene; none when its template is missing.</summary>
    public static ShipPreviewer? Instance => Living ?? Create();

    protected override bool OutlivesScenes => false;

    private ListAttribute Stats => ship.Need<ObjectAttribute>().ListAttribute;

    /// <summary>Ahead of its first use, so that no screen has to wait for it.</summary>
    public static void PreLoad() => _ = Instance;

    public void SwitchShip(string shipId)
    {
        ship.Need<ShipManager>().SwitchToShip(shipId, startCombat: false);
        SetEvolutionLevel(ShipDI.GetEvolutionLevel(shipId));
    }

    public void SetEvolutionLevel(int evolutionLevel) => Stats.SetBaseValueRootForce(AttributeId.EvolutionLevel, evolutionLevel);

    public void SwitchSkin(string shipId, string skinId) => ship.Need<ShipManager>().GetShip(shipId)?.Get<SkinManager>()?.InstallSkin(skinId);

    /// <summary>Shows the ship as it was once, and then what it has become.</summary>
    public Routine TimerIncreaseEvolution(string shipId, SceneObject shipChild) => StartRoutine(Evolve(shipId, shipChild));

    protected override void OnAccepted()
    {
        Transform.Position = ParkingPlace;
        ship.Need<PlayerShipInput>().Enabled = false;
        ship.Need<ShipManager>().StopAllCombat();
    }

    private IEnumerator Evolve(string shipId, SceneObject shipChild)
    {
        SetEvolutionLevel(1);
        shipChild.Get<ShipAnimation>()?.ResetShipAnimationInstant();
        yield return new WaitSeconds(1f);
        SetEvolutionLevel(ShipDI.GetEvolutionLevel(shipId));
    }

    private static ShipPreviewer? Create()
    {
        if (Resources.Load<Template>(TemplatePath) is Template<ShipPreviewer> template) return template.Create(ParkingPlace);
        Log.Error($"There is no ship preview: the template \"{TemplatePath}\" is missing.");
        return null;
    }
}

/// <summary>Takes characters through all their stances, one after another.</summary>
public sealed class ShipAnimationTween : Component
{
    private const int FramesBefore = 30, Stances = 6;
    private const float Mix = 0.25f;

    /// <summary>Seconds that each stance is held.</summary>
    public float restTime = 0.1f;

    public List<Skeleton> listSkeletonAnimation = [];

    protected override void OnStart() => StartRoutine(Run());

    private IEnumerator Run()
    {
        for (var i = 0; i < FramesBefore; i++) yield return WaitEndOfFrame.Instance;
        for (var i = 1; i <= Stances; i++)
        {
            foreach (var skeleton in listSkeletonAnimation) skeleton.Play($"idle_{i}", mix: Mix);
            yield return new WaitSeconds(restTime + Mix);
        }
    }
}
