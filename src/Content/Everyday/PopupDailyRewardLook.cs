namespace Vantoria.Content.UI;

/// <summary>Builds the popup with the calendar of login rewards.</summary>
public static class PopupDailyRewardLook
{
    internal static MenuEntry Entry => new("login", "item/calendar", () => PopupDailyRewardManager.OpenStatic())
    {
        Caption = () => new UiText("day x", LoginReward.DayOfToday), Dot = new(DailyRewardDI.IsCanReceiveToday),
    };

    [Template("View/daily reward")]
    public static readonly Template<PopupDailyRewardManager> View = new(() =>
    {
        var list = Kit.List(UiRect.Fill(14f, 217f, 14f, 92f),
            new GridLayout { Columns = 4, CellSize = new(138f, 168f), Spacing = new(12f), Padding = new Padding(18f, 20f), Align = Align.Top })
            .WithSoftEnd(height: 22f);
        var doubleButton = Kit.AdsButton("collect x2", at: UiRect.At(Align.BottomLeft, 28f, 50f, 272f, 124f), size: 34f);
        var collect = Kit.Button("collect", at: UiRect.At(Align.BottomRight, -28f, 50f, 324f, 124f), size: 48f);
        foreach (var button in new[] { doubleButton, collect }) button.Add(new FadesWhileDisabled());
        var popup = Kit.Popup("daily reward", 664f, 1046f, list, doubleButton, collect);
        return popup.With(new PopupDailyRewardManager
        {
            viewAnim = popup.Require<ViewAnim>(),
            scrollRectItemUi = list.Require<ScrollView>(),
            itemUiContainer = list.Find("content")!,
            makeItemUi = Day,
            buttonCollect = collect.Require<Button>(),
            buttonCollectX2 = doubleButton.Require<Button>(),
        });
    });

    private static DailyRewardItemUI Day(DailyRewardRow row)
    {
        var isChest = GameItemTable.GetType(row.Item.id) is GameItemType.Chest or GameItemType.ChestEvolutionStone;
        var icon = GameItemTable.GetIcon(row.Item.id);
        var cell = Kit.RewardCell(isChest ? Tone.Violet : Tone.Blue, icon, $" ", new UiText("day x", row.Day));
        var vip = Kit.Text($"x2", 27f, UiRect.At(Align.TopRight, -10f, -34f, 40f, 30f), Color.Hex("#8dff6a")).Named("vip");
        var tomorrow = Kit.Group("tomorrow", UiRect.Fill(), Kit.Mark("frame_lit", 12f),
            Kit.Text("tomorrow", 27f, UiRect.Along(Align.Top, 34f, inset: 8f, margin: 4f), Color.Hex("#8dff7a")));
        var caption = cell.Find("face/caption")!;
        var day = new DailyRewardItemUI
        {
            textAmount = cell.Find("face/amount")!.Label(), markVip = vip, showStatus = status => cell.Show(status),
            showTomorrow = isTomorrow => (tomorrow.Active, caption.Active) = (isTomorrow, !isTomorrow),
        };
        cell.With(tomorrow, vip, day);
        return day;
    }
}
