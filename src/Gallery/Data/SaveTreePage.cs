using System.Collections;

namespace Vantoria.Gallery;

/// <summary>Gallery page with an editor for save data and a list of its files.</summary>
public static class SaveTreePage
{
    [Scene("Gallery/save tree"), Tile("item/chest_2", GalleryPart.Data)]
    public static readonly SceneTemplate Scene = new(() =>
    {
        var view = new SaveTreeView();
        return
        [
            new SceneObject("page")
            {
                new GalleryPage
                {
                    About = "Tap a node, then add, change or delete. Everything survives a restart of the game.",
                    Steps =
                    [
                        new("add a branch, which creates its file", () => GrowBranch(view)),
                        new("restart without losing data", () => Restart(view)),
                        new("delete the branch, which deletes its file", () => CutBranch(view)),
                    ],
                },
            },
            new SceneObject("screen")
            {
                new Canvas(),
                Shelf.Backdrop("space_indigo"),
                Kit.Group("body", UiRect.Fill(0f, 0f, 0f, GalleryFrame.Height + 8f), view.Build()),
            },
        ];
    });

    private static IEnumerator GrowBranch(SaveTreeView view)
    {
        var branch = view.Tree["step"];
        branch["value"].IntValue = 7;
        view.Select(branch);
        yield return new WaitUntil(() => File.Exists(view.FileOf(branch)));
    }

    private static IEnumerator Restart(SaveTreeView view)
    {
        var before = view.Tree["step"].ToJson();
        var opened = view.Opened.IntValue;
        view.Restart();
        yield return null;
        Expect.Equal(before, view.Tree["step"].ToJson(), "the branch after the restart");
        Expect.Equal(opened + 1, view.Opened.IntValue, "the number of openings");
    }

    private static IEnumerator CutBranch(SaveTreeView view)
    {
        var branch = view.Tree["step"];
        var file = view.FileOf(branch);
        view.Select(branch);
        view.Delete();
        yield return new WaitUntil(() => !File.Exists(file));
        Expect.That(!view.Tree.HasChild("step"), "the branch to be deleted");
    }
}
