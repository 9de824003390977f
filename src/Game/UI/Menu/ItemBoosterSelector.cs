using Nimbrel.GroupButtonSystem;
using Nimbrel.LocalizationSystem;
using Nimbrel.ToastSystem;

namespace Vantoria.UI;

/// <summary>Lets the player select boosters for a battle. The selection is kept for the next one.</summary>
public sealed class ItemBoosterSelector : Component
{
    /// <summary>Ids of the selected boosters, in the order in which they were selected.</summary>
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
            listItemBoosterSelected.Add(GetId(button));
            ShopSounds.Equipped.Play();
        });
        groupButtonItemBooster.m_event.m_OnUnSelected.Add(button => listItemBoosterSelected.Remove(GetId(button)));
    }

    protected override void OnEnabled()
    {
        itemBoosterContainer.Transform.DestroyAllChildImmediate();
        foreach (var row in BoosterTable.Rows)
        {
            var cell = itemBoosterUiTemplate.Create(parent: itemBoosterContainer);
            cell.SetId(row.Id);
            if (!listItemBoosterSelected.Contains(row.Id)) continue;
            if (IsAvailable(row.Id)) groupButtonItemBooster.Select_NoFireEvent((ElementButton)cell.ButtonAttached!);
            else listItemBoosterSelected.Remove(row.Id);
        }
    }

    private static string GetId(ElementButton button) => button.Object.Require<ItemBoosterUI>().id;

    private static bool IsAvailable(string boosterId) => BoosterDI.IsUseFree(boosterId) || GameItemDI.GetAmountInt(boosterId) > 0;

    private void GroupButtonItemBooster_OnSelect(ElementButton button)
    {
        var id = GetId(button);
        var required = BoosterTable.GetCampaignLevelRequired(id);
        if (CampaignLevelDI.MaxLevelCompleted < required)
        {
            button.IsCancelEventSelect = true;
            ToastMultiple.Show_L_UI("thong bao mo khoa level x de su dung item nay", required + 1);
            return;
        }
        if (IsAvailable(id)) return;
        button.IsCancelEventSelect = true;
        PopupBuyBoosterManager.Show(id).ViewAnim.ViewActionOnce.OnClose += _ =>
        {
            if (GameItemDI.GetAmountInt(id) > 0 && button.IsAlive()) groupButtonItemBooster.Select(button);
        };
    }
}

/// <summary>UI of one booster, with the amount that the player owns.</summary>
public sealed class ItemBoosterUI : GameItemUI
{
    public required SceneObject lockMark { get; init; }

    /// <summary>Localised text in which {0} is the campaign level that unlocks the booster.</summary>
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
