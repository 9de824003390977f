namespace Vantoria.Content.Ships;

/// <summary>The parts of each ship, and the dyes: materials that recolour every ship.</summary>
internal static class ShipLooks
{
    /// <summary>Dyes, each with the name of the skin that uses it.</summary>
    public static readonly (string Skin, Material Dye)[] Dyes = [("gold", Dye(180f, "#fff6e6")), ("jade", Dye(-60f, "#f4fff8"))];

    /// <summary>The appearance of every ship. Each evolution adds a pair of plumes (long feathers).</summary>
    public static readonly ShipLook[] All =
    [
        new("ship_1", new(0.24f, -0.4f), null, new(0.33f, -1.12f), "cyan",
        [
            new(0.55f, -0.72f, 150f, 1.1f), new(0.66f, -0.12f, 118f, 1.1f), new(0.5f, 0.12f, 102f, 1.1f), new(0.34f, 0.34f, 86f, 1.1f),
            new(0.22f, 0.52f, 70f, 1.05f),
        ]),
        new("ship_2", new(0.6f, -0.3f), new(0.48f, -0.4f), new(0.48f, -1.1f), "cyan",
        [
            new(0.79f, 0.24f, 4f, 1f), new(0.92f, 0.02f, 20f, 1.05f), new(0.96f, -0.2f, 40f, 1.05f), new(0.96f, -0.42f, 62f, 1.05f),
            new(0.2f, 0.35f, 0f, 0.9f),
        ]),
        new("ship_3", new(0.2f, -0.4f), new(0.16f, -0.84f), new(0.2f, -1.14f), "orange",
        [
            new(0.5f, -0.14f, 80f, 1.1f), new(0.48f, -0.3f, 99f, 1.15f), new(0.44f, -0.44f, 118f, 1.15f), new(0.38f, -0.58f, 137f, 1.15f),
            new(0.32f, 0.3f, 18f, 1.1f),
        ]),
        new("ship_4", new(0.14f, -0.1f), null, new(0.16f, -0.9f), "violet",
        [
            new(0.45f, -0.3f, 116f, 1.15f), new(0.45f, -0.12f, 97f, 1.15f), new(0.4f, 0.08f, 78f, 1.15f), new(0.32f, 0.28f, 58f, 1.15f),
            new(0.22f, 0.46f, 36f, 1.15f),
        ]),
        new("ship_5", new(0.24f, -0.6f), new(0.3f, -0.24f), new(0.3f, -1.1f), "cyan",
        [
            new(0.66f, -0.5f, 96f, 1.1f), new(0.62f, -0.32f, 78f, 1.1f), new(0.56f, -0.1f, 60f, 1.1f), new(0.52f, 0.2f, 42f, 1.1f),
            new(0.14f, 0.5f, 16f, 0.95f),
        ]),
        new("ship_6", new(0f, -0.1f), new(0.22f, -0.08f), new(0.21f, -1.1f), "cyan",
        [
            new(0.51f, -0.46f, 125f, 0.95f), new(0.51f, 0.26f, 55f, 0.95f), new(0.29f, -0.65f, 152f, 1f), new(0.29f, 0.45f, 28f, 1f),
            new(0.62f, -0.1f, 90f, 1.25f),
        ]),
        new("ship_7", new(0.24f, 0.3f), new(0.22f, -0.66f), new(0.35f, -1.12f), "green",
        [
            new(0.5f, -0.2f, 134f, 1.2f), new(0.52f, 0f, 110f, 1.2f), new(0.52f, 0.14f, 85f, 1.2f), new(0.48f, 0.3f, 60f, 1.2f),
            new(0.4f, 0.42f, 38f, 1.2f),
        ]),
        new("ship_8", new(0.18f, -0.36f), new(0.14f, -0.7f), new(0.18f, -1.12f), "violet",
        [
            new(0.55f, -0.3f, 76f, 1.15f), new(0.5f, -0.42f, 97f, 1.15f), new(0.45f, -0.55f, 118f, 1.15f), new(0.35f, -0.7f, 140f, 1.15f),
            new(0.22f, 0.25f, 14f, 1.1f),
        ]),
        new("ship_9", new(0.2f, 0.1f), new(0.2f, -0.5f), new(0.32f, -1.1f), "orange",
        [
            new(0.6f, -0.3f, 128f, 1.15f), new(0.64f, -0.1f, 109f, 1.15f), new(0.68f, 0.1f, 90f, 1.15f), new(0.68f, 0.32f, 71f, 1.15f),
            new(0.62f, 0.52f, 52f, 1.1f),
        ]),
        new("ship_10", new(0.18f, -0.04f), new(0.14f, -0.4f), new(0.1f, -0.95f), "orange",
        [
            new(0.5f, -0.1f, 96f, 1.25f), new(0.48f, -0.3f, 116f, 1.25f), new(0.42f, -0.42f, 136f, 1.25f), new(0.26f, -0.5f, 157f, 1.25f),
            new(0.5f, 0.25f, 70f, 1.2f),
        ]),
    ];

    public static ShipLook Of(string id) =>
        Array.Find(All, x => x.Id == id) ?? throw new ArgumentException($"\"{id}\" has no look yet: it needs a line in Ships/ShipLooks.cs.");

    private static Material Dye(float hueDegrees, string light)
    {
        var dye = new Material { Shader = "dye" };
        dye.Set("_Turn", hueDegrees);
        dye.Set("_Light", Color.Hex(light));
        return dye;
    }
}
