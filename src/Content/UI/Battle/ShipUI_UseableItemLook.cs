namespace Vantoria.Content.UI;

/// <summary>Buttons for the items that the player brought into the battle.</summary>
internal static class ShipUI_UseableItemLook
{
    public static ShipUI_UseableItemManager Build()
    {
        var (bomb, shield) = (Make("item/boom", Tone.Amber, 108f), Make("item/shield_hp", Tone.Blue, 216f));
        var items = new ShipUI_UseableItemManager { buttonBoom = bomb.Require<Button>(), buttonShield = shield.Require<Button>() };
        _ = Kit.Group("items", UiRect.Fill(), items, bomb, shield);
        return items;
    }

    private static SceneObject Make(string icon, Tone tone, float x)
    {
        var button = Kit.RoundButton(icon, tone: tone, at: UiRect.At(Align.BottomLeft, x, 18f, 96f, 100f)).With(new Bounce(), new FadeBehindFight());
        button.Active = false;
        return button;
    }
}
