using Nimbrel.LocalizationSystem;

namespace Vantoria.Content.UI;

/// <summary>Buttons that open a chest or buy another one.</summary>
internal static class ChestButtonsLook
{
    public const float WaitHeight = 104f;

    /// <summary>Builds the buttons that open or buy a chest. If neither is possible, a countdown shows when the chest can be bought again.</summary>
    internal static ChestButtons Build(UiRect at, LayoutGroup layout, float height, float size)
    {
        ChestButtons? chestButtons = null;
        var open = Kit.Button(new UiText("open x/y", 1, 0), at: UiRect.Center(264f, height), icon: "item/key", size: size);
        var buy = Kit.PriceButton(GameItemIdCommon.gem, at: UiRect.Center(264f, height), size: size);
        var buttons = Kit.Group("buttons", UiRect.Fill(), layout, open, buy);
        var waitPanel = Kit.Panel("panel_inner", UiRect.At(layout.Align, width: 264f, height: WaitHeight),
            Kit.Text("next purchase in", 27f, UiRect.Along(Align.Top, 36f, inset: 10f, margin: 8f), Kit.Soft),
            Kit.Countdown(() => chestButtons!.NextPurchase, 34f, UiRect.At(Align.Bottom, 0f, 10f, 240f, 48f),
                ended: () =>
                {
                    Log.Info("Call Update Soft UI From Update");
                    chestButtons!.UpdateSoftUI();
                }));
        (buttons.Active, waitPanel.Active) = (false, false);
        chestButtons = new ChestButtons
        {
            buttonsPanel = buttons,
            buttonBuy = buy.Require<Button>(),
            textPrice = buy.Label(),
            buttonOpen = open.Require<Button>(),
            textOpen = open.Label().Get<TextLabelLocalization>()!,
            limitBuyInfoPanel = waitPanel,
        };
        Kit.Group("ways", at, buttons, waitPanel, chestButtons);
        return chestButtons;
    }
}
