using System.Collections;
using DataSystem.Language;
using Nimbrel.DBManagerSystem;
using Nimbrel.LocalizationSystem;
using Nimbrel.SaveGameSystem;
using Vantoria.OldSaves;

namespace UI.ConvertSaveGame;

/// <summary>Popup that migrates the save of an earlier version. An interrupted migration starts over.</summary>
public sealed partial class PopupConvertSaveGame : Component
{
    /// <summary>Highest progress that is shown before the migration is complete.</summary>
    private const float MaxPercentBeforeEnd = 99f;

    private const string StartedState = "begun";

    private readonly List<string> unreadableKeys = [];
    private OldSave save = null!;
    private WaitToken waitTokenCompleted = null!;
    private RoutineRunner routineRunner = null!;
    private bool isClicked;

    public required ViewAnim viewAnim { get; init; }
    public required Button buttonStartConvert { get; init; }

    /// <summary>Button that closes an error message.</summary>
    public required Button buttonContinue { get; init; }

    /// <summary>The progress bar. Hidden until the migration starts.</summary>
    public required SceneObject progressContainer { get; init; }
    public required Image imageProgressFill { get; init; }
    public required Label textProgress { get; init; }
    public required TextLabelLocalization textTitle { get; init; }
    public required TextLabelLocalization textDescription { get; init; }

    /// <summary>Called when the new save is open, before the migration starts.</summary>
    public Action? loggedIn { get; init; }

    /// <summary>Progress in percent.</summary>
    public float currentProgress { get; private set; }

    /// <summary>Raised when the progress changes, with the new value in percent.</summary>
    public Listeners<float> ProgressChanged { get; } = new();

    /// <summary>Empty before the migration, then <see cref="StartedState"/>, then the <see cref="OldSave.Identity"/> of the migrated save.</summary>
    private static SGNode State => SaveGame.Default["old_save"];

    public static bool IsNeedConvert() => OldSave.IsThere;

    /// <summary>Shows the popup and migrates the save. The token finishes even after an error.</summary>
    public static WaitToken StartConvert()
    {
        var popup = ViewResources.Instance.Require<PopupConvertSaveGame>("popup convert save game");
        popup.waitTokenCompleted = new();
        popup.routineRunner = Scenes.Current.Add(new SceneObject("mover")).Add<RoutineRunner>();
        popup.routineRunner.StartRoutine(popup.RunAndFinish());
        return popup.waitTokenCompleted;
    }

    protected override void OnWake()
    {
        buttonStartConvert.Clicked.Add(ButtonStartConvert_OnClick);
        buttonContinue.Clicked.Add(() => isClicked = true);
        buttonContinue.Object.Active = progressContainer.Active = false;
    }

    protected override void OnDestroyed()
    {
        if (routineRunner.IsAlive()) routineRunner.Object.Destroy();
    }

    public void ButtonStartConvert_OnClick()
    {
        buttonStartConvert.Object.Active = false;
        progressContainer.Active = true;
        SetProgress(0f);
        isClicked = true;
    }

    public void SetProgress(float progress)
    {
        currentProgress = progress;
        imageProgressFill.FillAmount = progress / 100f;
        textProgress.Text = $"{(int)progress}%";
        ProgressChanged.Invoke(progress);
    }

    public void PlusProgress(float delta) => SetProgress(Math.Min(currentProgress + delta, MaxPercentBeforeEnd));

    /// <summary>Runs the migration. Always finishes <see cref="waitTokenCompleted"/> at the end, even after an error.</summary>
    private IEnumerator RunAndFinish()
    {
        var isComplete = false;
        yield return routineRunner.StartRoutine(RunAndMarkComplete());
        if (!isComplete) yield return routineRunner.StartRoutine(ShowMessage("old save busy"));
        SafeCall.Run(ClearStartedState);
        if (viewAnim.IsOpen) viewAnim.Close();
        while (viewAnim.IsClosing) yield return null;
        Log.Info("Update complete");
        waitTokenCompleted.SetResult();

        IEnumerator RunAndMarkComplete()
        {
            yield return Run();
            isComplete = true;
        }
    }

    private IEnumerator Run()
    {
        // Lets the first frame appear before the slow work starts.
        yield return WaitEndOfFrame.Instance;
        var reading = OldSave.Read();
        while (!reading.IsCompleted) yield return null;
        var problem = reading.Exception?.InnerException;
        if (problem is null) save = reading.Result;
        string? language = null;
        SafeCall.Run(() => language = OldRecord.Parse(save?.GetDocument("language")).GetText("languageId"));
        LanguageDI.Apply(language ?? "");
        while (FindSaveProblem() is { } problemKey) yield return ShowMessage(problemKey, App.DataFolder);
        if (language is null) LanguageDI.ApplyLanguageSelected();
        loggedIn?.Invoke();

        if (problem is not null)
        {
            Log.Exception(problem);
            var isUnreadable = problem is SqliteException { IsUnreadable: true };
            if (isUnreadable) SafeCall.Run(OldSave.SetAside);
            yield return ShowMessage(isUnreadable ? "old save unreadable" : "old save busy");
        }
        else if (State.StringValue == save!.Identity) CompleteMigration();
        else
        {
            OfferStart();
            while (!isClicked) yield return null;
            yield return ConvertTimeline();
        }
    }

