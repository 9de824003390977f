using System.Collections;

namespace Vantoria.Battle;

/// <summary>
/// Belongs into the player's stock. It springs out of a wreck, drifts down, and once the ship has touched it flies there: it counts when it arrives.
/// </summary>
public abstract class EventItem : Component, Collectable
{
    private const float Margin = 1f, HalfHeight = 0.4f, Arrived = 0.5f, FlightSpeed = 8f, ShakeSeconds = 0.5f, SlowsWithin = 1f;

    private Routine? bouncing;
    private SceneObject? collector;
    private float startTime;
    private bool isCounted;

    public required SpriteRenderer itemIcon;
    public required Body rigidbody2D;
    public SoundData? collectSFX;

    /// <summary>Units a second, downward.</summary>
    public float speedAfterBounce = 2f;

    /// <summary>The knock with which it springs up.</summary>
    public float bounceUpForce = 20f;

    /// <summary>Seconds.</summary>
    public float bounceUpDuration = 2f;

    /// <summary>Seconds until it is gone, also when it is on its way to the ship.</summary>
    public float lifeTime = 20f;

    /// <summary>The ship has touched it.</summary>
    public bool moveToCollector => collector is not null;

    public SceneObject GetSceneObject() => Object;

    public bool Collect(SceneObject collector)
    {
        this.collector = collector;
        // From now on nothing but the ship moves it.
        rigidbody2D.Enabled = false;
        return true;
    }

    public void BounceUp()
    {
        bouncing?.Stop();
        bouncing = StartRoutine(Bounce());
    }

    /// <summary>
    /// Gives a winner whatever has not sunk out of sight. It is his at once, wherever he leaves to, and still flies to him.
    /// </summary>
    public static void GiveAllTo(SceneObject winner)
    {
        foreach (var item in Scenes.FindAll<EventItem>())
            if (item.moveToCollector || item.Transform.Position.Y > ScreenInWorld.Instance.minPosY - HalfHeight) item.GiveTo(winner);
    }

    private void GiveTo(SceneObject winner)
    {
        // Time enough for the way.
        startTime = Time.Now;
        Collect(winner);
        CountOnce();
    }

    /// <summary>The player gets it.</summary>
    protected abstract void Count();

    protected void ShowIcon(string itemId) => itemIcon.Sprite = GameItemTable.GetIcon(itemId);

    protected override void OnEnabled() => startTime = Time.Now;

    protected override void OnUpdate()
    {
        if (Time.Now - startTime > lifeTime)
        {
            Object.Destroy();
            return;
        }
        Transform.Position = ScreenInWorld.Instance.ClampPosXInScreen(Transform.Position, Margin);
        if (collector is not null) FlyTo(collector.Transform.Position);
    }

    private void FlyTo(Vector2 ship)
    {
        var way = ship - Transform.Position;
        var distance = way.Length();
        if (distance > Arrived)
        {
            Transform.Position += way * MathF.Min(1f, FlightSpeed * Time.Delta / distance);
            return;
        }
        Object.Destroy();
        CountOnce();
        collectSFX?.PlayIfNotInFrame(Transform.Position);
        CameraController.Instance?.ShakeLight(ShakeSeconds);
    }

    private void CountOnce()
    {
        if (isCounted) return;
        isCounted = true;
        Count();
    }

    private IEnumerator Bounce()
    {
        rigidbody2D.Kind = BodyKind.Dynamic;
        rigidbody2D.AddForce(new Vector2(Rng.Range(-1f, 1f), 1f).Normalized * bounceUpForce, ForceMode.Impulse);
        yield return new WaitSeconds(bounceUpDuration);
        rigidbody2D.Kind = BodyKind.Kinematic;
        rigidbody2D.DoVelocity(new Vector2(0f, -speedAfterBounce), SlowsWithin);
    }
}

/// <summary>Evolves a ship.</summary>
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

/// <summary>Counts for the special mission that runs.</summary>
public sealed class SpecialMissionItem : EventItem
{
    public void SetMissionId(string id) => ShowIcon(id);

    protected override void Count() => SpecialMissionDI.PlusItem(1);
}
