using Nimbrel.LocalizationSystem;

namespace Vantoria.UI;

/// <summary>The boss mode menu. Shows one boss, with a start button for each difficulty.</summary>
public sealed class BossModeSelectorManager : Component
{
    public const int EnergyPerBattle = 5;

    private readonly Dictionary<string, SceneObject> dictBossPreview = [];
    private int currentBossLevel = 1;
    private string bossId = "";
    private bool bossUnlocked;

    /// <summary>True once a battle is paid for and its scene is loading.</summary>
    private bool isLeaving;

    public required ViewAnim viewAnim { get; init; }
    public required ButtonDifficultBossMode buttonEasy { get; init; }
    public required ButtonDifficultBossMode buttonMedium { get; init; }
    public required ButtonDifficultBossMode buttonHard { get; init; }
    public required Button buttonNext { get; init; }
    public required Button buttonPrev { get; init; }
    public required SceneObject bossPreviewHolder { get; init; }
    public required Material bossPreviewLockedMaterial { get; init; }
    public required Label textBossLevel { get; init; }
    public required TextLabelLocalization textBossName { get; init; }

    /// <summary>Localised text in which {0} is the campaign level that unlocks the boss.</summary>
    public required TextLabelLocalization textRequireLevel { get; init; }

    /// <summary>True if the player has completed the campaign level that unlocks this boss.</summary>
    public static bool IsUnlocked(int level) =>
        BossModeTable.GetRowById(level) is { } row && CampaignLevelDI.MaxLevelCompleted >= row.CampaignLevelRequire;

    /// <summary>Id of the selected boss if it is locked, otherwise null.</summary>
    public string? LockedBossId => bossUnlocked ? null : bossId;

    /// <summary>True if an earlier boss can now be fought on a higher difficulty.</summary>
    public bool HasEarlierHarderBoss => BossModeTable.Rows.Exists(row => row.Level < currentBossLevel
        && BossModeDI.GetBossModeLevelSgData(row.Level) is { easyCompleted: true, hardCompleted: false });

    /// <summary>Shows a boss in its own colours, or in black if it is locked.</summary>
    /// <param name="lockedMaterial">Material of a locked boss. Null for the default material.</param>
    public static void SetupPreviewColor(SceneObject preview, bool bossUnlocked, Material? lockedMaterial = null)
    {
        if (BossPreview.Graphic(preview) is not { } look) return;
        (look.Color, look.Material) = bossUnlocked ? (Color.White, null) : (Color.Black, lockedMaterial);
    }

    protected override void OnWake()
    {
        bossPreviewHolder.Transform.DestroyAllChild();
        viewAnim.ViewEvent.OnOpen.Add(_ => GoTo(BossModeDI.GetMinLevelNotComplete()));
        buttonNext.Clicked.Add(() => GoTo(currentBossLevel + 1));
        buttonPrev.Clicked.Add(() => GoTo(currentBossLevel - 1));
        foreach (var difficult in (ButtonDifficultBossMode[])[buttonEasy, buttonMedium, buttonHard])
            difficult.button.Clicked.Add(() => PayAndFight(difficult.difficultType));
    }

    protected override void OnEnabled() => isLeaving = false;

    private void GoTo(int level)
    {
        var (min, max) = (BossModeTable.Rows.Min(row => row.Level), BossModeTable.Rows.Max(row => row.Level));
        currentBossLevel = Math.Clamp(level, min, max);
        buttonNext.Object.Active = currentBossLevel < max;
        buttonPrev.Object.Active = currentBossLevel > min;
        Refresh();
    }

    private void Refresh()
    {
        if (BossModeTable.GetRowByIdWithLog(currentBossLevel) is not { } row) return;
        bossId = row.BossId;
        bossUnlocked = IsUnlocked(currentBossLevel);
        var won = BossModeDI.GetBossModeLevelSgData(currentBossLevel);
        buttonEasy.Show(currentBossLevel, bossUnlocked);
        buttonMedium.Show(currentBossLevel, bossUnlocked && won.easyCompleted);
        buttonHard.Show(currentBossLevel, bossUnlocked && won.mediumCompleted);
        textBossLevel.Text = currentBossLevel.ToString();
        textBossName.SetKey(EnemyTable.GetKeyName(bossId) ?? bossId, TextGroup.Name);
        textRequireLevel.SetParameters(row.CampaignLevelRequire);
        textRequireLevel.Object.Active = !bossUnlocked;
        ShowPreview();
        // Refresh explicitly, because no event is raised when a notification dot or the ship's damage changes.
        Object.Refresh();
    }

