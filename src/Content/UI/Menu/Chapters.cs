using Nimbrel.LocalizationSystem;

namespace Vantoria.Content.UI;

/// <summary>The ten chapters of the campaign, with twelve levels each.</summary>
internal static class Chapters
{
    public const int Levels = 12;

    /// <summary>Visual style of each chapter. Avoid bright red and amber clouds: they would look like danger.</summary>
    private static readonly ChapterLook[] Looks =
    [
        new("doorstep", "Doorstep Sky", new(1.08f, 1.1f, 1.3f), Color.Hex("#4ab8ff"))
        {
            Air = new(0.85f),
            // The whole planet is visible, with its moon.
            Framing = new((1.3f, 3.7f, 1.7f), (1.7f, 3.3f, 2.5f)), Companion = new("background/moon_1", -1.6f, -0.75f, 0.32f), HasFarLandmarks = true,
        },
        new("docks", "Rusty Docks", new(0.95f, 1.1f, 1.35f), Color.Hex("#38d0c0"))
        {
            Air = new(0.35f, 0f), Ships = 9,
            // Framed so that a part of the planet is outside the screen.
            Framing = new((2.3f, 3.6f, 2.6f), (3f, 3.2f, 3.6f)),
        },
        new("hive", "Amber Hive", new(1.1f, 1.05f, 1.25f), Color.Hex("#b45cff"))
        {
            Air = new(0.25f), Ships = 14,
            // The planet is so large that less than half of it is visible.
            Framing = new((5f, 0.6f, 4.5f), (5f, 0.6f, 5.3f)), HasFarLandmarks = true,
            WorldTint = new(0.62f, 0.62f, 0.78f),
        },
        new("ocean", "Drowned Stars", new(0.62f, 0.68f, 0.98f), Color.Hex("#30e8e0"))
        {
            Air = new(0.7f), Ships = 7,
            // The planet's horizon runs along the lower edge of the screen.
            Framing = new((1.1f, -7.6f, 4.8f), (1.1f, -7f, 5.3f)) { Speed = 0.012f }, HasFarLandmarks = true,
            WorldTint = new(0.34f, 0.4f, 0.56f),
        },
        new("winter", "Glass Winter", new(0.95f, 1.2f, 1.6f), Color.Hex("#a0ecff"))
        {
            Air = new(0.45f), Ships = 16,
            Framing = new((0.9f, 2.9f, 2.3f), (1.4f, 2.5f, 3.2f)), HasFarLandmarks = true,
            WorldTint = new(0.72f, 0.8f, 0.9f),
        },
        new("carnival", "Lost Carnival", new(0.85f, 0.95f, 1.6f), Color.Hex("#ff5cc8"))
        {
            Air = new(0.25f), Ships = 10,
            // Two planets next to each other.
            Framing = new((2.2f, 4.1f, 1.8f), (2.4f, 3.9f, 2.4f)), Companion = new("sky/carnival_world", -1.75f, -1.6f, 0.5f),
            WorldTint = new(0.66f, 0.66f, 0.86f),
        },
        new("storm", "Thunder Pass", new(1f, 1f, 1f), Color.Hex("#8a70c0"))
        {
            Air = new(0.5f),
            // Only the planet's lower part is on the screen, so it must be lit from below.
            Framing = new((0.6f, 7.4f, 4.2f), (0.6f, 6.8f, 4.8f)) { Speed = 0.03f, IsLitFromBelow = true },
            WorldTint = new(0.66f, 0.66f, 0.8f),
        },
        new("garden", "Hungry Garden", new(0.9f, 1.05f, 1.3f), Color.Hex("#5ce87c"))
        {
            Air = new(0.45f), Ships = 9,
            // This planet has a face. Its mouth stays below the screen, so that the planet does not look like a boss.
            Framing = new((2.2f, -6.6f, 3.6f), (2.2f, -6.2f, 4.2f)) { Speed = 0.012f }, HasFarLandmarks = true,
            WorldTint = new(0.4f, 0.5f, 0.56f),
        },
        new("clock", "Stopped Clock", new(1f, 1f, 1f), Color.Hex("#c08a58"))
        {
            // The planet is a clock face, framed so that only half of it is visible.
            Framing = new((4.1f, -1f, 3.1f), (4.3f, -1f, 4f)) { Speed = 0.03f }, HasFarLandmarks = true, HasStuckHand = true,
            WorldTint = new(0.72f, 0.74f, 0.88f),
        },
        new("court", "Eclipse Court", new(0.95f, 0.9f, 1.8f), Color.Hex("#a850ff"))
        {
            // An eclipse, centred horizontally.
            Framing = new((0f, 3.2f, 1.7f), (0f, 2.8f, 2.6f)) { Speed = 0.03f }, IsEclipse = true,
            // The eclipse is dark already, and a tint would turn its golden corona grey.
            WorldTint = Color.White,
        },
    ];

    /// <summary>The next level to win in the campaign, or the last one if all are won.</summary>
    public static int NextLevel => Math.Min(CampaignLevelDI.MaxLevelCanPlay, CampaignLevelTable.Rows.Count);

