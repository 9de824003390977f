/*
 * Triggers an analytics event, a battle report, a desktop reminder and the store page from
 * buttons, with a live log view above the effects they cause. Three of the actions also run as
 * steps through ExpectLog, which listens to the log and fails if the expected lines do not appear
 * in time. The expected texts repeat values from the actions, so both must be changed together.
 */
using System.Collections;

namespace Vantoria.Gallery;

/// <summary>Gallery page with everything that the game sends to other programs: analytics events, desktop reminders and links.</summary>
public static class ReportsPage
{
    [Scene("Gallery/reports"), Tile("icon/bell", GalleryPart.Data)]
    public static readonly SceneTemplate Scene = new(() =>
    [
        new SceneObject("page")
        {
            new GalleryPage
            {
                About = "Every analytics event is also a log entry. A reminder appears on the desktop while the game is in the background.",
                Steps =
                [
                    new("earn coins", () => ExpectLog(EarnCoins, "Event plus_coin where=gallery, reason=visit, amount=100")),
                    new("win a level", () =>
                        ExpectLog(WinLevel, "Event win_campaign_level_12", "Progression completed Camp_Level_Completed Level12")),
                    new("schedule a reminder", () => ExpectLog(Remind, "Schedule notification: gallery")),
                ],
            },
        },
        GameServices.Create(),
        new SceneObject("screen")
        {
            new Canvas(),
            Shelf.Backdrop("space_indigo"),
            Kit.Panel("panel_dark", UiRect.Fill(24f, 24f, 24f, GalleryFrame.Height + 400f), new Mask(),
                new SceneObject("log") { UiRect.Fill(28f), new LogView(), new Label { Size = 25f, Align = Align.BottomLeft, IsRich = false } }),
            Kit.Group("tries", UiRect.At(Align.Top, 0f, -GalleryFrame.Height - 24f, 660f, 350f),
                new VerticalLayout { Spacing = 18f, Align = Align.Center },
                Kit.Button($"Earn 100 coins", EarnCoins, Tone.Blue, UiRect.Center(560f, 74f)),
                Kit.Button($"Win level 12", WinLevel, Tone.Blue, UiRect.Center(560f, 74f)),
                Kit.Button($"Remind me in 10 seconds", Remind, Tone.Violet, UiRect.Center(560f, 74f)),
                Kit.Button($"Open the store page", OpenStore, Tone.Green, UiRect.Center(560f, 74f))),
        },
    ]);

    /// <summary>
    /// The amount, place and reason all appear in the log line that the first step expects.
    /// </summary>
    private static void EarnCoins() => MoneyDI.PlusCoin(100f, "gallery", "visit");

    /// <summary>
    /// Only reports a victory, without playing a battle. This single report must lead to both lines
    /// that the second step waits for, each naming level 12.
    /// </summary>
    private static void WinLevel() => GlobalStream.Battle.onReport.Emit(new(BattleTurn.Win, GameModeType.Campaign, 12, DifficultType.Easy));

    private static void OpenStore() => OpenAppCrossPlatform.OpenAppMarket(AppInfo.Identifier);

    /// <summary>
    /// The id is the text expected at the end of the log line. The time comes from Clock, so it
    /// follows a replaced clock source. The step checks that the reminder is scheduled, not that it
    /// appears.
    /// </summary>
    private static void Remind() => MobileNotificationCenter.Instance.SendNotification(new()
    {
        id = "gallery", title = "Vantoria", body = "The stars are waiting for you.", fireTime = Clock.Now.AddSeconds(10), showWhenGameRunning = true,
    });

    /// <summary>Runs the action, then waits until the log has a new entry starting with each of the given lines.</summary>
    private static IEnumerator ExpectLog(Action act, params string[] lines)
    {
        // Holds the lines not seen yet. An entry strikes out each line that it starts with, so it
        // may have more text after that, and the order of the entries does not matter.
        var missing = lines.ToList();
        void OnLogWritten(LogEntry entry) => missing.RemoveAll(entry.Text.StartsWith);
        // Attached before the action runs, because an entry may be written during the call itself.
        Log.Written += OnLogWritten;
        try
        {
            act();
            // Analytics start a moment after the launch, once the cloud service is ready.
            var deadline = Environment.TickCount64 + 10_000;
            while (missing.Count > 0 && Environment.TickCount64 < deadline) yield return null;
            // Reached when nothing is missing or after 10 seconds. Comparing the joined rest with
            // an empty text makes a failure name the missing lines.
            Expect.Equal("", string.Join(" / ", missing), "the missing log entries");
        }
        finally
        {
            // Also runs when the action or the check throws, so no handler stays behind to collect
            // entries of later steps.
            Log.Written -= OnLogWritten;
        }
    }
}
