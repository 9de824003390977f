using Nimbrel.GroupButtonSystem;
using Nimbrel.LocalizationSystem;
using Nimbrel.ToastSystem;

namespace Vantoria.UI;

/// <summary>What can be taken into a battle. Any number may be chosen, and the choice stays for the next battle.</summary>
public sealed class ItemBoosterSelector : Component
{
    /// <summary>In the order in which they were chosen.</summary>
    private static readonly List<string> listItemBoosterSelected = [];

    static ItemBoosterSelector() => Statics.OnReset(listItemBoosterSelected.Clear);

    public required SceneObject itemBoosterContainer { get; init; }
    public required Template<ItemBoosterUI> itemBoosterUiTemplate { get; init; }
    public required GroupButton groupButtonItemBooster { get; init; }

    public List<string> GetListSelected() => [.. listItemBoosterSelected];

    protected override void OnWake()
    {
        groupButtonItemBooster.m_event.m_OnSelect.Add(GroupButtonItemBooster_OnSelect);
        groupButtonItemBooster.m_event.m_OnSelected.Add(button =>
        {
            listItemBoosterSelected.Add(IdOf(button));
            ShopSounds.Equipped.Play();
        });
        groupButtonItemBooster.m_event.m_OnUnSelected.Add(button => listItemBoosterSelected.Remove(IdOf(button)));
    }

    protected override void OnEnabled()
    {
        itemBoosterContainer.Transform.DestroyAllChildImmediate();
        foreach (var row in BoosterTable.Rows)
        {
            var cell = itemBoosterUiTemplate.Create(parent: itemBoosterContainer);
            cell.SetId(row.Id);
            if (!listItemBoosterSelected.Contains(row.Id)) continue;
            if (IsAtHand(row.Id)) groupButtonItemBooster.Select_NoFireEvent((ElementButton)cell.ButtonAttached!);
            else listItemBoosterSelected.Remove(row.Id);
        }
    }

    private static string IdOf(ElementButton button) => button.Object.Require<ItemBoosterUI>().id;

    private static bool IsAtHand(string boosterId) => BoosterDI.IsUseFree(boosterId) || GameItemDI.GetAmountInt(boosterId) > 0;

    private void GroupButtonItemBooster_OnSelect(ElementButton button)
    {
        var id = IdOf(button);
        var required = BoosterTable.GetCampaignLevelRequired(id);
        if (CampaignLevelDI.MaxLevelCompleted < required)
        {
            button.IsCancelEventSelect = true;
            ToastMultiple.Show_L_UI("thong bao mo khoa level x de su dung item nay", required + 1);
            return;
        }
        if (IsAtHand(id)) return;
        button.IsCancelEventSelect = true;
        PopupBuyBoosterManager.Show(id).ViewAnim.ViewActionOnce.OnClose += _ =>
        {
            if (GameItemDI.GetAmountInt(id) > 0 && button.IsAlive()) groupButtonItemBooster.Select(button);
        };
    }
}

/// <summary>One item to take along: how many there are, that it costs nothing, or that it is still locked.</summary>
public sealed class ItemBoosterUI : GameItemUI
{
    public required SceneObject lockMark { get; init; }

    /// <summary>The level that unlocks the item.</summary>
    public required TextLabelLocalization textLevelRequired { get; init; }

    public required SceneObject infinityMark { get; init; }

    public override void SetId(string id)
    {
        base.SetId(id);
        var required = BoosterTable.GetCampaignLevelRequired(id);
        lockMark.Active = CampaignLevelDI.MaxLevelCompleted < required;
        textLevelRequired.SetParameters(required + 1);
        var isFree = BoosterDI.IsUseFree(id);
        infinityMark.Active = isFree;
        textAmount.Object.Active = !isFree;
    }
}
