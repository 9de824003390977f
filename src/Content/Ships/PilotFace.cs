namespace Vantoria.Content.Ships;

/// <summary>Changes the facial expression of a ship's pilot. The sprites cover the whole canopy.</summary>
internal static class PilotFace
{
    /// <summary>Shows a cheering pilot until the returned object is destroyed.</summary>
    /// <param name="skin">A ship built by <see cref="ShipLook.Build"/>.</param>
    public static SceneObject AddHappy(SceneObject skin, string shipId)
    {
        var hull = skin.Find("body")!;
        var order = hull.Require<SpriteRenderer>().Order + 1;
        var face = new SceneObject("face") { new SpriteRenderer { Sprite = Art.Sprite($"pilot/{shipId}_happy"), Order = order } };
        hull.Add(face);
        return face;
    }

    /// <summary>Returns the sprite of the dazed pilot, shown in the wrecked ship.</summary>
    public static Sprite Dizzy(string shipId) => Art.Sprite($"pilot/{shipId}_dizzy");
}
