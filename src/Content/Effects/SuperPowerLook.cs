namespace Vantoria.Content.Effects;

/// <summary>The golden light of the super power. A pickup grants it for a few seconds.</summary>
internal static class SuperPowerLook
{
    public static readonly Color Gold = Color.Hex("#ffc22e");

    /// <summary>Light of the super power, from its white core to its edge.</summary>
    public static readonly Glow Glow = new("gold", Color.White, Color.Hex("#ffd75a"), Color.Hex("#ff9a10"));

    /// <summary>True while the player's ship has a super power.</summary>
    public static bool IsRunning => PlayerShipSingleton.GetShipObject(0)?.Get<ObjectAttribute>() is { } stats
        && stats.ListAttribute.GetAttribute(AttributeId.BulletLevel)?.OverrideFillValue is not null;
}