    private void ShowPreview()
    {
        foreach (var other in dictBossPreview.Values) other.Active = false;
        if (!dictBossPreview.TryGetValue(bossId, out var preview))
        {
            if (BossPreview.Create(bossId, bossPreviewHolder) is not { } created) return;
            dictBossPreview[bossId] = preview = created;
        }
        SetupPreviewColor(preview, bossUnlocked, bossPreviewLockedMaterial);
        preview.Active = true;
    }

    private void PayAndFight(DifficultType difficult)
    {
        if (isLeaving) return;
        PopupBuyEnergyManager.StartOrOffer(() =>
        {
            if (!isLeaving && !EnergyDI.MinusEnergy(EnergyPerBattle)) return false;
            Fight(difficult);
            return true;
        });
    }

    private void Fight(DifficultType difficult)
    {
        if (isLeaving) return;
        isLeaving = true;
        GlobalVariable.Battle.Clear();
        GlobalVariable.bossLevelSelected = currentBossLevel;
        GlobalVariable.Battle.difficult = difficult;
        GlobalVariable.Battle.SetListItemEquipped([GlobalVariable.StarterShip]);
        SceneTransitioner.Default.LoadSceneAsync(BattleScenes.BossMode);
    }
}

/// <summary>A button that starts the battle on one difficulty, and shows its rewards.</summary>
public sealed class ButtonDifficultBossMode : Component
{
    private int bossLevel;
    private bool unlocked;

    public required Button button { get; init; }
    public required DifficultType difficultType { get; init; }
    public required SceneObject rewardContainer { get; init; }

    /// <summary>Shown in place of the reward once it has been won.</summary>
    public required SceneObject checkmark { get; init; }

    public required Image imageReward { get; init; }
    public required Label textRewardAmount { get; init; }
    public required Label textDroppedAmount { get; init; }
    public required TextLabelLocalization textDropPercent { get; init; }
    public required SceneObject imageOverlay { get; init; }

    public void Show(int level, bool isUnlocked)
    {
        (bossLevel, unlocked) = (level, isUnlocked);
        UpdateUI();
    }

    public void UpdateUI()
    {
        if (BossModeTable.GetRowByIdWithLog(bossLevel) is not { } row) return;
        var won = BossModeDI.GetBossModeLevelSgData(bossLevel);
        checkmark.Active = won.IsCompleted(difficultType);
        rewardContainer.Active = !checkmark.Active;
        if (row.GetReward(difficultType) is { } reward)
        {
            textRewardAmount.Text = $"x{reward.amount:0.##}";
            imageReward.Sprite = GameItemTable.GetIcon(reward.id);
        }
        textDroppedAmount.Text = $"{won.GetGemDropped(difficultType)}/{row.MaxGem}";
        textDropPercent.SetParameters(row.GetDropRate(difficultType));
        imageOverlay.Active = !unlocked;
        button.Interactable = unlocked;
    }
}

/// <summary>Creates the images of bosses for the menus.</summary>
public static class BossPreview
{
    /// <summary>Creates the preview image of a boss. Returns null if the boss has none.</summary>
    public static SceneObject? Create(string bossId, SceneObject parent)
    {
        if (EnemyTable.GetUIPreviewTemplate(bossId) is { } template) return template.CreateObject(parent: parent);
        Log.Error("Boss preview prefab not found: " + bossId);
        return null;
    }

    /// <summary>Returns the graphic to tint in a boss's preview.</summary>
    public static Graphic? Graphic(SceneObject preview)
    {
        if (preview.GetInChildren<Graphic>(includeInactive: true) is { } graphic) return graphic;
        Log.Error("Trên boss preview UI ko có component nào thích hợp để set color", preview);
        return null;
    }
}
