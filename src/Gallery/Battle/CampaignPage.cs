namespace Vantoria.Gallery;

/// <summary>Gallery page for playing any campaign level with a typical player's equipment.</summary>
public static class CampaignPage
{
    public const string SceneName = "Gallery/campaign";

    [Scene(SceneName), Tile("item/map", GalleryPart.Battle)]
    public static readonly SceneTemplate Scene = new(() =>
    [
        new SceneObject("page")
        {
            new GalleryPage { About = "Choose a difficulty and a level. The battle starts at once, with a typical player's equipment." },
        },
        Shelf.Of("space_indigo",
            Shelf.Section("How hard", Kit.Group("difficulties", new UiRect(), new ToggleGroup(),
                new HorizontalLayout { Spacing = 8f, ChildWidth = ChildSize.Expand },
                Tab("Normal", DifficultType.Easy), Tab("Hard", DifficultType.Medium), Tab("Insane", DifficultType.Hard))),
            Shelf.Section("Levels", Shelf.Grid(4, 96f, [.. Levels().Select(LevelButton)]))),
    ]);

    private static SceneObject Tab(string name, DifficultType difficult) => Shelf.Tab(name, isOn =>
    {
        if (isOn) CampaignTrial.difficult = difficult;
    }, isOn: CampaignTrial.difficult == difficult);

    private static IEnumerable<int> Levels() => CampaignBattleTable.Rows.Select(row => row.Level).Distinct();

    private static SceneObject LevelButton(int level) => Kit.Button($"{level}", () => CampaignTrial.Play(level), Tone.Blue, UiRect.Center(140f, 96f));
}
