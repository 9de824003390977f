using Nimbrel.LocalizationSystem;
using Vantoria.Content.Effects;

namespace Vantoria.Content.Drones;

/// <summary>
/// Makes a small event of a drone's visit. It comes and goes as a streak of light, nearer to the player than everything else; at its place it
/// greets with a flash and its name.
/// </summary>
internal sealed class DroneVisit : Component
{
    private const float NameSeconds = 1.6f, FadeSeconds = 0.25f, NameBelow = 0.62f, HalfOfName = 0.8f, FromEdge = 1.75f;
    private const float Nearer = 0.8f, Approach = 7f;

    private static readonly SoundData Arrives = new("Battle", "Drone Arrives"), Leaves = new("Battle", "Drone Leaves");

    private readonly Trail trail = new() { Width = 0.5f, Seconds = 0.3f, Color = Glow.Cyan.Fading, Order = BattleOrder.PlayerShot - 1, Enabled = false };
    private readonly UiGroup nameShown = new() { Alpha = 0f, BlocksTouches = false };
    private SceneObject? name;
    private float nameAge;
    private bool wasHere;

    public required string id;
    public required DroneTemper temper;

    private SceneObject Drone => Object.Parent!;

    protected override void OnWake() => Object.Add(trail);

    protected override void OnUpdate()
    {
        var installer = Drone.Require<DroneInstaller>();
        var isHere = installer.combat.IsRunning;
        var isUnderWay = installer.installTarget is not null && !isHere;
        trail.Enabled = isUnderWay;
        temper.nearness += ((isUnderWay ? Nearer : 0f) - temper.nearness) * (1f - MathF.Exp(-Approach * Time.Delta));
        if (isHere && !wasHere) Greet();
        if (!isHere && wasHere) Leaves.Play();
        wasHere = isHere;
        if (name is not null) ShowName(name);
    }

    private void Greet()
    {
        Arrives.Play();
        SpecialEffects.TakenCyan.PlayAt(Drone.Transform.Position, 0.8f);
        // At the screen's edge both drones fly on one side, and their names would stand in one another.
        foreach (var other in Scenes.FindAll<DroneVisit>())
            if (MathF.Abs(other.Transform.Position.X - Transform.Position.X) < 2f * HalfOfName)
                other.nameAge = MathF.Max(other.nameAge, NameSeconds - FadeSeconds);
        nameAge = 0f;
        if (name is not null) return;
        name = new SceneObject("name")
        {
            // Below whatever may hit the ship.
            new Canvas { Space = CanvasSpace.World, Order = BattleOrder.Warning - 1 }, UiRect.Center(180f, 40f), nameShown,
            Kit.Text(new UiText(id, TextGroup.Name), 30f, UiRect.Fill()),
        };
        Drone.Add(name);
    }

    /// <summary>Upright below the drone, however it turns, and above what the screen shows at its lower edge.</summary>
    private void ShowName(SceneObject shown)
    {
        nameAge += Time.Delta;
        nameShown.Alpha = Math.Clamp(MathF.Min(nameAge, NameSeconds - nameAge) / FadeSeconds, 0f, 1f);
        shown.Active = nameAge < NameSeconds;
        var (screen, at) = (ScreenInWorld.Instance, Drone.Transform.Position);
        shown.Transform.Rotation = 0f;
        shown.Transform.Position = new Vector2(
            Math.Clamp(at.X, screen.minPosX + HalfOfName, screen.maxPosX - HalfOfName), MathF.Max(at.Y - NameBelow, screen.minPosY + FromEdge));
    }
}
