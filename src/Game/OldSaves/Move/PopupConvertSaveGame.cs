using System.Collections;
using DataSystem.Language;
using Nimbrel.DBManagerSystem;
using Nimbrel.LocalizationSystem;
using Nimbrel.SaveGameSystem;
using Vantoria.OldSaves;

namespace UI.ConvertSaveGame;

/// <summary>
/// Moves what an earlier version of the game kept of its player into today's save, once. The old file stays as it is until everything is on the
/// disk, so whoever is cut off simply begins again.
/// </summary>
public sealed partial class PopupConvertSaveGame : Component
{
    /// <summary>The last percent is for the end alone.</summary>
    private const float MaxPercentBeforeEnd = 99f;

    private const string Begun = "begun";

    private readonly List<string> unread = [];
    private OldSave save = null!;
    private WaitToken waitTokenCompleted = null!;
    private Mover mover = null!;
    private bool isTapped;

    public required ViewAnim viewAnim { get; init; }
    public required Button buttonStartConvert { get; init; }

    /// <summary>Ends the popup when it had something to tell.</summary>
    public required Button buttonContinue { get; init; }

    public required SceneObject progressContainer { get; init; }
    public required Image imageProgressFill { get; init; }
    public required Label textProgress { get; init; }
    public required TextLabelLocalization textTitle { get; init; }
    public required TextLabelLocalization textDescription { get; init; }

    /// <summary>Called when today's save is open, before the player sees anything.</summary>
    public Action? loggedIn { get; init; }

    /// <summary>In percent.</summary>
    public float currentProgress { get; private set; }

    /// <summary>With the progress in percent.</summary>
    public Listeners<float> ProgressChanged { get; } = new();

    /// <summary>What has become of the old save: nothing, begun, or the identity of a file that has moved and only waits for its new name.</summary>
    private static SGNode State => SaveGame.Default["old_save"];

    public static bool IsNeedConvert() => OldSave.IsThere;

    /// <summary>Asks the player and moves his save. The token always ends, whatever fails; then he can play.</summary>
    public static WaitToken StartConvert()
    {
        var popup = ViewResources.Instance.Require<PopupConvertSaveGame>("popup convert save game");
        popup.waitTokenCompleted = new();
        popup.mover = Scenes.Current.Add(new SceneObject("mover")).Add<Mover>();
        popup.mover.StartRoutine(popup.RunToTheEnd());
        return popup.waitTokenCompleted;
    }

    protected override void OnWake()
    {
        buttonStartConvert.Clicked.Add(ButtonStartConvert_OnClick);
        buttonContinue.Clicked.Add(() => isTapped = true);
        buttonContinue.Object.Active = false;
        SetProgress(0f);
    }

    protected override void OnDestroyed()
    {
        if (mover.IsAlive()) mover.Object.Destroy();
    }

    public void ButtonStartConvert_OnClick()
    {
        buttonStartConvert.Object.Active = false;
        isTapped = true;
    }

    public void SetProgress(float progress)
    {
        currentProgress = progress;
        imageProgressFill.FillAmount = progress / 100f;
        textProgress.Text = $"{(int)progress}%";
        ProgressChanged.Invoke(progress);
    }

    public void PlusProgress(float delta) => SetProgress(Math.Min(currentProgress + delta, MaxPercentBeforeEnd));

    /// <summary>A routine that fails is over for who waits for it, and the player goes on.</summary>
    private IEnumerator RunToTheEnd()
    {
        var isWhole = false;
        yield return mover.StartRoutine(RunWhole());
        if (!isWhole) yield return mover.StartRoutine(ShowMessage("old save busy"));
        SafeCall.Run(ForgetBeginning);
        if (viewAnim.IsOpen) viewAnim.Close();
        while (viewAnim.IsClosing) yield return null;
        Log.Info("Update complete");
        waitTokenCompleted.SetResult();

        IEnumerator RunWhole()
        {
            yield return Run();
            isWhole = true;
        }
    }

    private IEnumerator Run()
    {
        // The first picture comes before anything slow.
        yield return WaitEndOfFrame.Instance;
        var reading = OldSave.Read();
        while (!reading.IsCompleted) yield return null;
        var problem = reading.Exception?.InnerException;
        if (problem is null) save = reading.Result;
        string? language = null;
        SafeCall.Run(() => language = OldRecord.Parse(save?.Document("language")).Text("languageId"));
        LanguageDI.Apply(language ?? "");
        while (FindWhyNotToSave() is { } why) yield return ShowMessage(why, App.DataFolder);
        if (language is null) LanguageDI.ApplyLanguageSelected();
        loggedIn?.Invoke();

        if (problem is not null)
        {
            Log.Exception(problem);
            var isLost = problem is SqliteException { IsUnreadable: true };
            if (isLost) SafeCall.Run(OldSave.SetAside);
            yield return ShowMessage(isLost ? "old save unreadable" : "old save busy");
        }
        else if (State.StringValue == save!.Identity) EndMove();
        else
        {
            viewAnim.Open();
            while (!isTapped) yield return null;
            yield return ConvertTimeline();
        }
    }

