namespace Vantoria.Content.Enemies;

/// <summary>Gives enemies the look of the chapter: "enemy_winter/gnat" replaces "enemy/gnat" if it exists.</summary>
internal sealed class Costumes : Singleton<Costumes>
{
    /// <summary>Prefix of the sky's sprites, such as "winter".</summary>
    public required string Sky { get; init; }

    /// <summary>Colour that distant enemies take on in the chapter's air.</summary>
    public required Color Haze { get; init; }

    protected override bool IsPersistent => false;

    /// <summary>Name of the chapter's sky, such as "winter". Enemies have their own sprites for it. Null outside campaign battles.</summary>
    public static string? CurrentSky => InstanceOrNull?.Sky;

    /// <summary>Colour that distant enemies take on in the current scene.</summary>
    public static Color CurrentHaze => InstanceOrNull?.Haze ?? Color.Hex("#6c74b0");

    /// <summary>Returns the name of the sprite that an enemy has in the current scene.</summary>
    public static string GetPicture(string enemy)
    {
        var costume = $"{GetFolder(CurrentSky)}/{enemy}";
        return Art.Find(costume) is null ? $"enemy/{enemy}" : costume;
    }

    protected override void OnSingletonWake() => Art.Prepare(GetFolder(Sky));

    private static string GetFolder(string? sky) => $"enemy_{sky}";
}
