using Nimbrel.LocalizationSystem;

namespace Vantoria.UI;

/// <summary>Popup that is shown before a stage of endless mode.</summary>
public sealed class PopupPreEndlessBattleManager : PopupPreBattle
{
    private int stage = 1;

    public required TextLabelLocalization textButtonFight { get; init; }

    protected override int Energy => EndlessStageTable.GetEnergy(stage);
    protected override string Where => "popup pre endless battle";
    protected override string BattleScene => BattleScenes.EndlessMode;

    public static PopupPreEndlessBattleManager ShowForStage(int stage)
    {
        var popup = ViewResources.Instance.Require<PopupPreEndlessBattleManager>(ViewIdLibrary.preEndlessBattle);
        popup.Show(stage);
        return popup;
    }

    public void Show(int stage)
    {
        this.stage = stage;
        textTitle.SetParameters(stage);
        textButtonFight.SetParameters(Energy);
        viewAnim.Open();
    }

    protected override void SelectBattle() => GlobalVariable.endlessStageSelected = stage;
}
