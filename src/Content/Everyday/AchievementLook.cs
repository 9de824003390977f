using Vantoria.Missions;

namespace Vantoria.Content.UI;

/// <summary>The achievements tab of the missions page. Unlike daily missions, achievements are never reset.</summary>
public static class AchievementLook
{
    [Template("View/achievement")]
    public static readonly Template<AchievementViewManager> View = new(() =>
    {
        var view = Kit.PageView();
        var list = MissionsLook.List(UiRect.Fill());
        return Kit.Page("achievements", view, list,
            new AchievementViewManager { viewAnim = view, rowUiContainer = list.Find("content")!, rowUiTemplate = GoalRowLook.Achievement });
    });
}
