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
                case var id when MainMenuHooks.getTabRect?.Invoke(id) is { } target && cell.icon is { } icon:
                    bar.PlusItemEffect(icon, Math.Clamp((int)item.amount, 1, MaxIcons), from, target.Transform.Position);
                    break;
            }
        }
    }
}
