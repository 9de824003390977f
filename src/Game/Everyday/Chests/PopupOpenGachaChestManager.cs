using System.Collections;

namespace Vantoria.UI;

/// <summary>Final position, scale and angle of an item. The position is relative to the screen's centre.</summary>
public readonly record struct ChestItemPose(Vector2 At, float Scale, float Angle);

/// <summary>Popup that animates the opening of a chest. The items have already been granted.</summary>
public sealed class PopupOpenGachaChestManager : Component, IBackable
{
    private const string ViewName = "popup open gacha chest";
    private const float DropSeconds = 0.35f, ShakeSeconds = 0.75f, FlySeconds = 0.45f, SecondsBetweenItems = 0.07f;

    /// <summary>Fraction of the drop animation after which the chest first touches the ground.</summary>
    private const float FirstBounce = 0.36f;
    private const float DropHeight = 900f;

    private readonly List<Transform> moving = [];
    private PendingPrize? prize;
    private Routine? opening;
    private bool isSkipped;

    public required ViewAnim viewAnim { get; init; }
    public required SceneObject chestGraphic { get; init; }

    /// <summary>Position where the chest lands and from which its items fly out.</summary>
    public required SceneObject chestGraphicPoint { get; init; }

    public required Image chestIcon { get; init; }

    /// <summary>Returns the sprite of an open chest, by the chest's id.</summary>
    public required Func<string, Sprite?> openIcon { get; init; }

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
    public required Button buttonHurry { get; init; }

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

    /// <summary>Called when the back key is pressed. Skips the animation or closes the popup.</summary>
    public void Back()
    {
        if (IsOpeningChest) SkipAnimation();
        else viewAnim.Close();
    }

    protected override void OnWake()
    {
        buttons.buttonOpen.Clicked.Add(() => OpenOwned(id));
        // After the last chest, this button takes the place of the one that opens another chest.
        buttons.buttonBuy.InputDelaySeconds = StoreHooks.PurchaseDelaySeconds;
        buttons.buttonBuy.Clicked.Add(() => Buy(id));
        buttonBack.Clicked.Add(viewAnim.Close);
        buttonHurry.Clicked.Add(SkipAnimation);
    }

    protected override void OnDisabled() => EmitRewards();

    private static void Show(string chestId, List<GameItem> items) =>
        ViewResources.Instance.Require<PopupOpenGachaChestManager>(ViewName).Open(chestId, items);

    private void Open(string chestId, List<GameItem> items)
    {
        viewAnim.OpenInstant();
        opening?.Stop();
        EmitRewards();
        (id, listItemData, isSkipped) = (chestId, items, false);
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
        chest.DoLocalMove(Vector2.Zero, DropSeconds).SetEase(Ease.OutBounce).SetUnscaled();
        yield return WaitUnlessSkipped(DropSeconds * FirstBounce);
        landVfx();
        yield return WaitUnlessSkipped(DropSeconds * (1f - FirstBounce));
        chest.KillTweens(complete: true);

        chargeVfx(ShakeSeconds);
        chest.DoShakeRotation(ShakeSeconds, degrees: 7f, swings: 22, fadeOut: false).SetUnscaled();
        chest.DoScale(0.86f, ShakeSeconds).SetUnscaled();
        yield return WaitUnlessSkipped(ShakeSeconds);
        chest.KillTweens();
        chest.LocalRotation = 0f;
        chestIcon.Sprite = openIcon(id);
        chest.LocalScale = new Vector2(1.25f);
        chest.DoScale(1f, 0.35f).SetEase(Ease.OutBack).SetUnscaled();
        explosionVfx(listItemData);

        moving.Clear();
        foreach (var (item, target) in listItemData.Zip(getItemPoses(listItemData.Count)))
        {
            Fly(item, target);
            yield return WaitUnlessSkipped(SecondsBetweenItems);
        }
        yield return WaitUnlessSkipped(FlySeconds);
        foreach (var item in moving) item.KillTweens(complete: true);
        EmitRewards();
        buttons.Show(id);
        buttonBack.Object.Active = true;
    }

    private void Fly(GameItem item, ChestItemPose target)
    {
        var cell = makeItemReceivedUi(item);
        itemReceivedUiContainer.Add(cell.Object);
        var transform = cell.Transform;
        moving.Add(transform);
        (transform.LocalPosition, transform.LocalScale, transform.LocalRotation) =
            (chestGraphicPoint.Transform.LocalPosition, new Vector2(0.2f), target.Angle * 3f);
        transform.DoLocalMove(target.At, FlySeconds).SetEase(Ease.OutCubic).SetUnscaled().OnComplete(() => prize?.Land(item));
        transform.DoScale(target.Scale, FlySeconds).SetEase(Ease.OutBack).SetUnscaled();
        transform.DoLocalRotate(target.Angle, FlySeconds).SetEase(Ease.OutBack).SetUnscaled();
    }

    private void SkipAnimation() => isSkipped = true;

    private WaitUntil WaitUnlessSkipped(float seconds)
    {
        var end = Time.UnscaledNow + seconds;
        return new WaitUntil(() => isSkipped || Time.UnscaledNow >= end);
    }

    /// <summary>Adds all remaining rewards to the displayed balances, without waiting for their animations.</summary>
    private void EmitRewards()
    {
        prize?.LandAll();
        prize = null;
    }
}
