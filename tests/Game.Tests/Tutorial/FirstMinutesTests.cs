using Game.Tests.Gallery;
using HouseAds;
using Nimbrel.TutorialSystem;
using Vantoria.Pilot;
using Vantoria.Tutorial;

namespace Game.Tests.Tutorial;

/// <summary>
/// The first minutes of new players, whose game ends without a word now and then. VANTORIA_FIRST lets so many monkeys play ten minutes each,
/// VANTORIA_SEED gives the first of them another character.
/// </summary>
public sealed class FirstMinutesTests
{
    private static readonly int Monkeys = Number("VANTORIA_FIRST", 0), Seed = Number("VANTORIA_SEED", 1);

    private static int Number(string variable, int otherwise) =>
        int.TryParse(Environment.GetEnvironmentVariable(variable), out var number) ? number : otherwise;

    /// <summary>What a game that ends now would leave behind.</summary>
    private static string Cut(string folder)
    {
        // No copy can catch the writer in the middle as an end does; it works in real time, and rests when all is written.
        for (var tries = 0; ; tries++)
        {
            Thread.Sleep(150);
            var copy = Directory.CreateTempSubdirectory("vantoria-cut-").FullName;
            try
            {
                foreach (var file in Directory.EnumerateFiles(folder, "*", SearchOption.AllDirectories))
                {
                    var to = Path.Combine(copy, Path.GetRelativePath(folder, file));
                    Directory.CreateDirectory(Path.GetDirectoryName(to)!);
                    File.Copy(file, to);
                }
                return copy;
            }
            catch (IOException) when (tries < 50)
            {
                Directory.Delete(copy, recursive: true);
            }
        }
    }

    /// <summary>Starts the game as the program does, and answers the first scene that is the player's.</summary>
    private static string StartGame(Host host)
    {
        Start.Install();
        FrameRenderer.Backend = new CountingBackend();
        App.RefreshRate = 60;
        PersistentObjects.Install();
        Scenes.Load(Boot.SceneName);
        bool HasBegun()
        {
            if (Scenes.Find<HouseAdView>() is { buttonClose.Object.ActiveInHierarchy: true } ad) ad.Close();
            return Scenes.Current.Name is not (Boot.SceneName or "empty") && SceneTransitioner.Default.viewAnimAttached.IsClosed;
        }

        Assert.True(host.RunUntil(HasBegun, atMostSeconds: 60) || host.RunUntilDone(HasBegun),
            $"Stuck in {Scenes.Current.Name}: {string.Join("\n", host.Errors)}");
        return Scenes.Current.Name;
    }

    [Fact]
    public void New_players_are_never_stuck_whatever_they_do()
    {
        var monkeys = Math.Max(Monkeys, 1);
        for (var seed = Seed; seed < Seed + monkeys; seed++) Play(seed, Monkeys > 0 ? 600f : 150f);
    }

