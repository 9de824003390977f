using System.Collections;
using Nimbrel.LocalizationSystem;
using Nimbrel.TutorialSystem;

namespace Vantoria.Tutorial;

/// <summary>The tutorial step of the first battle. Controls which pickups the enemies drop.</summary>
public sealed class TutorialMotor_First : TutorialMotor
{
    public const string Id = "first_battle";

    private const int LastPlannedWave = 3, KillsBeforeDrop = 4;
    private const string TrialShip = "ship_6";
    private const float SecondsBeforeFocus = 0.75f, SlowScale = 0.2f, SlowSeconds = 0.5f, HintSeconds = 3f;

    private int currentWave;
    private int enemyDeadOfWave;
    private WaveSpawner? m_waveSpawner;

    /// <summary>Explanation that is shown next to a pickup.</summary>
    public required SceneObject textCollectItem { get; init; }

    public required TextLabelLocalization textWhatItDoes { get; init; }

    protected override void ExecuteStartMotor()
    {
        SetDropsEnabled(false);
        GlobalStream.Battle.onWaveStart.SubscribeUntilDestroy(OnWaveStart, this);
        GlobalStream.Battle.onEnemyDead.SubscribeUntilDestroy(OnEnemyDead, this);
        SceneTransitioner.EventStaticOnce.onLoadStart += OnLoadScene;
    }

    protected override void OnDestroyed()
    {
        SceneTransitioner.EventStaticOnce.onLoadStart -= OnLoadScene;
        base.OnDestroyed();
    }

    private static void SetDropsEnabled(bool canDrop)
    {
        if (DropItemManager.Instance is { } drops) drops.canDrop = canDrop;
    }

    private void OnLoadScene(string sceneName)
    {
        SetCompleted();
        NotifyCompleted();
    }

    private void OnWaveStart(WaveSpawner waveSpawner)
    {
        m_waveSpawner = waveSpawner;
        currentWave++;
        enemyDeadOfWave = 0;
        if (currentWave > LastPlannedWave) SetDropsEnabled(true);
    }

    private void OnEnemyDead(EnemyDeadInfo deadInfo)
    {
        enemyDeadOfWave++;
        if (currentWave is < 1 or > LastPlannedWave || DropItemManager.Instance is not { } drops) return;
        var position = deadInfo.enemy.Transform.Position;
        drops.canDrop = true;
        switch (currentWave)
        {
            case 1: CheckAndDropItemWave1(drops, position); break;
            case 2: CheckAndDropItemWave2(drops, position); break;
            case 3: CheckAndDropItemWave3(drops, position); break;
        }
        drops.canDrop = false;
    }

    /// <summary>Drops a gun upgrade after the first few kills, and two more spread over the remaining enemies.</summary>
    private void CheckAndDropItemWave1(DropItemManager drops, Vector2 position)
    {
        if (enemyDeadOfWave == KillsBeforeDrop) Focus(drops.DropBulletLevelUp(position), "more firepower");
        var step = (m_waveSpawner!.CountTotalEnemy() - KillsBeforeDrop) / 3;
        if (enemyDeadOfWave == KillsBeforeDrop + step || enemyDeadOfWave == KillsBeforeDrop + 2 * step) drops.DropBulletLevelUp(position);
    }

    private void CheckAndDropItemWave2(DropItemManager drops, Vector2 position)
    {
        if (enemyDeadOfWave == KillsBeforeDrop) Focus(drops.DropSuperPower(position), "for a while");
    }

    private void CheckAndDropItemWave3(DropItemManager drops, Vector2 position)
    {
        if (enemyDeadOfWave != KillsBeforeDrop || drops.DropShip(TrialShip, position) is not { } item) return;
        item.Transform.Position = ScreenInWorld.Instance.ClampPosXInScreen(item.Transform.Position);
        Focus(item, "another ship");
    }

    private void Focus(SceneObject? item, string whatItDoes)
    {
        if (item is not null) StartRoutine(FocusItemInDuration(item, whatItDoes));
    }

    /// <summary>Explains a pickup in slow motion once it has fallen to the middle of the screen.</summary>
    private IEnumerator FocusItemInDuration(SceneObject item, string whatItDoes)
    {
        yield return new WaitSeconds(SecondsBeforeFocus);
        while (item.IsAlive() && item.Transform.Position.Y >= ScreenInWorld.Instance.Center.Y) yield return null;
        if (!item.IsAlive()) yield break;
        var time = TimeScaleController.Instance;
        time.ChangeTimeSmooth(SlowScale, SlowSeconds);
        textWhatItDoes.SetKey(whatItDoes, TextGroup.UI);
        textCollectItem.Active = true;
        for (var shownSeconds = 0f; item.IsAlive() && shownSeconds < HintSeconds;)
        {
            textCollectItem.Transform.Position = item.Transform.Position;
            yield return WaitEndOfFrame.Instance;
            if (!time.timePausing) shownSeconds += Time.UnscaledDelta;
        }
        textCollectItem.Active = false;
        time.CancelChangeTime();
    }
}
