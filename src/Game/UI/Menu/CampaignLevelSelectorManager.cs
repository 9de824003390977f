using Nimbrel.UI;

namespace Vantoria.UI;

/// <summary>The campaign map: a path with a button for each level.</summary>
public sealed class CampaignLevelSelectorManager : Component
{
    private static readonly Vector2 BossPlace = new(137f, 51f);
    private const float BossScale = 0.7f;

    public required ViewAnim viewAnim { get; init; }

    /// <summary>Contains the level buttons, in order.</summary>
    public required SceneObject listLevelContainer { get; init; }

    /// <summary>The path. It has a point for each level.</summary>
    public required LineRendererUI lineRendererUI { get; init; }

    public required Label textTotalStarReached { get; init; }
    public required Material bossPreviewLockedMaterial { get; init; }

    public List<ButtonLevelUI> listButtonLevelUI { get; private set; } = [];

    public static void ButtonLevelOnClick(ButtonLevelUI buttonLevelUI) => PopupPreCampaignBattleManager.ShowForLevel(buttonLevelUI.Level);

    protected override void OnWake()
    {
        FindButtons();
        foreach (var button in listButtonLevelUI)
        {
            button.button.Clicked.Add(() => ButtonLevelOnClick(button));
            AddBossPreview(button);
        }
        viewAnim.ViewEvent.OnOpen.Add(_ => Refresh());
    }

    private void FindButtons()
    {
        // Include buttons whose parents are still inactive, but not buttons that are inactive themselves.
        listButtonLevelUI = listLevelContainer.GetAllInChildren<ButtonLevelUI>(includeInactive: true).FindAll(button => button.Object.Active);
        for (var i = 0; i < listButtonLevelUI.Count; i++) listButtonLevelUI[i].Level = i + 1;
        lineRendererUI.lineConfig.SetPoints([.. listButtonLevelUI.Select(button => button.Object.Rect!.AnchoredPosition)]);
    }

    private void Refresh()
    {
        FindButtons();
        foreach (var button in listButtonLevelUI)
        {
            button.SetUnlocked(CampaignLevelDI.MaxLevelCanPlay >= button.Level);
            button.SetStar(CampaignLevelDI.GetStarReachedOfLevel(button.Level));
        }
        textTotalStarReached.Text = $"{CampaignLevelDI.GetTotalStarReached()}/{CampaignLevelDI.GetTotalStarCanReach()}";
    }

    private void AddBossPreview(ButtonLevelUI button)
    {
        if (BossLevels.GetBossId(button.Level) is not { } boss || BossPreview.Create(boss, button.Object) is not { } preview) return;
        preview.Transform.LocalScale = new Vector2(BossScale);
        preview.Rect!.AnchoredPosition = BossPlace;
        BossModeSelectorManager.SetupPreviewColor(preview, CampaignLevelDI.MaxLevelCanPlay >= button.Level, bossPreviewLockedMaterial);
    }
}

/// <summary>The button of one level on the map.</summary>
public sealed class ButtonLevelUI : Component
{
    public required Button button { get; init; }
    public required Label textLevel { get; init; }
    public required List<Image> listStarImage { get; init; }
    public List<Image> listImageWantGray { get; init; } = [];
    public Material? sharedMaterialGrey { get; init; }

    public int Level
    {
        get;
        set => textLevel.Text = (field = value).ToString();
    } = 1;

    public void SetStar(int numberStar)
    {
        for (var i = 0; i < listStarImage.Count; i++) listStarImage[i].Object.Active = i < numberStar;
    }

    public void SetUnlocked(bool unlocked)
    {
        button.Interactable = unlocked;
        foreach (var image in listImageWantGray) image.Material = unlocked ? null : sharedMaterialGrey;
    }
}
