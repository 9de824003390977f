namespace Vantoria.UI;

/// <summary>Shows items flying to their balances and menu tabs when the rewards popup closes.</summary>
public sealed class RewardFlight : Component
{
    private const int MaxIcons = 5;

    private PendingPrize? prize;

    public required PopupRewardsReceivedManager popup { get; init; }

    protected override void OnWake()
    {
        popup.ListShown.Add(() =>
        {
            prize?.LandAll();
            prize = new(popup.Shown.Select(x => x.Item));
        });
        popup.viewAnim.ViewEvent.OnClose.Add(_ => Fly());
    }

    private void Fly()
    {
        prize?.LandAll();
        prize = null;
        if (MainTopBarManager.Instance is not { IsActiveAndEnabled: true } bar) return;
        foreach (var (item, cell) in popup.Shown)
        {
            var from = cell.Transform.Position;
            switch (item.id)
            {
                case GameItemIdCommon.coin: bar.PlusCoinEffect((int)item.amount, from); break;
                case GameItemIdCommon.gem: bar.PlusGemEffect((int)item.amount, from); break;
                case EnergyDI.energyId: bar.PlusEnergyEffect((int)item.amount, from); break;
                case var id when GetTarget(bar, id) is { } target && cell.icon is { } icon:
                    bar.PlusItemEffect(icon, Math.Clamp((int)item.amount, 1, MaxIcons), from, target.Transform.Position);
                    break;
            }
        }
    }

    /// <summary>Returns the element to which an item flies, or null if the element is not visible.</summary>
    private UiRect? GetTarget(MainTopBarManager bar, string itemId)
    {
        if (GameItemTable.GetType(itemId) == GameItemType.InfiniteEnergy) return bar.m_energyDes;
        return MainMenuHooks.getTabRect?.Invoke(itemId) is { } tab && !IsCovered(tab) ? tab : null;
    }

    /// <summary>True if a full-screen view, such as the lucky wheel, hides the menu's tab. Popups only darken it.</summary>
    private bool IsCovered(UiRect tab)
    {
        var elements = new List<SceneObject>();
        Ui.FindElementsAt(tab.ScreenPosition, elements);
        // Full-screen views are drawn in front of the menu, but behind all popups.
        var (menu, popups) = (tab.Canvas!.Order, Object.Require<Canvas>().Order);
        return elements.Exists(x => x.GetInParents<Canvas>() is { } canvas && canvas.Order > menu && canvas.Order < popups);
    }
}
