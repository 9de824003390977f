/*
 * Lists the texts of the game by group and lets the user change their language in a bar or in a
 * popup. TextList applies the stored language when it wakes, then adds a section for each
 * TextGroup value and a row for each key in that group's table. The rows are not rebuilt after a
 * change of language, so their labels have to update themselves, and the steps check for the new
 * texts. The bar does not follow a choice made in the popup by itself, so OpenPopup refreshes it
 * after the popup has closed.
 */
using System.Collections;
using DataSystem.Language;
using Nimbrel.LocalizationSystem;
using UI.LanguageSelector;
using Vantoria.Content.UI;

namespace Vantoria.Gallery;

/// <summary>Gallery page with all texts of the game, in the language that the user selects.</summary>
public static class LanguagesPage
{
    [Scene("Gallery/languages"), Tile("ui/flag_vi", GalleryPart.Data)]
    public static readonly SceneTemplate Scene = new(() =>
    [
        new SceneObject("page")
        {
            new GalleryPage
            {
                About = "All texts, read from the encrypted database. Choose a language.",
                Steps =
                [
                    new("Vietnamese", () => Choose("vi", "Khó")),
                    new("English", () => Choose("en", "Hard")),
                    new("choose in the popup", ChooseInPopup),
                ],
            },
        },
        new SceneObject("screen")
        {
            new Canvas(),
            Shelf.Backdrop("space_indigo"),
            new SceneObject("texts") { UiRect.Fill(), new TextList() },
            Kit.Panel("panel_dark", UiRect.Fill(-20f, 1064f, -20f, GalleryFrame.Height), Choice(),
                Kit.RoundButton("icon/globe", () => Scenes.Find<TextList>()!.StartRoutine(OpenPopup()),
                    at: UiRect.At(Align.Right, -36f, 0f, 88f, 92f))),
        },
    ]);

    private static SceneObject Choice()
    {
        var languages = new SceneObject("languages")
        {
            UiRect.Fill(34f, 12f, 140f, 12f), new HorizontalLayout { Align = Align.Center, Spacing = 24f, ChildWidth = ChildSize.Expand },
        };
        // The selector needs the object that it is attached to, so the object is created first and
        // the selector added afterwards.
        return languages.With(LanguageSelectorLook.Selector(languages));
    }

    /// <summary>Opens the language popup, then refreshes the page's buttons to mark the new choice.</summary>
    private static IEnumerator OpenPopup()
    {
        var popup = ViewResources.Instance.GetViewForce("language")!;
        popup.Open();
        yield return popup.WaitClosed();
        var languages = Scenes.Find<Canvas>()!.Object.Find("panel_dark/languages")!;
        // Switching the object off and on makes its components go through being enabled again,
        // which renews the marks. Without the first line, the second would change nothing.
        languages.Active = false;
        languages.Active = true;
    }

    private static IEnumerator ChooseInPopup()
    {
        // Runs beside this step, because OpenPopup ends only after the popup is closed below. It
        // has to start first, since it fetches and opens the popup that the next line looks up.
        Scenes.Find<TextList>()!.StartRoutine(OpenPopup());
        var popup = ViewResources.Instance.GetView("language")!;
        yield return popup.WaitOpened();
        var row = popup.Object.GetAllInChildren<LanguageItemUI>().First(x => x.languageId == "vi");
        row.ButtonAttached.Click();
        yield return new WaitRealSeconds(0.5f);
        Expect.That(row.imageSelected.Active, "the chosen language to be marked");
        // The popup is still open here, so its own title must have changed along with the choice.
        Expect.Equal("Ngôn ngữ", popup.Object.Find("content/title")!.Require<Label>().Text, "the popup's title");
        popup.Close();
        yield return popup.WaitClosed();
    }

    private static IEnumerator Choose(string language, string expected)
    {
        // Takes the same path as a user's click on the bar. After one frame the choice must be
        // stored and at least one label must show the expected word, so a language that is saved
        // but not displayed fails the step.
        Scenes.FindAll<LanguageItemUI>().First(x => x.languageId == language).ButtonAttached.Click();
        yield return null;
        Expect.Equal(language, LanguageDI.GetLanguageIdSelected(), "the stored language");
        Expect.That(Scenes.FindAll<Label>().Any(x => x.Text == expected), $"a label with \"{expected}\"");
    }

    /// <summary>Lists all texts in the language that is selected in the save.</summary>
    private sealed class TextList : Component
    {
        protected override void OnWake()
        {
            // Must come before the rows are built, so that their labels start in the stored
            // language.
            LanguageDI.ApplyLanguageSelected();
            Object.Add(Kit.List(UiRect.Fill(0f, 0f, 0f, 216f),
                new VerticalLayout { Spacing = 20f, Padding = new Padding(24f, 28f), ChildWidth = ChildSize.Expand }));
            var content = Object.Find("list/content")!;
            foreach (var group in Enum.GetValues<TextGroup>()) content.Add(Section(group));
        }

        private static SceneObject Section(TextGroup group)
        {
            var section = Shelf.Section(group.ToString());
            // The table's name is the group's name in lower case, so each TextGroup value needs a
            // table of that name. SQL takes no parameter for a table name, which is why it is part
            // of the query text.
            var table = LocalizationProviderSqliteDB.DBManager.GetData($"SELECT key FROM [{group.ToString().ToLowerInvariant()}]");
            foreach (var row in table.Rows) section.Add(Row((string)row["key"], group));
            return section;
        }

        /// <summary>
        /// The label gets the key and the group, not a finished string, so it can look up its text
        /// again in another language.
        /// </summary>
        private static SceneObject Row(string key, TextGroup group) =>
            new SceneObject("row") { new UiRect(), new VerticalLayout { ChildWidth = ChildSize.Expand } }.With(
            Kit.Note($"{key}", 18f),
            Kit.Text(new(key, group), 28f, align: Align.Left));
    }
}
