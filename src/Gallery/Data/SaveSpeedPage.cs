/*
 * Lists the save benchmarks as rows, each with a button that runs one and a text that shows its
 * times. All rows share one TestSaveGame, whose Times dictionary links the two sides: a test
 * stores its time under a label, and the row looks that label up. The steps run some of the same
 * tests and check that they finish in time.
 */
using System.Collections;
using Nimbrel.SaveGameSystem.Examples;

namespace Vantoria.Gallery;

/// <summary>Gallery page with benchmarks of the save system, one in each row.</summary>
public static class SaveSpeedPage
{
    [Scene("Gallery/save speed"), Tile("item/clock", GalleryPart.Data)]
    public static readonly SceneTemplate Scene = new(() =>
    {
        // Also added to the page as a component below, so the buttons, the texts and the steps all
        // use the same login and the same times.
        var test = new TestSaveGame();
        (string Name, Action Run, string[] Labels)[] rows =
        [
            ("Log out and in", Restart, ["Login time: "]),
            ("10,000 values in one file", test.TestSaveGame10kKey_1File, ["Save 10k key trong 1 file: "]),
            ("100,000 values in 10,000 files", test.TestSaveGame100kKey_10kFile, ["Save 100k key trong 10k file: "]),
            ("10,000 values in 10,000 files", test.TestSaveGame10kKey_10kFile, [TestSaveGame.TenThousandFiles]),
            ("Write 100 levels", test.TestSet100Level, ["Set 100 level: "]),
            ("Read 100 levels", test.TestGet100Level, ["Get 100 level: "]),
            ("Write 10,000 levels", test.TestSet1000Level, ["Set 10000 level: "]),
            ("Read 10,000 levels", test.TestGet1000Level, ["Get 10000 level: "]),
            ("Load 10,000 levels together", test.TestInitialize1000Level, ["Initialize 10000 level: "]),
            ("Read files one by one, and together", ReadFiles, ["Read file normal: ", "Read file parallel: "]),
            ("Encrypt 10,000 strings", test.TestEncryptTypePerformance, ["AES: "]),
            ("To JSON and back", test.TestSimpleJson, ["To Json: ", "From Json: "]),
            ("Write 1,000, 100,000 and a million", test.TestWriteFile, ["Write Small: ", "Write Big: ", "Write Huge: "]),
            ("Read them", test.TestReadFile, ["Read Small: ", "Read Big: ", "Read Huge: "]),
            ("Write them encrypted", test.TestWriteFileWithEncrypt, ["Write Small Encrypt: ", "Write Big Encrypt: ", "Write Huge Encrypt: "]),
            ("Read them encrypted", test.TestReadFileWithDecrypt, ["Read Small Decrypt: ", "Read Big Decrypt: ", "Read Huge Decrypt: "]),
            ("A million as Base64", test.TestBase64Performance, ["To Base 64: "]),
            ("Base64 and binary", test.TestReadBinaryVsBase64, ["Base64: ", "Binary: "]),
            ("Short and long keys", test.TestKeyDaiNgan, ["Key ngắn: ", "Key dài: "]),
            ("Short keys, set and read", test.TestKeyDaiNgan2, ["Set Key Ngắn: ", "Get Key Ngắn: "]),
            ("Cached keys, short and long", test.TestKeyDaiNgan3, ["Get Key Ngắn cached: ", "Get Key Dài cached: "]),
            ("Two threads on one tree", () => test.TestMultiThreadReadWrite(), []),
        ];
        return
        [
            new SceneObject("page")
            {
                test,
                new GalleryPage
                {
                    About = "Tap a row to measure it, in milliseconds. Data in memory loads at once, so log out and in first.",
                    Steps =
                    [
                        new("write, read and load levels", () => Levels(test)),
                        new("two threads use the same tree", () => TwoThreads(test)),
                    ],
                },
            },
            Shelf.Of("space_indigo", Shelf.Section("Save speed", [.. rows.Select(row => Row(test, row.Name, row.Run, row.Labels))])),
        ];

        // Logging out first makes the login load the save again, so that the time covers real
        // loading and not data already in memory.
        void Restart()
        {
            test.Logout();
            test.Login();
        }

        // Runs both ways of reading in one tap, so the row can show the two times side by side.
        void ReadFiles()
        {
            test.TestReadFileNormal();
            test.TestReadFileParallel();
        }
    });

    /// <summary>
    /// The labels must equal the keys in Times exactly, including the colon and the space at the
    /// end, or the row keeps showing a dash.
    /// </summary>
    private static SceneObject Row(TestSaveGame test, string name, Action run, string[] labels)
    {
        var times = Kit.Text($"–", 26f, UiRect.Center(190f, 56f));
        // The text is rebuilt in each frame, so a time appears however late its test ends. With
        // two labels and only the first measured, it reads "12 / –". A row without labels becomes
        // blank.
        return Kit.Group("row", new UiRect(), new HorizontalLayout { Spacing = 12f },
            Kit.Button($"{name}", run, Tone.Blue, UiRect.Center(410f, 60f), size: 24f),
            times.With(new EveryFrame(() => times.Require<Label>().Text = string.Join(" / ",
                labels.Select(label => test.Times.TryGetValue(label, out var time) ? $"{time}" : "–")))));
    }

    /// <summary>
    /// The levels are written before they are read and loaded, so the later tests have data to
    /// find.
    /// </summary>
    private static IEnumerator Levels(TestSaveGame test)
    {
        test.TestSet100Level();
        test.TestGet100Level();
        test.TestInitialize1000Level();
        test.TestSaveGame10kKey_1File();
        yield return null;
        // Each of the four tests above has one label in the table, so Times must already hold one
        // other entry to make five. A time from a different row, tapped earlier, raises the count
        // and fails the check. No time may reach 5 seconds.
        Expect.That(test.Times.Count == 5 && test.Times.Values.All(time => time < 5000), "each measurement to have a time");
    }

    /// <summary>
    /// Yields what the test returns, so the step waits for both threads, whereas the row's button
    /// starts the same test and drops the result. Nothing is compared here.
    /// </summary>
    private static IEnumerator TwoThreads(TestSaveGame test)
    {
        yield return test.TestMultiThreadReadWrite();
        yield return test.WaitTask();
    }
}
