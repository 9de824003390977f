using System.Collections;

namespace Vantoria.Battle;

/// <summary>Base class for items that the ship collects for the player's inventory.</summary>
public abstract class EventItem : Component, Collectable
{
    private const float Margin = 1f, ArrivalDistance = 0.5f, FlightSpeed = 8f, ShakeSeconds = 0.5f, SlowdownSeconds = 1f;

    private Routine? bouncing;
    private SceneObject? collector;
    private float startTime;

    public required SpriteRenderer itemIcon;
    public required Body rigidbody2D;
    public SoundData? collectSFX;

    /// <summary>Downward speed after the bounce, in units per second.</summary>
    public float speedAfterBounce = 2f;

    /// <summary>Upward impulse when the item bounces.</summary>
    public float bounceUpForce = 20f;

    /// <summary>Duration of the bounce in seconds.</summary>
    public float bounceUpDuration = 2f;

    /// <summary>Seconds until the item despawns, even if it is flying to the ship.</summary>
    public float lifeTime = 20f;

    /// <summary>True once the item has started to fly to the ship that collects it.</summary>
    public bool moveToCollector => collector is not null;

    public SceneObject GetSceneObject() => Object;

    public bool Collect(SceneObject collector)
    {
        this.collector = collector;
        // From now on, only FlyTo moves the item.
        rigidbody2D.Enabled = false;
        return true;
    }

    public void BounceUp()
    {
        bouncing?.Stop();
        bouncing = StartRoutine(Bounce());
    }

    /// <summary>Credits the item to the player. Called when the item has reached the ship.</summary>
    protected abstract void Count();

    protected void ShowIcon(string itemId) => itemIcon.Sprite = GameItemTable.GetIcon(itemId);

    protected override void OnEnabled() => startTime = Time.Now;

    protected override void OnUpdate()
    {
        Transform.Position = ScreenInWorld.Instance.ClampPosXInScreen(Transform.Position, Margin);
        if (collector is not null) FlyTo(collector.Transform.Position);
        if (Time.Now - startTime > lifeTime) Object.Destroy();
    }

    private void FlyTo(Vector2 ship)
    {
        var offset = ship - Transform.Position;
        var distance = offset.Length();
        if (distance > ArrivalDistance)
        {
            Transform.Position += offset * MathF.Min(1f, FlightSpeed * Time.Delta / distance);
            return;
        }
        Object.Destroy();
        Count();
        collectSFX?.PlayIfNotInFrame(Transform.Position);
        CameraController.Instance?.ShakeLight(ShakeSeconds);
    }

    private IEnumerator Bounce()
    {
        rigidbody2D.Kind = BodyKind.Dynamic;
        rigidbody2D.AddForce(new Vector2(Rng.Range(-1f, 1f), 1f).Normalized * bounceUpForce, ForceMode.Impulse);
        yield return new WaitSeconds(bounceUpDuration);
        rigidbody2D.Kind = BodyKind.Kinematic;
        rigidbody2D.DoVelocity(new Vector2(0f, -speedAfterBounce), SlowdownSeconds);
    }
}

/// <summary>Evolution stone, which the player needs to evolve a ship.</summary>
public sealed class EvolutionStoneItem : EventItem
{
    private string id = "";

    public void SetId(string id)
    {
        this.id = id;
        ShowIcon(id);
    }

    protected override void Count() => GameItemDI.PlusItem(id, 1f);
}

/// <summary>Item that counts towards the active special mission.</summary>
public sealed class SpecialMissionItem : EventItem
{
    public void SetMissionId(string id) => ShowIcon(id);

    protected override void Count() => SpecialMissionDI.PlusItem(1);
}
