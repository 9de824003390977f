namespace Vantoria.Gallery;

/// <summary>Every level of the campaign, to be played with what a typical player owns when he gets there.</summary>
public static class CampaignPage
{
    public const string SceneName = "Gallery/campaign";

    [Scene(SceneName), Tile("item/battle", GalleryPart.Battle)]
    public static readonly SceneTemplate Scene = new(() =>
    [
        new SceneObject("page") { new GalleryPage { About = "Choose a level. The button beside it makes it harder." } },
        Shelf.Of("space_indigo", Shelf.Section("Levels", Shelf.Grid(4, 96f, [.. Levels().Select(LevelButton)]))),
    ]);

    private static IEnumerable<int> Levels() => CampaignBattleTable.Rows.Select(row => row.Level).Distinct();

    private static SceneObject LevelButton(int level) => Kit.Button($"{level}", () => CampaignTrial.Play(level), Tone.Blue, UiRect.Center(140f, 96f));
}
