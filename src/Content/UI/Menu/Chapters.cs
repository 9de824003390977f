using Nimbrel.LocalizationSystem;

namespace Vantoria.Content.UI;

/// <summary>The ten skies of the campaign, twelve levels each.</summary>
internal static class Chapters
{
    public const int Levels = 12;

    /// <summary>Their clouds are muted or lean to blue, since bright red and amber mean danger.</summary>
    private static readonly ChapterLook[] Looks =
    [
        new("doorstep", "Doorstep Sky", new(1.2f, 1.2f, 1.45f), Color.Hex("#4ab8ff"))
        {
            // Whole, with its moon.
            Framing = new((1.3f, 3.7f, 1.7f), (1.7f, 3.3f, 2.5f)), Companion = new("background/moon_1", -1.55f, -0.75f, 0.2f), HasFarSights = true,
        },
        new("docks", "Rusty Docks", new(0.95f, 1.1f, 1.35f), Color.Hex("#38d0c0"))
        {
            // Cut by the screen's edge.
            Framing = new((2.3f, 3.6f, 2.6f), (3f, 3.2f, 3.6f)),
        },
        new("hive", "Amber Hive", new(1.15f, 1.05f, 1.6f), Color.Hex("#b45cff"))
        {
            // So huge that less than half of it shows.
            Framing = new((5f, 0.6f, 4.5f), (5f, 0.6f, 5.3f)), HasFarSights = true,
        },
        new("ocean", "Drowned Stars", new(0.8f, 0.9f, 1.2f), Color.Hex("#30e8e0"))
        {
            // A horizon along the lower edge.
            Framing = new((0.7f, -8.2f, 4.6f), (0.7f, -7.4f, 5.2f)) { Speed = 0.012f },
        },
        new("winter", "Glass Winter", new(1f, 1.05f, 1.1f), Color.Hex("#a0ecff"))
        {
            // A crescent, as its picture is drawn.
            Framing = new((0.9f, 2.9f, 2.3f), (1.4f, 2.5f, 3.2f)), HasFarSights = true,
        },
        new("carnival", "Lost Carnival", new(0.85f, 0.95f, 1.6f), Color.Hex("#ff5cc8"))
        {
            // A pair.
            Framing = new((2.2f, 4.1f, 1.8f), (2.4f, 3.9f, 2.4f)), Companion = new("sky/carnival_world", -1.75f, -1.6f, 0.5f),
        },
        new("storm", "Thunder Pass", new(1f, 1f, 1f), Color.Hex("#8a70c0"))
        {
            // Overhead.
            Framing = new((0.6f, 7.4f, 4.2f), (0.6f, 6.8f, 4.8f)) { Speed = 0.03f },
        },
        new("garden", "Hungry Garden", new(0.9f, 1.05f, 1.3f), Color.Hex("#5ce87c"))
        {
            // A hill in a lower corner. The mouth stays below the screen, since it would look like a boss.
            Framing = new((2.2f, -6.6f, 3.6f), (2.2f, -6.2f, 4.2f)) { Speed = 0.012f },
        },
        new("clock", "Stopped Clock", new(1f, 1f, 1f), Color.Hex("#c08a58"))
        {
            // Half a dial.
            Framing = new((4.1f, -1f, 3.1f), (4.3f, -1f, 4f)) { Speed = 0.03f }, HasFarSights = true,
        },
        new("court", "Eclipse Court", new(0.95f, 0.9f, 1.8f), Color.Hex("#a850ff"))
        {
            // An eclipse in the middle.
            Framing = new((0f, 3.2f, 1.7f), (0f, 2.8f, 2.6f)) { Speed = 0.03f },
        },
    ];

    /// <summary>Where the player stands in the campaign.</summary>
    public static int NextLevel => Math.Min(CampaignLevelDI.MaxLevelCanPlay, CampaignLevelTable.Rows.Count);

    public static int Of(int level) => (level - 1) / Levels + 1;

    public static UiText NameOf(int chapter) => new($"chapter_{chapter}", TextGroup.Name);

    public static ChapterLook LookOf(int chapter) => Looks[(chapter - 1) % Looks.Length];
}

/// <summary>What a chapter looks and sounds like.</summary>
/// <param name="Name">Of its pictures in "sky/…".</param>
/// <param name="Light">Tint of its clouds.</param>
/// <param name="Halo">Colour of the light around its world.</param>
internal sealed record ChapterLook(string Name, string Tune, Color Light, Color Halo)
{
    /// <summary>Position and size of its world behind a battle.</summary>
    public required Framing Framing { get; init; }

    /// <summary>A smaller world beside the chapter's own. Null if it stands alone.</summary>
    public Companion? Companion { get; init; }

    /// <summary>True if the sights, such as constellations, are drawn behind the chapter's world.</summary>
    public bool HasFarSights { get; init; }

    public Sprite Space => Art.Sprite($"sky/{Name}");

    /// <summary>What passes in front of its clouds, as a picture that repeats from top to bottom.</summary>
    public Sprite Sights => Art.Sprite($"sky/{Name}_sights");

    /// <summary>The giant that comes nearer from level to level.</summary>
    public Sprite World => Art.Sprite($"sky/{Name}_world");
}

/// <summary>
/// Position and size of a chapter's world behind a battle, in units from the middle of the screen. The world comes nearer from the chapter's
/// first level to its last, and changes sides from level to level.
/// </summary>
/// <param name="First">In the chapter's first level. X must not be negative, so that the world's lit edge faces the middle.</param>
/// <param name="Last">In the chapter's last level.</param>
internal sealed record Framing((float X, float Y, float Radius) First, (float X, float Y, float Radius) Last)
{
    /// <summary>Units a second that the world sinks during a battle. Slow for a world that would otherwise leave the screen.</summary>
    public float Speed { get; init; } = 0.09f;

    /// <param name="progress">From 0 in the chapter's first level to 1 in its last.</param>
    public (Vector2 Position, float Radius) At(float progress)
    {
        var place = Vector3.Lerp(new(First.X, First.Y, First.Radius), new(Last.X, Last.Y, Last.Radius), progress);
        return (new(place.X, place.Y), place.Z);
    }
}

/// <summary>A smaller world or moon. All numbers are in radii of the chapter's world.</summary>
internal sealed record Companion(string Art, float X, float Y, float Radius);
