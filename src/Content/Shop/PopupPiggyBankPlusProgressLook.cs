namespace Vantoria.Content.Shop;

/// <summary>Builds the popup that opens after a battle and shows the new gems falling into the piggy bank.</summary>
public static class PopupPiggyBankPlusProgressLook
{
    [Template("View/popup piggy bank plus progress")]
    public static readonly Template<PopupPiggyBankPlusProgress> View = new(() =>
    {
        var bar = new ProgressBar { Seconds = 1.8f };
        var (start, end) = (Kit.Group("start", UiRect.At(Align.Top, -26f, -30f, 1f, 1f)), Kit.Group("end", UiRect.Center(1f, 1f, x: -30f, y: 96f)));
        var falling = Kit.Group("falling", UiRect.Fill(), start, end);
        var stage = PopupPiggyBankMainLook.Stage(bar, falling);
        var popup = Kit.Popup(new UiText("piggy bank x", 1), 622f, 768f, stage, PopupPiggyBankMainLook.ProgressRow(bar));
        return popup.With(new PopupPiggyBankPlusProgress
        {
            viewAnim = popup.Require<ViewAnim>(), textTitle = popup.Find("content/title")!.Localization(),
            buttonClose = popup.Find("content/close")!.Require<Button>(), progressor = bar,
            piggy = stage.Find("piggy")!.Transform, gemFallContainer = falling, gemFallStartPoint = start.Transform, gemFallEndPoint = end.Transform,
            gemFallTemplate = new Template<SceneObject>(() => Kit.Picture("item/gem_1", UiRect.Center(64f, 64f))),
        });
    });
}
