using Game.Tests.Gallery;
using HouseAds;
using Nimbrel.TutorialSystem;
using Vantoria.Pilot;
using Vantoria.Tutorial;

namespace Game.Tests.Tutorial;

/// <summary>Simulates the first minutes of new players, including simulated crashes of the game.</summary>
public sealed class FirstMinutesTests
{
    // Set by environment variables, such as VANTORIA_FIRST for the number of players.
    private static readonly int PlayerCount = Number("VANTORIA_FIRST", 0), Seed = Number("VANTORIA_SEED", 1);

    private static int Number(string variable, int otherwise) =>
        int.TryParse(Environment.GetEnvironmentVariable(variable), out var number) ? number : otherwise;

    /// <summary>Copies the running game's save files, to simulate a restart after a crash. Returns the new folder.</summary>
    private static string CopySaveFiles(string folder)
    {
        // Give the game time to finish writing. If a file still disappears during the copy, try again.
        for (var attempts = 0; ; attempts++)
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
            catch (IOException) when (attempts < 50)
            {
                Directory.Delete(copy, recursive: true);
            }
        }
    }

    /// <summary>Starts the game as a player does. Returns the name of the first scene in which the player can do something.</summary>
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
    public void New_players_never_get_stuck_whatever_they_tap()
    {
        var players = Math.Max(PlayerCount, 1);
        for (var seed = Seed; seed < Seed + players; seed++) Play(seed, PlayerCount > 0 ? 600f : 150f);
    }

    private static void Play(int seed, float seconds)
    {
        var (random, story) = (new Random(seed), new List<string>());
        var folder = Directory.CreateTempSubdirectory("vantoria-first-").FullName;
        for (var played = 0f; played < seconds;)
        {
            using var host = new Host(seed, folder);
            var isNew = TutorialDI.GetLastTutorialCompleted(TutorialDI.DefaultCategory).Length == 0;
            story.Add($"{played:0}: {StartGame(host)}");
            Assert.Equal(isNew ? TutorialModeManager.SceneName : MainMenuManager.SceneName, Scenes.Current.Name);
            using var ledger = new Ledger();
            var player = new PlayerMonkey(host, ledger, random.Next());
            player.PlayUntil(random.Next(20, 200));
            if (random.Next(2) == 0) player.GoHome();
            played += player.Seconds;
            Assert.True(
                player.Faults.Count == 0, $"Seed {seed}, {string.Join(", ", story)}\n{string.Join("\n", player.Faults)}\n{player.LastActions}");
            var next = CopySaveFiles(folder);
            host.Dispose();
            Directory.Delete(folder, recursive: true);
            folder = next;
        }
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public void After_the_first_defeat_the_player_upgrades_the_ship_and_reaches_the_next_battle_in_ten_taps()
    {
        using var host = new Host();
        StartGame(host);
        TutorialModeManager.PlayFirstCampaignLevel();
        Tap("Fight", Fight);
        Assert.True(host.RunUntil(HasFired), "The first battle never began.");
        Scenes.Find<CampaignModeManager>()!.LoseLevel();

        Tap("the way to the map", () => GetVisible(Scenes.Find<PopupLoseManager>()?.buttonHome));
        Tap("Collect in the daily reward", () => GetVisible(Scenes.Find<PopupDailyRewardManager>()?.buttonCollect));
        Tap("the rewards", GetRewardsTitle);
        Tap("Back on the map", () => GetVisible(Scenes.Find<GameModeSelectorManager>()?.Object.Get<BackableTriggerButtonBack>()?.buttonBack));
        Tap("the highlighted way to the hangar", GetHighlighted);
        Tap("the highlighted upgrade", GetHighlighted);
        Assert.Equal(2, ShipDI.GetShipDataUnlocked(ShipDI.defaultShipId)!.powerLevel);
        Tap("Home", () => GetVisible(MainMenuManager.Instance!.viewTab.GetTab("home")!.button));
        Tap("Play", () => GetVisible(Scenes.Find<HomeViewManager>()?.buttonPlay));
        Tap("the highlighted level", GetHighlighted);
        Tap("Fight", Fight);
        Assert.True(host.RunUntil(HasFired, atMostSeconds: 5), "The next battle never began.");
        Assert.Empty(host.Errors);

        void Tap(string what, Func<UiRect?> find)
        {
            Assert.True(host.RunUntil(() => find() is not null, atMostSeconds: 3), $"Cannot tap {what}: {Fingers.DescribeLocation()}.");
            // Simulate the player's reaction time.
            host.Run(0.7);
            host.Tap(find()!.ScreenPosition);
        }

        static UiRect? GetHighlighted() => Scenes.Find<TutorialHighlighter>() is { IsBusy: true } light ? light.currentHighlightObjectClone : null;

        static UiRect? GetRewardsTitle() =>
            Scenes.Find<PopupRewardsReceivedManager>() is { viewAnim.IsOpened: true } popup ? popup.textTitle.Object.Rect : null;

        static UiRect? Fight() => GetVisible(Scenes.Find<PopupPreCampaignBattleManager>()?.buttonFight);

        static UiRect? GetVisible(Button? button) => Fingers.FirstSeen(button)?.Object.Rect;

        static bool HasFired()
        {
            if (Scenes.Find<CampaignModeManager>() is null) return false;
            var shots = new List<Collider>();
            ScreenInWorld.Instance.OverlapInScreenAll(LayerLibrary.PlayerBulletMask, shots);
            return shots.Count > 0;
        }
    }

    [Fact]
    public void The_first_battle_pays_its_reward_exactly_once_even_if_the_game_is_killed()
    {
        var copies = new List<(string Folder, string When)>();
        using (var host = new Host())
        {
            void AddCopy(string when) => copies.Add((CopySaveFiles(App.DataFolder), when));

            StartGame(host);
            AddCopy("before the first touch");
            Input.FeedTouch(0, TouchPhase.Began, new Vector2(360f, 300f));
            bool IsWon() => Scenes.Find<BattleModeManager>()!.battleState == BattleState.Win;
            host.RunUntil(() =>
            {
                foreach (var enemy in Scenes.FindAll<EnemyDead>()) enemy.Dead(PlayerShipSingleton.GetShipObject(0));
                return IsWon();
            }, atMostSeconds: 200);
            Assert.True(IsWon());
            AddCopy("while the ship leaves");
            var win = Scenes.Find<PopupWinManager>(includeInactive: true)!;
            while (MoneyDI.Coin < 10050f) host.Frame();
            AddCopy("as it is paid");
            host.RunUntil(() => win.IsOpened);
            AddCopy("on the win popup");
            win.buttonHome.Click();
            host.RunUntil(() => Scenes.Current.Name == MainMenuManager.SceneName);
            AddCopy("in the menu");
        }

        foreach (var (folder, when) in copies)
        {
            using (var host = new Host(dataFolder: folder))
            {
                var scene = StartGame(host);
                var expected = copies.FindIndex(x => x.Folder == folder) < 2
                    ? (TutorialModeManager.SceneName, 10000f)
                    : (MainMenuManager.SceneName, 10100f);
                Assert.True(expected == (scene, MoneyDI.Coin), $"Killed {when}: {scene}, {MoneyDI.Coin} coins.");
                Assert.Empty(host.Errors);
            }
            Directory.Delete(folder, recursive: true);
        }
    }
}