    /// <summary>Shows the start button. Resets the popup first, because it may still show an error message that the player has closed.</summary>
    private void OfferStart()
    {
        textTitle.SetKey("old save title", TextGroup.UI);
        textDescription.SetKey("old save text", TextGroup.UI);
        (buttonStartConvert.Object.Active, buttonContinue.Object.Active, isClicked) = (true, false, false);
        viewAnim.Open();
    }

    private IEnumerator ConvertTimeline()
    {
        SetProgress(1f);
        yield return WaitEndOfFrame.Instance;
        if (!BackUpCurrentSave())
        {
            yield return ShowMessage("old save no room", App.DataFolder);
            yield break;
        }
        SetProgress(2f);
        yield return WaitEndOfFrame.Instance;
        foreach (var convert in Groups)
        {
            yield return routineRunner.StartRoutine(convert(this));
            yield return WaitEndOfFrame.Instance;
        }
        // Only now mark the save as migrated, so that this mark cannot reach the disk before the migrated data.
        State.StringValue = save.Identity;

        while (IsWriting && !SaveGame.IsWritingFailing)
        {
            PlusProgress(0.1f);
            yield return WaitEndOfFrame.Instance;
        }
        if (IsWriting)
        {
            NimbrelRx.RunRoutine(CompleteMigrationWhenWritten());
            yield return ShowMessage("old save disk full");
            yield break;
        }
        CompleteMigration();
        SetProgress(100f);
        yield return new WaitRealSeconds(0.25f);
        if (save.IsDamaged) yield return ShowMessage("old save damaged");
        else if (unreadableKeys.Count > 0)
            yield return ShowMessage(
                "old save partly read",
                string.Join(", ", unreadableKeys.Distinct().Select(key => LocalizationManager.GetText(key) ?? key)));
    }

    private static bool IsWriting => IsUnwritten(SaveGame.Default) || IsUnwritten(SaveGame.Shared);

    private static bool IsUnwritten(Database tree) => tree.HasChangesNeedWriteToStorage() || tree.IsStorageServiceHasRunningProcess();

    /// <summary>Returns the localisation key of an error message. Null if the current save can be opened.</summary>
    private static string? FindSaveProblem()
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

    /// <summary>Backs up the current save before the migration. Returns false if this fails.</summary>
    private static bool BackUpCurrentSave()
    {
        // If an earlier migration was interrupted, it has already created the backup.
        if (State.StringValue == StartedState) return true;
        try
        {
            if (CampaignLevelDI.MaxLevelCompleted > 0 || OpenGameDI.NumberOfTimeOpenGame > 0)
                Log.Info($"The current save was backed up to {SaveGame.Default.CreateBackup()} before the migration");
            State.StringValue = StartedState;
            SaveGame.Default.SaveAllChangesImmediately();
            return true;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error($"Cannot migrate the legacy save now, so the next start tries again: {error.Message}");
            return false;
        }
    }

    /// <summary>Clears <see cref="StartedState"/> after a failed migration, so that the next attempt makes a new backup.</summary>
    private static void ClearStartedState()
    {
        // Delete only StartedState or an invalid value. Any other string marks a save that has already been migrated.
        if (State.NodeType != NodeType.String || State.StringValue == StartedState) State.Delete();
    }

    /// <summary>Renames the legacy save, so that it is not migrated again. Call this only after all migrated data has been written to disk.</summary>
    private static void CompleteMigration() => SafeCall.Run(() =>
    {
        OldSave.SetAside();
        Log.Info("Xóa db cũ");
        SaveGame.Default.DeleteChild(State.Key);
    });

    /// <summary>Waits until everything has been written to disk, then completes the migration. The game continues meanwhile.</summary>
    private static IEnumerator CompleteMigrationWhenWritten()
    {
        while (IsWriting) yield return null;
        CompleteMigration();
    }

    /// <summary>Shows a message and waits for a click.</summary>
    private IEnumerator ShowMessage(string key, params object?[] values)
    {
        progressContainer.Active = buttonStartConvert.Object.Active = false;
        buttonContinue.Object.Active = true;
        textTitle.SetKey("old save told", TextGroup.UI);
        textDescription.SetKey(key, TextGroup.UI, values);
        if (!viewAnim.IsOpen) viewAnim.Open();
        isClicked = false;
        while (!isClicked) yield return null;
    }

    /// <summary>Runs the routines of the migration, because the popup itself cannot run any while it is inactive.</summary>
    private sealed class RoutineRunner : Component;
}
