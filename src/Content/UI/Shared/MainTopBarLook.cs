using Nimbrel.ViewAnimSystem.TweenAnimProviders;

namespace Vantoria.Content.UI;

/// <summary>Shows the player's coins, gems and energy at the upper edge of the screen.</summary>
public static class MainTopBarLook
{
    private static readonly Dictionary<Sprite, Template> Icons = [];

    [Template("View/main top bar")]
    public static readonly Template<MainTopBarManager> View = new(() =>
    {
        var coins = Kit.Balance(GameItemIdCommon.coin, null, () => { }, UiRect.At(Align.TopRight, -254f, -24f, 204f, 48f));
        var gems = Kit.Balance(GameItemIdCommon.gem, null, () => { }, UiRect.At(Align.TopRight, -28f, -24f, 204f, 48f));
        var energyIcon = Kit.BalanceIcon(EnergyDI.energyId);
        var (energy, energyButton) = Energy(energyIcon);
        var (canvas, flying) = (UiRect.Fill(), UiRect.Fill());
        var flight = new FlyToDestUIEffect
        {
            m_canvas = canvas, m_defaultConfig = new FlyConfig { objectContainer = flying, midScale = 1.3f, endScale = 0.7f },
        };
        var view = new ViewAnimTween { OpenDuration = 0.25f, CloseDuration = 0.2f };
        return new SceneObject("main top bar")
        {
            new Canvas { Order = CanvasOrder.Popup + 20 }, new UiGroup(), new FadeProvider(), view, flight,
            new SceneObject("area") { canvas, coins, gems, energy },
            new SceneObject("flying") { flying },
            new MainTopBarManager
            {
                viewAnim = view,
                m_coinContainer = coins,
                m_gemContainer = gems,
                m_textCoinAmount = coins.Label(),
                m_textGemAmount = gems.Label(),
                buttonCoin = coins.GetInChildren<Button>()!,
                buttonGem = gems.GetInChildren<Button>()!,
                buttonEnergy = energyButton,
                m_flyEffect = flight,
                m_canvas = canvas,
                m_coinTemplate = FlyingIcon(Art.Sprite("item/coin")),
                m_itemTemplate = FlyingIcon,
                m_gemTemplate = FlyingIcon(Art.Sprite("item/gem")),
                m_energyTemplate = FlyingIcon(Art.Sprite("item/energy")),
                m_coinDes = coins.Icon().Object.Rect!,
                m_gemDes = gems.Icon().Object.Rect!,
                m_energyDes = energyIcon.Rect!,
            },
        };
    });

    private static (SceneObject Box, Button Button) Energy(SceneObject icon)
    {
        var button = Kit.RoundButton("icon/plus", tone: Tone.Amber, at: UiRect.At(Align.Right, -2f, -1f, 44f, 46f));
        var amount = Kit.Text("", 27f, UiRect.Fill(46f, 4f, 46f, 4f));
        var next = Kit.Text("", 27f, UiRect.At(Align.Bottom, 0f, -29f, 160f, 34f), Kit.Soft);
        var endless = Kit.Picture("item/infinite_energy", UiRect.Center(60f, 40f));
        var ends = Kit.Text("", 27f, UiRect.At(Align.Bottom, 0f, -29f, 160f, 34f), Kit.Soft);
        var finite = Kit.Group("finite", UiRect.Fill(), amount, next);
        var infinite = Kit.Group("infinite", UiRect.Fill(), endless, ends);
        var box = Kit.Panel("pill", UiRect.At(Align.TopLeft, 36f, -24f, 204f, 48f),
            finite, infinite, icon, button,
            new EnergyDisplayer
            {
                energyConainer = finite,
                m_textEnergy = amount.Require<Label>(),
                m_textTimeRemainingRecoveryEnergy = next.Require<Label>(),
                infiniteEnergyConainer = infinite,
                m_textTimeRemainingInfiniteEnergy = ends.Require<Label>(),
            });
        return (box, button.Require<Button>());
    }

    private static Template FlyingIcon(Sprite sprite)
    {
        if (!Icons.TryGetValue(sprite, out var known))
            Icons[sprite] = known = new Template<Image>(() => new SceneObject("flying")
            {
                UiRect.Center(56f, 56f), new Image { Sprite = sprite, KeepsAspect = true, BlocksTouches = false },
            });
        return known;
    }
}
