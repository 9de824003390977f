namespace Vantoria.Content.Enemies;

/// <summary>
/// Gives enemies the look of the battle's chapter. Below the sky "winter", the sprite "enemy_winter/gnat" replaces "enemy/gnat". Enemies without a
/// costume for the chapter keep their own sprite.
/// </summary>
internal sealed class Costumes : Singleton<Costumes>
{
    /// <summary>Prefix of the sky's sprites, such as "winter".</summary>
    public required string Sky { get; init; }

    protected override bool IsPersistent => false;

    /// <summary>Returns the sprite name of an enemy in the current scene.</summary>
    public static string GetPicture(string enemy) =>
        InstanceOrNull is { } costumes && $"{costumes.Folder}/{enemy}" is var costume && Art.Find(costume) is not null ? costume : $"enemy/{enemy}";

    private string Folder => $"enemy_{Sky}";

    protected override void OnSingletonWake() => Art.Prepare(Folder);
}
