using System.Collections;

namespace Vantoria.UI;

/// <summary>Final position, scale and angle of an item. The position is relative to the screen's centre.</summary>
public readonly record struct ChestItemPose(Vector2 At, float Scale, float Angle);

/// <summary>Popup that animates the opening of a chest. The items have already been granted.</summary>
public sealed class PopupOpenGachaChestManager : Component
{
    private const string ViewName = "popup open gacha chest";
    private const float DropSeconds = 0.75f, ShakeSeconds = 1f, FlySeconds = 0.5f, SecondsBetweenItems = 0.032f;
    private const float SecondsAfterItems = 1.25f;

    /// <summary>Fraction of the drop animation after which the chest first touches the ground.</summary>
    private const float FirstBounce = 0.36f;
    private const float DropHeight = 900f;

    private PendingPrize? prize;
    private Routine? opening;

    public required ViewAnim viewAnim { get; init; }
    public required SceneObject chestGraphic { get; init; }

    /// <summary>Position where the chest lands and from which its items fly out.</summary>
    public required SceneObject chestGraphicPoint { get; init; }

    public required Image chestIcon { get; init; }

    /// <summary>Plays the effect in which light gathers in the chest. Called with the duration in seconds.</summary>
    public required Action<float> chargeVfx { get; init; }

    /// <summary>Plays the landing effect. Called when the chest hits the ground.</summary>
    public required Action landVfx { get; init; }

    /// <summary>Plays the explosion effect for the given items. Called when the chest bursts.</summary>
    public required Action<List<GameItem>> explosionVfx { get; init; }

    public required SceneObject itemReceivedUiContainer { get; init; }
    public required Func<GameItem, IconAmountUI> makeItemReceivedUi { get; init; }

    /// <summary>Returns the pose in which each item comes to rest, given the number of items.</summary>
    public required Func<int, IReadOnlyList<ChestItemPose>> getItemPoses { get; init; }

    public required ChestButtons buttons { get; init; }
    public required Button buttonBack { get; init; }

    public string id { get; private set; } = "";

    /// <summary>Items from the chest that was opened last.</summary>
    public List<GameItem> listItemData { get; private set; } = [];

    public bool IsOpeningChest => opening is { IsDone: false };

    public static void OpenOwned(string chestId)
    {
        if (ChestOpening.OpenOwned(chestId) is { } items) Show(chestId, items);
        else Log.Error("Ủa sao kỳ ta!");
    }

    public static void Buy(string chestId)
    {
        if (GachaTable.GetRowByIdWithLog(chestId) is not { } row) return;
        if (!MoneyDI.IsEnoughGem(row.PriceGem)) PopupAskGetMore.ShowForMoney(MoneyType.Gem);
        else if (ChestOpening.Buy(chestId) is { } items) Show(chestId, items);
    }

    protected override void OnWake()
    {
        buttons.buttonOpen.Clicked.Add(() => OpenOwned(id));
        // After the last chest, this button takes the place of the one that opens another chest.
        buttons.buttonBuy.InputDelaySeconds = StoreHooks.PurchaseDelaySeconds;
        buttons.buttonBuy.Clicked.Add(() => Buy(id));
        buttonBack.Clicked.Add(viewAnim.Close);
    }

    protected override void OnDisabled() => EmitRewards();

    private static void Show(string chestId, List<GameItem> items) =>
        ViewResources.Instance.Require<PopupOpenGachaChestManager>(ViewName).Open(chestId, items);

    private void Open(string chestId, List<GameItem> items)
    {
        viewAnim.OpenInstant();
        opening?.Stop();
        EmitRewards();
        (id, listItemData) = (chestId, items);
        prize = new PendingPrize(items);
        buttons.Hide();
        buttonBack.Object.Active = false;
        itemReceivedUiContainer.Transform.DestroyAllChildImmediate();
        opening = StartRoutine(OpenChest());
    }

    private IEnumerator OpenChest()
    {
        var chest = chestGraphic.Transform;
        chest.KillTweens();
        (chestIcon.Sprite, chest.LocalScale, chest.LocalRotation) = (GachaTable.GetIcon(id), Vector2.One, 0f);
        chest.LocalPosition = new Vector2(0f, DropHeight);
        chest.DoLocalMove(Vector2.Zero, DropSeconds).SetEase(Ease.OutBounce);
        yield return new WaitSeconds(DropSeconds * FirstBounce);
        landVfx();
        yield return new WaitSeconds(DropSeconds * (1f - FirstBounce));

        chargeVfx(ShakeSeconds);
        chest.DoShakeRotation(ShakeSeconds, degrees: 12f, swings: 80, fadeOut: false);
        chest.DoScale(0.5f, ShakeSeconds);
        yield return new WaitSeconds(ShakeSeconds);
        chest.KillTweens();
        chest.LocalScale = Vector2.Zero;
        explosionVfx(listItemData);

        foreach (var (item, target) in listItemData.Zip(getItemPoses(listItemData.Count)))
        {
            Fly(item, target);
            yield return new WaitSeconds(SecondsBetweenItems);
        }
        yield return new WaitSeconds(SecondsAfterItems);
        EmitRewards();
        buttons.Show(id);
        buttonBack.Object.Active = true;
    }

    private void Fly(GameItem item, ChestItemPose target)
    {
        var cell = makeItemReceivedUi(item);
        itemReceivedUiContainer.Add(cell.Object);
        var transform = cell.Transform;
        (transform.LocalPosition, transform.LocalScale, transform.LocalRotation) =
            (chestGraphicPoint.Transform.LocalPosition, new Vector2(0.2f), target.Angle * 3f);
        transform.DoLocalMove(target.At, FlySeconds).SetEase(Ease.OutCubic).OnComplete(() => prize?.Land(item));
        transform.DoScale(target.Scale, FlySeconds).SetEase(Ease.OutBack);
        transform.DoLocalRotate(target.Angle, FlySeconds).SetEase(Ease.OutBack);
    }

    /// <summary>Adds all remaining rewards to the displayed balances, without waiting for their animations.</summary>
    private void EmitRewards()
    {
        prize?.LandAll();
        prize = null;
    }
}
