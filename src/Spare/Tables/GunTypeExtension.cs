/*
 * Maps gun type names to GunType through a fixed dictionary, with GunType.Null as the logged
 * result for unknown names.
 */
namespace GameDataTable;

public static class GunTypeExtension
{
    private static readonly Dictionary<string, GunType> Types = new()
    {
        ["normal"] = GunType.Normal,
        ["homing"] = GunType.Homing,
        ["laser"] = GunType.Laser,
        ["normal_2"] = GunType.Normal2,
        ["shield"] = GunType.Shield,
        ["sub"] = GunType.Sub,
        ["ball_shield"] = GunType.BallShield,
    };

    public static GunType FromString(string gunTypeString)
    {
        // The match is case-sensitive: "normal_2" gives Normal2, but "Normal_2" gives Null.
        if (Types.TryGetValue(gunTypeString, out var type)) return type;
        Log.Error("Chưa khai báo gun type này: " + gunTypeString);
        return GunType.Null;
    }
}
