/*
 * Lists the keys of the remote configuration and rebuilds the list when the fetch finishes.
 * KeyList fills its rows once at the start, with the values known by then, and again from the
 * callback of the fetch. The page's step waits for the fetch too, then checks its result and
 * compares the number of rows with the number of keys.
 */
using System.Collections;
using Nimbrel.RemoteConfigSystem;

namespace Vantoria.Gallery;

/// <summary>Gallery page with all keys of the remote configuration, their values, and whether they were fetched.</summary>
public static class ConfigurationPage
{
    [Scene("Gallery/configuration"), Tile("icon/settings", GalleryPart.Data)]
    public static readonly SceneTemplate Scene = new(() =>
    [
        new SceneObject("page")
        {
            new TestRemoteConfig(),
            new GalleryPage
            {
                About = "Every configuration key with its value. Put a file remote-config.json into the data folder to change some.",
                Steps = [new("wait for the fetch", WaitForFetch)],
            },
        },
        new SceneObject("configuration") { new RemoteConfigManager() },
        new SceneObject("screen")
        {
            new Canvas(),
            Shelf.Backdrop("space_indigo"),
            Kit.List(UiRect.Fill(0f, 0f, 0f, 110f),
                new VerticalLayout { Spacing = 14f, Padding = new Padding(24f, 28f), ChildWidth = ChildSize.Expand }, new KeyList()),
        },
    ]);

    private static IEnumerator WaitForFetch()
    {
        var fetch = RemoteConfigManager.WaitFetchConfigFinished(5f);
        yield return fetch;
        Expect.Equal(FetchResult.Success, fetch.Result, "the result of the fetch");
        // Another frame lets the callback of KeyList rebuild its rows, whichever of the two
        // waiters is told first.
        yield return null;
        Expect.That(Scenes.Find<KeyList>()!.Object.Children.Count == RemoteConfigManager.Keys.Count(), "a row for each key");
    }

    private sealed class KeyList : Component
    {
        protected override void OnStart()
        {
            Show();
            RemoteConfigManager.WaitFetchConfigFinished().OnFinish(_ => Show());
        }

        private void Show()
        {
            // The fetch can finish after the page was closed, and the callback then reaches a
            // destroyed component.
            if (!this.IsAlive()) return;
            // The old rows must be gone before new ones are added, or the count that WaitForFetch
            // checks would be too high. The copy made by ToArray lets the loop go on while rows
            // leave the list.
            foreach (var row in Object.Children.ToArray()) row.DestroyNow();
            foreach (var key in RemoteConfigManager.Keys)
            {
                var isFetched = RemoteConfigManager.IsFetched(key);
                Object.Add(Kit.Panel("panel_inner", UiRect.Center(660f, 96f),
                    Kit.Note($"{key}", 23f, UiRect.Fill(28f, 8f, 270f, 4f)),
                    Kit.Text($"{RemoteConfigManager.GetValue<object>(key)}", 34f, UiRect.At(Align.Right, -200f, 2f, 280f, 84f), align: Align.Right),
                    Kit.Panel(isFetched ? "slot_green" : "slot_grey", UiRect.At(Align.Right, -20f, 0f, 150f, 52f),
                        Kit.Text($"{(isFetched ? "fetched" : "default")}", 24f))));
            }
        }
    }
}
