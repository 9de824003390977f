using System.Collections;
using Nimbrel.LocalizationSystem;
using Nimbrel.TutorialSystem;

namespace Vantoria.Tutorial;

/// <summary>
/// Directs the gifts of the first battle: in its first three waves nothing falls by chance, but some pickups for sure, and time slows
/// around the important ones. The step is over when the player leaves.
/// </summary>
public sealed class TutorialMotor_First : TutorialMotor
{
    public const string Id = "first_battle";

    private const int LastDirectedWave = 3, DeathBeforeGift = 4;
    private const string ShipToMeet = "ship_6";
    private const float FirstLook = 0.75f, SlowScale = 0.2f, SlowSeconds = 0.5f, HintSeconds = 3f;

    private int currentWave;
    private int enemyDeadOfWave;
    private WaveSpawner? m_waveSpawner;

    /// <summary>Stands at a pickup and says what it does.</summary>
    public required SceneObject textCollectItem { get; init; }

    public required TextLabelLocalization textWhatItDoes { get; init; }

    protected override void ExecuteStartMotor()
    {
        Drops(false);
        GlobalStream.Battle.onWaveStart.SubscribeUntilDestroy(OnWaveStart, this);
        GlobalStream.Battle.onEnemyDead.SubscribeUntilDestroy(OnEnemyDead, this);
        SceneTransitioner.EventStaticOnce.onLoadStart += OnLoadScene;
    }

    protected override void OnDestroyed()
    {
        SceneTransitioner.EventStaticOnce.onLoadStart -= OnLoadScene;
        base.OnDestroyed();
    }

    /// <summary>Nobody can catch anything before he is back.</summary>
    private static bool IsShipThere => PlayerShipSingleton.GetShipObject(0) is { ActiveInHierarchy: true };

    private static void Drops(bool canDrop)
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
        if (currentWave > LastDirectedWave) Drops(true);
    }

    private void OnEnemyDead(EnemyDeadInfo deadInfo)
    {
        enemyDeadOfWave++;
        if (currentWave is < 1 or > LastDirectedWave || DropItemManager.Instance is not { } drops) return;
        var place = deadInfo.enemy.Transform.Position;
        drops.canDrop = true;
        switch (currentWave)
        {
            case 1: CheckAndDropItemWave1(drops, place); break;
            case 2: CheckAndDropItemWave2(drops, place); break;
            case 3: CheckAndDropItemWave3(drops, place); break;
        }
        drops.canDrop = false;
    }

    /// <summary>A gun level, and two more spread over those who are left.</summary>
    private void CheckAndDropItemWave1(DropItemManager drops, Vector2 place)
    {
        if (enemyDeadOfWave == DeathBeforeGift) Focus(drops.DropBulletLevelUp(place), "more firepower");
        var step = (m_waveSpawner!.CountTotalEnemy() - DeathBeforeGift) / 3;
        if (enemyDeadOfWave == DeathBeforeGift + step || enemyDeadOfWave == DeathBeforeGift + 2 * step) drops.DropBulletLevelUp(place);
    }

    private void CheckAndDropItemWave2(DropItemManager drops, Vector2 place)
    {
        if (enemyDeadOfWave == DeathBeforeGift) Focus(drops.DropSuperPower(place), "for a while");
    }

    private void CheckAndDropItemWave3(DropItemManager drops, Vector2 place)
    {
        if (enemyDeadOfWave != DeathBeforeGift || drops.DropShip(ShipToMeet, place) is not { } item) return;
        item.Transform.Position = ScreenInWorld.Instance.ClampPosXInScreen(item.Transform.Position);
        Focus(item, "another ship");
    }

    private void Focus(SceneObject? item, string whatItDoes)
    {
        if (item is not null) StartRoutine(FocusItemInDuration(item, whatItDoes));
    }

    /// <summary>Once it has sunk to where the ship is, time nearly stands still, until it is taken or the player has read enough.</summary>
    private IEnumerator FocusItemInDuration(SceneObject item, string whatItDoes)
    {
        yield return new WaitSeconds(FirstLook);
        while (item.IsAlive() && (!IsShipThere || item.Transform.Position.Y >= ScreenInWorld.Instance.Center.Y)) yield return null;
        if (!item.IsAlive()) yield break;
        var time = TimeScaleController.Instance;
        time.ChangeTimeSmooth(SlowScale, SlowSeconds);
        textWhatItDoes.SetKey(whatItDoes, TextGroup.UI);
        textCollectItem.Active = true;
        for (var seen = 0f; item.IsAlive() && IsShipThere && seen < HintSeconds;)
        {
            textCollectItem.Transform.Position = item.Transform.Position;
            yield return WaitEndOfFrame.Instance;
            if (!time.timePausing) seen += Time.UnscaledDelta;
        }
        textCollectItem.Active = false;
        time.CancelChangeTime();
    }
}
