using Nimbrel.LocalizationSystem;

namespace Vantoria.Content.UI;

/// <summary>The ten skies of the campaign, twelve levels each.</summary>
internal static class Chapters
{
    public const int Levels = 12;

    /// <summary>Their clouds lean to blue, since red and amber mean danger.</summary>
    private static readonly ChapterLook[] Looks =
    [
        new("doorstep", "Doorstep Sky", new(1.2f, 1.2f, 1.45f), Color.Hex("#4ab8ff")) { HasFarSights = true },
        new("docks", "Rusty Docks", new(0.95f, 1.1f, 1.35f), Color.Hex("#38d0c0")),
        new("hive", "Amber Hive", new(1.15f, 1.05f, 1.6f), Color.Hex("#b45cff")) { HasFarSights = true },
        new("ocean", "Drowned Stars", new(0.8f, 0.9f, 1.2f), Color.Hex("#30e8e0")),
        new("winter", "Glass Winter", new(1.05f, 1f, 1.35f), Color.Hex("#8cc0ff")) { HasFarSights = true },
        new("carnival", "Lost Carnival", new(0.85f, 0.95f, 1.6f), Color.Hex("#ff5cc8")),
        new("storm", "Thunder Pass", new(1f, 0.95f, 1.6f), Color.Hex("#7c90ff")),
        new("garden", "Hungry Garden", new(0.9f, 1.05f, 1.3f), Color.Hex("#5ce87c")),
        new("clock", "Stopped Clock", new(1.05f, 1f, 1.45f), Color.Hex("#c0a0ff")) { HasFarSights = true },
        new("court", "Eclipse Court", new(0.95f, 0.9f, 1.8f), Color.Hex("#a850ff")),
    ];

    /// <summary>Where the player stands in the campaign.</summary>
    public static int NextLevel => Math.Min(CampaignLevelDI.MaxLevelCanPlay, CampaignLevelTable.Rows.Count);

    public static int Of(int level) => (level - 1) / Levels + 1;

    public static Words NameOf(int chapter) => new($"chapter_{chapter}", TextGroup.Name);

    public static ChapterLook LookOf(int chapter) => Looks[(chapter - 1) % Looks.Length];
}

/// <summary>What a chapter looks and sounds like.</summary>
/// <param name="Name">Of its pictures in "sky/…".</param>
/// <param name="Light">Tint of its clouds.</param>
/// <param name="Halo">Colour of the light around its world.</param>
internal sealed record ChapterLook(string Name, string Tune, Color Light, Color Halo)
{
    /// <summary>True if the sights, such as constellations, are drawn behind the chapter's world.</summary>
    public bool HasFarSights { get; init; }

    public Sprite Space => Art.Sprite($"sky/{Name}");

    /// <summary>The giant that comes nearer from level to level.</summary>
    public Sprite World => Art.Sprite($"sky/{Name}_world");
}
