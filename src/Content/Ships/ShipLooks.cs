namespace Vantoria.Content.Ships;

/// <summary>How each ship is put together, and the dyes that all of them can wear.</summary>
internal static class ShipLooks
{
    /// <summary>Other colours for the same pictures, by the names of the skins.</summary>
    public static readonly (string Skin, Material Dye)[] Dyes = [("ember", Dye(150f, "#ffd9c0")), ("jade", Dye(-60f, "#d8ffe6"))];

    private static readonly Plume[] Usual = [new(0.62f, -0.6f, 130f, 0.8f), new(0.5f, 0f, 50f, 0.8f), new(0.85f, -0.3f, 85f, 0.75f), new(0.3f, -0.85f, 165f, 0.8f), new(0.22f, 0.45f, 25f, 0.8f)];

    public static readonly ShipLook[] All =
    [
        new("ship_1", new(0.24f, -0.4f), null, new(0.33f, -1.12f), "cyan", Usual),
        new("ship_2", new(0.6f, -0.3f), new(0.48f, -0.4f), new(0.48f, -1.1f), "cyan", Usual),
        new("ship_3", new(0.2f, -0.4f), new(0.16f, -0.84f), new(0.2f, -1.14f), "orange", Usual),
        new("ship_4", new(0.14f, -0.1f), null, new(0.16f, -0.9f), "violet", Usual),
        new("ship_5", new(0.24f, -0.6f), new(0.3f, -0.24f), new(0.3f, -1.1f), "cyan", Usual),
        new("ship_6", new(0f, -0.1f), new(0.22f, -0.08f), new(0.21f, -1.1f), "cyan", Usual),
        new("ship_7", new(0.24f, 0.3f), new(0.22f, -0.66f), new(0.35f, -1.12f), "green", Usual),
        new("ship_8", new(0.18f, -0.36f), new(0.14f, -0.7f), new(0.18f, -1.12f), "violet", Usual),
        new("ship_9", new(0.2f, 0.1f), new(0.2f, -0.5f), new(0.32f, -1.1f), "orange", Usual),
        new("ship_10", new(0.18f, -0.04f), new(0.14f, -0.4f), new(0.1f, -0.95f), "orange", Usual),
    ];

    public static ShipLook Of(string id) => All.First(x => x.Id == id);

    private static Material Dye(float turn, string light)
    {
        var dye = new Material { Shader = "dye" };
        dye.Set("_Turn", turn);
        dye.Set("_Light", Color.Hex(light));
        return dye;
    }
}