    private static void Play(int seed, float seconds)
    {
        var (chance, story) = (new Random(seed), new List<string>());
        var folder = Directory.CreateTempSubdirectory("vantoria-first-").FullName;
        for (var played = 0f; played < seconds;)
        {
            using var host = new Host(seed, folder);
            var isNew = TutorialDI.GetLastTutorialCompleted(TutorialDI.DefaultCategory).Length == 0;
            story.Add($"{played:0}: {StartGame(host)}");
            Assert.Equal(isNew ? TutorialModeManager.SceneName : MainMenuManager.SceneName, Scenes.Current.Name);
            using var ledger = new Ledger();
            var player = new PlayerMonkey(host, ledger, chance.Next());
            player.PlayUntil(chance.Next(20, 200));
            if (chance.Next(2) == 0) player.GoHome();
            played += player.Seconds;
            Assert.True(player.Faults.Count == 0, $"Seed {seed}, {string.Join(", ", story)}\n{string.Join("\n", player.Faults)}\n{player.Story}");
            var next = Cut(folder);
            host.Dispose();
            Directory.Delete(folder, recursive: true);
            folder = next;
        }
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public void After_the_first_defeat_a_new_player_upgrades_and_fights_again_with_seven_taps()
    {
        using var host = new Host();
        StartGame(host);
        TutorialModeManager.PlayFirstCampaignLevel();
        Tap("Fight", Fight);
        Assert.True(host.RunUntil(HasFired), "The first battle never began.");
        Scenes.Find<CampaignModeManager>()!.LoseLevel();

        Tap("the lit way to the hangar", Lit);
        Tap("Collect in the daily reward", () => Seen(Scenes.Find<PopupDailyRewardManager>()?.buttonCollect));
        Tap("the rewards", Rewards);
        Tap("the lit upgrade", Lit);
        Assert.Equal(2, ShipDI.GetShipDataUnlocked(ShipDI.defaultShipId)!.powerLevel);
        Tap("Home", () => Seen(MainMenuManager.Instance!.viewTab.GetTab("home")!.button));
        Tap("the lit level", Lit);
        Tap("Fight", Fight);
        Assert.True(host.RunUntil(HasFired, atMostSeconds: 5), "The next battle never began.");
        Assert.Empty(host.Errors);

        void Tap(string what, Func<UiRect?> find)
        {
            Assert.True(host.RunUntil(() => find() is not null, atMostSeconds: 3), $"Nobody can tap {what}: {Fingers.Whereabouts()}.");
            // A player looks first.
            host.Run(0.7);
            host.Tap(find()!.OnScreen);
        }

        static UiRect? Lit() => Scenes.Find<TutorialHighlighter>() is { IsBusy: true } light ? light.currentHighlightObjectClone : null;

        static UiRect? Rewards() =>
            Scenes.Find<PopupRewardsReceivedManager>() is { viewAnim.IsOpened: true } popup ? popup.textTitle.Object.Rect : null;

        static UiRect? Fight() => Seen(Scenes.Find<PopupPreCampaignBattleManager>()?.buttonFight);

        static UiRect? Seen(Button? button) => Fingers.FirstSeen(button)?.Object.Rect;

        static bool HasFired()
        {
            if (Scenes.Find<CampaignModeManager>() is null) return false;
            var shots = new List<Collider>();
            ScreenInWorld.Instance.OverlapInScreenAll(LayerLibrary.PlayerBulletMask, shots);
            return shots.Count > 0;
        }
    }

    [Fact]
    public void Whoever_is_cut_off_goes_on_where_it_makes_sense_and_is_paid_once()
    {
        var cuts = new List<(string Folder, string When)>();
        using (var host = new Host())
        {
            void CutNow(string when) => cuts.Add((Cut(App.DataFolder), when));

            StartGame(host);
            CutNow("before the first touch");
            Input.FeedTouch(0, TouchPhase.Began, new Vector2(360f, 300f));
            bool IsWon() => Scenes.Find<BattleModeManager>()!.battleState == BattleState.Win;
            host.RunUntil(() =>
            {
                foreach (var enemy in Scenes.FindAll<EnemyDead>()) enemy.Dead(PlayerShipSingleton.GetShipObject(0));
                return IsWon();
            }, atMostSeconds: 200);
            Assert.True(IsWon());
            CutNow("while the ship leaves");
            var win = Scenes.Find<PopupWinManager>(includeInactive: true)!;
            while (MoneyDI.Coin < 10050f) host.Frame();
            CutNow("as it is paid");
            host.RunUntil(() => win.IsOpened);
            CutNow("on the win popup");
            win.buttonHome.Click();
            host.RunUntil(() => Scenes.Current.Name == MainMenuManager.SceneName);
            CutNow("in the menu");
        }

        foreach (var (folder, when) in cuts)
        {
            using (var host = new Host(dataFolder: folder))
            {
                var scene = StartGame(host);
                var expected = cuts.FindIndex(x => x.Folder == folder) < 2
                    ? (TutorialModeManager.SceneName, 10000f)
                    : (MainMenuManager.SceneName, 10100f);
                Assert.True(expected == (scene, MoneyDI.Coin), $"Cut off {when}: {scene}, {MoneyDI.Coin} coins.");
                Assert.Empty(host.Errors);
            }
            Directory.Delete(folder, recursive: true);
        }
    }
}
