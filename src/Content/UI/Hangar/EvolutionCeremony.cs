using System.Collections;
using Nimbrel.LocalizationSystem;
using Vantoria.Content.Ships;

namespace Vantoria.Content.UI;

/// <summary>Shows the evolution of a ship. A click anywhere closes the view.</summary>
public sealed class EvolutionCeremony : Component
{
    private const string ViewName = "evolution ceremony";
    private const float GatherSeconds = 1.2f;

    /// <summary>Y position of the ship, high enough for its flames to end above the ribbon.</summary>
    private const float ShipY = 200f;

    private static readonly SoundData ChargeSound = new("Battle", "Charge"), EvolveSound = new("UI", "Level Up");

    [Template("View/" + ViewName)]
    public static readonly Template<EvolutionCeremony> View = new(() =>
    {
        var (title, description) = (Kit.Title("", 44f, UiRect.Fill(40f, 10f, 40f, 4f)),
            Kit.Text("", 32f, UiRect.Center(600f, 90f, y: -400f), Kit.Soft));
        var (flash, light) = (new Image { Color = Color.White.WithAlpha(0f), BlocksTouches = false }, new LightBurst { Reach = 420f, Sparks = 42 });
        var newsPanel = Kit.Group("news", UiRect.Fill(), Kit.Panel("ribbon_violet", UiRect.Center(560f, 118f, y: -310f), title), description,
            Kit.Text("tap to continue", 30f, UiRect.At(Align.Bottom, 0f, 120f, 500f, 50f), Kit.Soft));
        var view = Kit.HiddenView(0.25f, 0.25f);
        var close = new Button { PressedScale = 1f, Colors = null, Clicked = { view.Close, HangarPurchase.DelayNextPurchase } };
        var ship = new SceneObject("ship") { UiRect.Center(y: ShipY), UpgradeShipLook.ShipPicture() };
        return Kit.Cover("ceremony", CanvasOrder.Popup + 30, view,
            new RegisterViewQueue(),
            new EvolutionCeremony
            {
                view = view, close = close, title = title.Require<Label>(), caption = description.Require<Label>(), news = newsPanel,
                ship = ship, flash = flash, light = light,
            },
            new BackableTriggerButtonBack { buttonBack = close },
            new SceneObject("shade") { UiRect.Fill(-20f), new Image { Color = Color.Hex("#05081efa") }, close },
            Kit.Picture("fx/rays", UiRect.Center(1400f, 1400f, y: ShipY), Color.Hex("#b06dff60")).With(new Turn { degreesPerSecond = 10f }),
            ship,
            new SceneObject("burst") { UiRect.Center(y: ShipY), light },
            newsPanel,
            new SceneObject("flash") { UiRect.Fill(-20f), flash });
    });

    public required ViewAnim view { get; init; }
    public required Button close { get; init; }
    public required Label title { get; init; }
    public required Label caption { get; init; }
    public required SceneObject news { get; init; }
    public required SceneObject ship { get; init; }
    public required Image flash { get; init; }
    public required LightBurst light { get; init; }

    public static void Show(string shipId) => ViewResources.Instance.GetViewForce(ViewName)?.Object.Require<EvolutionCeremony>().Play(shipId);

    private void Play(string shipId)
    {
        var key = $"evolution_{ShipDI.GetEvolutionLevel(shipId)}";
        (title.Text, caption.Text) = (new UiText(key, TextGroup.Name).ToString(), new UiText(key, TextGroup.Description).ToString());
        news.Active = false;
        close.Interactable = false;
        // The hangar already shows the evolved ship. Its new parts must not appear before the flash.
        ShipPreviewer.Instance?.SetEvolutionLevel(ShipDI.GetEvolutionLevel(shipId) - 1);
        view.Open();
        StartRoutine(Evolve(shipId));
    }

    private IEnumerator Evolve(string shipId)
    {
        ChargeSound.Play();
        ship.Transform.LocalScale = new Vector2(1.05f);
        ship.Transform.DoShakePosition(GatherSeconds, 9f, fadeOut: false).SetUnscaled();
        // Wait for the tween and not for its duration, because the tween's last step would overwrite the scale that is set below.
        yield return ship.Transform.DoScale(1.27f, GatherSeconds).SetEase(Ease.InQuad).SetUnscaled().WaitForCompletion();
        EvolveSound.Play();
        flash.Alpha = 0.9f;
        flash.DoFade(0f, 0.6f).SetEase(Ease.OutQuad).SetUnscaled();
        light.Play();
        ShipPreviewer.Instance?.SetEvolutionLevel(ShipDI.GetEvolutionLevel(shipId));
        if (ShipPreviewer.Instance?.ship.GetInChildren<ShipSkin>() is { } skin)
        {
            var face = PilotFace.AddHappy(skin.Object, shipId);
            view.ViewActionOnce.OnClosed += _ => face.Destroy();
        }
        ship.Transform.LocalScale = new Vector2(1.6f);
        ship.Transform.DoScale(1.33f, 0.6f).SetEase(Ease.OutBack).SetUnscaled();
        news.Active = true;
        news.Transform.LocalScale = new Vector2(0.6f);
        news.Transform.DoScale(1f, 0.4f).SetEase(Ease.OutBack).SetUnscaled();
        yield return new WaitRealSeconds(0.5f);
        close.Interactable = true;
    }
}
