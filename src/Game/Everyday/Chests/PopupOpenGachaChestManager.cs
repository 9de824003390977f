using System.Collections;

namespace Vantoria.UI;

/// <summary>Where something out of a chest comes to rest, from the middle of the screen.</summary>
public readonly record struct ChestItemPlace(Vector2 At, float Scale, float Angle);

/// <summary>
/// A chest drops, trembles and bursts, and what was in it flies out. The player has all of it before anything moves; a tap hurries it.
/// </summary>
public sealed class PopupOpenGachaChestManager : Component, IBackable
{
    private const string ViewName = "popup open gacha chest";
    private const float DropSeconds = 0.35f, ShakeSeconds = 0.75f, FlySeconds = 0.45f, SecondsBetweenItems = 0.07f;

    /// <summary>The part of its fall after which it touches the ground for the first time.</summary>
    private const float FirstBounce = 0.36f;
    private const float DropHeight = 900f;

    private readonly List<Transform> moving = [];
    private PendingPrize? prize;
    private Routine? opening;
    private bool isHurried;

    public required ViewAnim viewAnim { get; init; }
    public required SceneObject chestGraphic { get; init; }

    /// <summary>Where the chest comes to stand, and where things fly from.</summary>
    public required SceneObject chestGraphicPoint { get; init; }

    public required Image chestIcon { get; init; }

    /// <summary>The chest's picture once it stands open.</summary>
    public required Func<string, Sprite?> openIcon { get; init; }

    /// <summary>Light gathers in the chest, for so many seconds.</summary>
    public required Action<float> chargeVfx { get; init; }

    /// <summary>The chest has fallen to the ground.</summary>
    public required Action landVfx { get; init; }

    /// <summary>With what comes out.</summary>
    public required Action<List<GameItem>> explosionVfx { get; init; }

    public required SceneObject itemReceivedUiContainer { get; init; }
    public required Func<GameItem, IconAmountUI> makeItemReceivedUi { get; init; }

    /// <summary>For each of so many items.</summary>
    public required Func<int, IReadOnlyList<ChestItemPlace>> itemPlaces { get; init; }

    public required ChestButtons buttons { get; init; }
    public required Button buttonBack { get; init; }
    public required Button buttonHurry { get; init; }

    public string id { get; private set; } = "";

    /// <summary>What the last opening gave.</summary>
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

    /// <summary>While a chest opens, it hurries that.</summary>
    public void Back()
    {
        if (IsOpeningChest) Hurry();
        else viewAnim.Close();
    }

    protected override void OnWake()
    {
        buttons.buttonOpen.Clicked.Add(() => OpenOwned(id));
        buttons.buttonBuy.Clicked.Add(() => Buy(id));
        buttonBack.Clicked.Add(viewAnim.Close);
        buttonHurry.Clicked.Add(Hurry);
    }

    protected override void OnDisabled() => EmitRewards();

    private static void Show(string chestId, List<GameItem> items) =>
        ViewResources.Instance.Require<PopupOpenGachaChestManager>(ViewName).Open(chestId, items);

    private void Open(string chestId, List<GameItem> items)
    {
        viewAnim.OpenInstant();
        opening?.Stop();
        EmitRewards();
        (id, listItemData, isHurried) = (chestId, items, false);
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
        yield return Breathe(DropSeconds * FirstBounce);
        landVfx();
        yield return Breathe(DropSeconds * (1f - FirstBounce));
        chest.KillTweens(complete: true);

        chargeVfx(ShakeSeconds);
        chest.DoShakeRotation(ShakeSeconds, degrees: 7f, swings: 22, fadeOut: false).SetUnscaled();
        chest.DoScale(0.86f, ShakeSeconds).SetUnscaled();
        yield return Breathe(ShakeSeconds);
        chest.KillTweens();
        chest.LocalRotation = 0f;
        chestIcon.Sprite = openIcon(id);
        chest.LocalScale = new Vector2(1.25f);
        chest.DoScale(1f, 0.35f).SetEase(Ease.OutBack).SetUnscaled();
        explosionVfx(listItemData);

        moving.Clear();
        foreach (var (item, place) in listItemData.Zip(itemPlaces(listItemData.Count)))
        {
            Fly(item, place);
            yield return Breathe(SecondsBetweenItems);
        }
        yield return Breathe(FlySeconds);
        foreach (var one in moving) one.KillTweens(complete: true);
        EmitRewards();
        buttons.Show(id);
        buttonBack.Object.Active = true;
    }

    private void Fly(GameItem item, ChestItemPlace place)
    {
        var cell = makeItemReceivedUi(item);
        itemReceivedUiContainer.Add(cell.Object);
        var way = cell.Transform;
        moving.Add(way);
        (way.LocalPosition, way.LocalScale, way.LocalRotation) = (chestGraphicPoint.Transform.LocalPosition, new Vector2(0.2f), place.Angle * 3f);
        way.DoLocalMove(place.At, FlySeconds).SetEase(Ease.OutCubic).SetUnscaled().OnComplete(() => prize?.Land(item));
        way.DoScale(place.Scale, FlySeconds).SetEase(Ease.OutBack).SetUnscaled();
        way.DoLocalRotate(place.Angle, FlySeconds).SetEase(Ease.OutBack).SetUnscaled();
    }

    private void Hurry() => isHurried = true;

    private WaitUntil Breathe(float seconds)
    {
        var end = Time.UnscaledNow + seconds;
        return new WaitUntil(() => isHurried || Time.UnscaledNow >= end);
    }

    /// <summary>The balances may tell everything now.</summary>
    private void EmitRewards()
    {
        prize?.LandAll();
        prize = null;
    }
}
