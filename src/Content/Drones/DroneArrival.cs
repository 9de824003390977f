using Nimbrel.LocalizationSystem;
using Vantoria.Content.Effects;

namespace Vantoria.Content.Drones;

/// <summary>Animates how a drone arrives and leaves, and shows its name on arrival.</summary>
internal sealed class DroneArrival : Component
{
    private const float NameSeconds = 1.6f, FadeSeconds = 0.25f, HalfNameWidth = 0.8f, BottomMargin = 1.75f;

    /// <summary>Distance from the centre of the drone up to the centre of its name, which leaves a gap above the antennae.</summary>
    private const float NameAbove = 0.84f;

    /// <summary>Smallest horizontal distance between the centres of the ship and the name.</summary>
    private const float NameFromShip = 1.1f;

    private const float ExtraScale = 0.8f, ScaleRate = 7f;

    private static readonly SoundData Arrives = new("Battle", "Drone Arrives"), Leaves = new("Battle", "Drone Leaves");

    private readonly Trail trail = new()
    {
        Width = 0.5f, Seconds = 0.3f, Color = Glow.Cyan.Fading, Order = BattleOrder.PlayerShot - 1, Enabled = false,
    };
    private readonly UiGroup nameGroup = new() { Alpha = 0f, BlocksTouches = false };
    private SceneObject? name;
    private float nameAge;
    private bool wasHere;

    public required string id;
    public required DroneMotion motion;

    private SceneObject Drone => Object.Parent!;

    protected override void OnWake() => Object.Add(trail);

    protected override void OnUpdate()
    {
        var installer = Drone.Require<DroneInstaller>();
        var isHere = installer.combat.IsRunning;
        var isTravelling = installer.installTarget is not null && !isHere;
        trail.Enabled = isTravelling;
        motion.extraScale += ((isTravelling ? ExtraScale : 0f) - motion.extraScale) * (1f - MathF.Exp(-ScaleRate * Time.Delta));
        if (isHere && !wasHere) Greet();
        if (!isHere && wasHere) Leaves.Play();
        wasHere = isHere;
        if (name is not null) UpdateName(name);
    }

    private void Greet()
    {
        Arrives.Play();
        SpecialEffects.TakenCyan.PlayAt(Drone.Transform.Position, 0.8f);
        // Fade out the names of other drones that the new name would overlap.
        foreach (var other in Scenes.FindAll<DroneArrival>())
            if (MathF.Abs(other.Transform.Position.X - Transform.Position.X) < 2f * HalfNameWidth)
                other.nameAge = MathF.Max(other.nameAge, NameSeconds - FadeSeconds);
        nameAge = 0f;
        if (name is not null) return;
        name = new SceneObject("name")
        {
            // Drawn behind everything that can hit the ship.
            new Canvas { Space = CanvasSpace.World, Order = BattleOrder.Warning - 1 }, UiRect.Center(180f, 40f), nameGroup,
            Kit.Text(new UiText(id, TextGroup.Name), 30f, UiRect.Fill()),
        };
        Drone.Add(name);
    }

    /// <summary>Fades the drone's name in and out. It is above the drone and the controls at the screen's lower edge.</summary>
    private void UpdateName(SceneObject shown)
    {
        nameAge += Time.Delta;
        nameGroup.Alpha = Math.Clamp(MathF.Min(nameAge, NameSeconds - nameAge) / FadeSeconds, 0f, 1f);
        shown.Active = nameAge < NameSeconds;
        var (screen, at) = (ScreenInWorld.Instance, Drone.Transform.Position);
        if (PlayerShipSingleton.GetShipObject(0) is { } ship)
        {
            var offset = at.X - ship.Transform.Position.X;
            at.X += MathF.CopySign(MathF.Max(NameFromShip - MathF.Abs(offset), 0f), offset);
        }
        shown.Transform.Rotation = 0f;
        shown.Transform.Position = new Vector2(
            Math.Clamp(at.X, screen.minPosX + HalfNameWidth, screen.maxPosX - HalfNameWidth),
            MathF.Max(at.Y + NameAbove, screen.minPosY + BottomMargin));
    }
}