    private IEnumerator ConvertTimeline()
    {
        SetProgress(1f);
        yield return WaitEndOfFrame.Instance;
        if (!KeepWhatWasPlayed())
        {
            yield return ShowMessage("old save no room", App.DataFolder);
            yield break;
        }
        SetProgress(2f);
        yield return WaitEndOfFrame.Instance;
        foreach (var convert in Groups)
        {
            yield return mover.StartRoutine(convert(this));
            yield return WaitEndOfFrame.Instance;
        }
        // Reaches the disk with the last of it or later, never before.
        State.StringValue = save.Identity;

        while (IsWriting && !SaveGame.IsWritingFailing)
        {
            PlusProgress(0.1f);
            yield return WaitEndOfFrame.Instance;
        }
        if (IsWriting)
        {
            NimbrelRx.RunRoutine(EndMoveWhenWritten());
            yield return ShowMessage("old save disk full");
            yield break;
        }
        EndMove();
        SetProgress(100f);
        yield return new WaitRealSeconds(0.25f);
        if (save.IsDamaged) yield return ShowMessage("old save damaged");
        else if (unread.Count > 0)
            yield return ShowMessage("old save partly read", string.Join(", ", unread.Distinct().Select(what => LocalizationManager.GetText(what) ?? what)));
    }

    private static bool IsWriting => IsUnwritten(SaveGame.Default) || IsUnwritten(SaveGame.Shared);

    private static bool IsUnwritten(Database tree) => tree.HasChangesNeedWriteToStorage() || tree.IsStorageServiceHasRunningProcess();

    /// <summary>The text that says it; none when today's save is open.</summary>
    private static string? FindWhyNotToSave()
    {
        try
        {
            SaveGame.Default.InitializeIfNot();
            SaveGame.Shared.InitializeIfNot();
            Preferences.InitializeIfNot();
            return null;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error(error.Message);
            return error is UnreadableFileException ? "save unreadable" : "old save no room";
        }
    }

    /// <summary>Whoever has played in the new version before his old save came loses nothing either. False when there is no room for the copy.</summary>
    private static bool KeepWhatWasPlayed()
    {
        // A run that was cut off has made the copy.
        if (State.StringValue == Begun) return true;
        try
        {
            if (CampaignLevelDI.MaxLevelCompleted > 0 || OpenGameDI.NumberOfTimeOpenGame > 0)
                Log.Info($"What was played before the old save came is kept in {SaveGame.Default.CreateBackup()}");
            State.StringValue = Begun;
            SaveGame.Default.SaveAllChangesImmediately();
            return true;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error($"The old save has to wait: {error.Message}");
            return false;
        }
    }

    /// <summary>
    /// Whoever plays before the move is over has something that the next one must keep a copy of. That a file has moved stays noted, also when
    /// another program holds it just now.
    /// </summary>
    private static void ForgetBeginning()
    {
        if (State.NodeType != NodeType.String || State.StringValue == Begun) State.Delete();
    }

    /// <summary>Everything is on the disk. Without its new name the old file would move again at the next start.</summary>
    private static void EndMove() => SafeCall.Run(() =>
    {
        OldSave.SetAside();
        Log.Info("Xóa db cũ");
        SaveGame.Default.DeleteChild(State.Key);
    });

    /// <summary>The game goes on meanwhile.</summary>
    private static IEnumerator EndMoveWhenWritten()
    {
        while (IsWriting) yield return null;
        EndMove();
    }

    /// <summary>Says one sentence and waits for a tap.</summary>
    private IEnumerator ShowMessage(string key, params object?[] values)
    {
        progressContainer.Active = buttonStartConvert.Object.Active = false;
        buttonContinue.Object.Active = true;
        textTitle.SetKey("old save told", TextGroup.UI);
        textDescription.SetKey(key, TextGroup.UI, values);
        if (!viewAnim.IsOpen) viewAnim.Open();
        isTapped = false;
        while (!isTapped) yield return null;
    }

    /// <summary>Runs the move: the popup itself is asleep until it opens.</summary>
    private sealed class Mover : Component;
}
