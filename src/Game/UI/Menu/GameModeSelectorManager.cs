using Nimbrel.ToastSystem;
using Nimbrel.ViewTabSystem;

namespace Vantoria.UI;

/// <summary>Lets the player select the game mode: campaign, boss mode or endless mode.</summary>
public sealed class GameModeSelectorManager : Component
{
    public const string campaignTabId = "campaign";
    public const string bossModeTabId = "boss";
    public const string endlessModeTabId = "endless";
    public const int campaignLevelToUnlockBossMode = 5;
    public const int campaignLevelToUnlockEndlessMode = 9;

    private int maxCampaignLevelCompleted;

    static GameModeSelectorManager() => Statics.OnReset(() => openTabOnStart = campaignTabId);

    /// <summary>Id of the tab to show when the view next opens.</summary>
    public static string openTabOnStart { get; private set; } = campaignTabId;

    public required ViewAnim viewAnim { get; init; }
    public required ViewTab viewTab { get; init; }
    public required ButtonGameMode buttonCampaign { get; init; }
    public required ButtonGameMode buttonBossMode { get; init; }
    public required ButtonGameMode buttonEndlessMode { get; init; }

    public static void SetOpenCampaignFirst() => openTabOnStart = campaignTabId;

    public static void SetOpenBossModeFirst() => openTabOnStart = bossModeTabId;

    public static void SetOpenEndlessModeFirst() => openTabOnStart = endlessModeTabId;

    protected override void OnWake()
    {
        viewAnim.ViewEvent.OnOpen.Add(_ => OpenFirstTab());
        // Close the tab's view, so that it is refreshed when it next opens.
        viewAnim.ViewEvent.OnClosed.Add(_ => viewTab.GetCurrentTabInfo()?.view?.CloseInstant());
        viewTab.TabEvent.OnPreOpen.Add(CancelIfLocked);
    }

    protected override void OnEnabled() => maxCampaignLevelCompleted = CampaignLevelDI.MaxLevelCompleted;

    private static int LevelToUnlock(string tabId) => tabId switch
    {
        bossModeTabId => campaignLevelToUnlockBossMode,
        endlessModeTabId => campaignLevelToUnlockEndlessMode,
        _ => 0,
    };

    private void OpenFirstTab()
    {
        viewTab.OpenInstant(openTabOnStart);
        openTabOnStart = campaignTabId;
        buttonCampaign.Show(IsUnlocked(campaignTabId));
        buttonBossMode.Show(IsUnlocked(bossModeTabId));
        buttonEndlessMode.Show(IsUnlocked(endlessModeTabId));
    }

    private bool IsUnlocked(string tabId) => maxCampaignLevelCompleted >= LevelToUnlock(tabId);

    private void CancelIfLocked(PreOpenTabData data)
    {
        if (IsUnlocked(data.tabInfo.id)) return;
        data.cancelOpen = true;
        ToastMultiple.Show_L_UI("thong bao can qua campaign level x de mo khoa che do nay", LevelToUnlock(data.tabInfo.id));
    }
}

/// <summary>The tab button of a game mode. Shows a lock until the mode is unlocked.</summary>
public sealed class ButtonGameMode : Component
{
    public required Button button { get; init; }
    public required SceneObject textTitle { get; init; }
    public required SceneObject imageLock { get; init; }

    public bool unlocked { get; private set; }

    public void Show(bool isUnlocked)
    {
        unlocked = isUnlocked;
        UpdateUI();
    }

    public void UpdateUI()
    {
        textTitle.Active = unlocked;
        imageLock.Active = !unlocked;
    }
}