    public static int GetChapter(int level) => (level - 1) / Levels + 1;

    public static UiText GetName(int chapter) => new($"chapter_{chapter}", TextGroup.Name);

    public static ChapterLook GetLook(int chapter) => Looks[(chapter - 1) % Looks.Length];
}

/// <summary>Visual style and music of a chapter.</summary>
/// <param name="Name">Prefix of the chapter's sprites in the folder "sky".</param>
/// <param name="Light">Tint of the clouds.</param>
/// <param name="Halo">Colour of the light around the planet.</param>
internal sealed record ChapterLook(string Name, string Tune, Color Light, Color Halo)
{
    /// <summary>Radius of the disc in every <see cref="World"/> sprite, in units.</summary>
    public const float WorldRadius = 1.5f;

    /// <summary>Position and size of the chapter's planet in the background of battles.</summary>
    public required Framing Framing { get; init; }

    /// <summary>A smaller planet or moon beside the chapter's planet. Null if there is none.</summary>
    public Companion? Companion { get; init; }

    /// <summary>Atmosphere of the planet. Null to draw none, as for planets that are dark or not spheres.</summary>
    public Air? Air { get; init; }

    /// <summary>Number of ships that fly around the planet, drawn as small lights.</summary>
    public int Ships { get; init; }

    /// <summary>True if the planet is a clock face with a stuck second hand.</summary>
    public bool HasStuckHand { get; init; }

    /// <summary>True if the chapter shows a solar eclipse instead of a planet.</summary>
    public bool IsEclipse { get; init; }

    /// <summary>True if the landmarks, such as constellations, are drawn behind the chapter's planet.</summary>
    public bool HasFarLandmarks { get; init; }

    /// <summary>Darkens the planet's sprite in battles, so that enemies and bullets stand out in front of it.</summary>
    public Color WorldTint { get; init; } = new(0.8f, 0.82f, 0.92f);

    public Sprite Space => Art.Sprite($"sky/{Name}");

    /// <summary>Sprite of the chapter's landmarks, such as constellations. It repeats vertically.</summary>
    public Sprite Landmarks => Art.Sprite($"sky/{Name}_landmarks");

    /// <summary>The chapter's planet, which gets closer with each level.</summary>
    public Sprite World => Art.Sprite($"sky/{Name}_world");

    /// <summary>Returns the sprite and material for the planet with its clouds. Null if the planet has no atmosphere.</summary>
    public (Sprite Sprite, Material Material)? BuildSphere()
    {
        if (Air is not { } air) return null;
        var (whole, clouds) = (World, Art.Sprite("sky/clouds"));
        var fraction = new Vector2(2f * WorldRadius) / whole.Size;
        var (centre, radius) = ((whole.UvMin + whole.UvMax) * 0.5f, (whole.UvMax - whole.UvMin) * 0.5f * fraction);
        var disc = new Sprite
        {
            Name = $"{whole.Name}/disc", Texture = whole.Texture, PixelSize = whole.PixelSize * fraction,
            UvMin = centre - radius, UvMax = centre + radius,
        };
        var material = new Material { Shader = "planet" };
        material.Set("_Disc", new Color(centre.X, centre.Y, radius.X, radius.Y));
        material.SetArea("_CloudArea", clouds);
        material.Set("_Air", Halo.WithAlpha(air.Clouds));
        material.Set("_Swing", air.SwingDegrees * (MathF.PI / 180f));
        material.Set("clouds", clouds.Texture);
        return (disc, material);
    }
}

/// <summary>Position and radius of a chapter's planet in battles, in units. The origin is the screen's centre.</summary>
/// <param name="First">Values for the first level. X must not be negative, or the planet's lit left side would be off the screen.</param>
/// <param name="Last">Values for the chapter's last level.</param>
internal sealed record Framing((float X, float Y, float Radius) First, (float X, float Y, float Radius) Last)
{
    /// <summary>Speed at which the planet sinks during a battle, in units per second.</summary>
    public float Speed { get; init; } = 0.09f;

    /// <summary>True to flip the planet's image vertically. Otherwise, its visible lower part would be in shadow.</summary>
    public bool IsLitFromBelow { get; init; }

    /// <param name="progress">0 in the chapter's first level, 1 in its last.</param>
    public (Vector2 Position, float Radius) At(float progress)
    {
        var position = Vector3.Lerp(new(First.X, First.Y, First.Radius), new(Last.X, Last.Y, Last.Radius), progress);
        return (new(position.X, position.Y), position.Z);
    }
}

/// <summary>Look of a planet with an atmosphere: its clouds and its slow rotation.</summary>
/// <param name="Clouds">Opacity of the clouds.</param>
/// <param name="SwingDegrees">Angle by which the planet turns slowly to either side.</param>
internal sealed record Air(float Clouds, float SwingDegrees = 26f);

/// <summary>A smaller planet or moon. X, Y and Radius are multiples of the main planet's radius.</summary>
internal sealed record Companion(string Art, float X, float Y, float Radius);
