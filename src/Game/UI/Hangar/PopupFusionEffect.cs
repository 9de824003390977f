using System.Collections;

namespace Vantoria.UI;

/// <summary>Popup that animates a fusion and shows the result.</summary>
public sealed class PopupFusionEffect : Component, IBackable
{
    private const string ViewName = "popup fusion effect";
    private const float PullSeconds = 0.15f, BurstSeconds = 0.15f, ResultSeconds = 0.25f, CloseButtonDelay = 0.5f;

    private static readonly FloatRange OutwardSeconds = (0.35f, 0.5f), InwardSeconds = (1.25f, 1.5f);
    private static readonly (int Min, int Max) OutwardDistance = (350, 400), InwardDistance = (75, 125);
    private static readonly SoundData
        ChargeSound = new("UI", "Fusion"), SuccessSound = new("UI", "Fusion Won"), FailureSound = new("UI", "Fusion Lost");

    private readonly List<UiRect> listCellUI = [];
    private readonly List<SimpleLightningUI> listLightingVfx = [];
    private Pool<SimpleLightningUI> lightningVfxPool = null!;
    private bool runningLightningVfx;
    private string? evolutionStoneIdResult;

    public required ViewAnim viewAnim { get; init; }

    /// <summary>Contains the flying materials. Their positions are relative to its centre.</summary>
    public required UiRect content { get; init; }

    public required Template<Image> cellTemplate { get; init; }
    public required Ease moveToCenterEase { get; init; }

    /// <summary>Plays the explosion at a position in the local space of the popup's content.</summary>
    public required Action<Vector2> explosionVfx { get; init; }

    public required SceneObject lightningVfxContainer { get; init; }
    public required Template<SimpleLightningUI> lightningVfxTemplate { get; init; }
    public required SceneObject successPanel { get; init; }
    public required SceneObject itemSuccess { get; init; }
    public required Image imageItemIcon { get; init; }
    public required Button buttonClose_Success { get; init; }
    public required SceneObject failedPanel { get; init; }
    public required SceneObject itemFailed { get; init; }
    public required Button buttonClose_Failed { get; init; }

    public ViewAnim ViewAnim => viewAnim;

    /// <summary>True once the result is shown.</summary>
    public bool effectCompleted { get; private set; }

    public static PopupFusionEffect? GetView() => ViewResources.Instance.GetViewForce(ViewName)?.Get<PopupFusionEffect>();

    public static PopupFusionEffect? OpenStatic(IReadOnlyList<SceneObject> listCellUI, string? evolutionStoneIdResult)
    {
        var popup = GetView();
        popup?.Open(listCellUI, evolutionStoneIdResult);
        return popup;
    }

    /// <param name="listCellUIRaw">The cells whose sprites are copied into the animation. At least one.</param>
    /// <param name="evolutionStoneIdResult">Null or empty if the fusion failed.</param>
    public void Open(IReadOnlyList<SceneObject> listCellUIRaw, string? evolutionStoneIdResult)
    {
        this.evolutionStoneIdResult = evolutionStoneIdResult;
        effectCompleted = successPanel.Active = failedPanel.Active = false;
        DestroyAllCellUI();
        DestroyAllLightningVfx();
        foreach (var cell in listCellUIRaw)
        {
            var copy = cellTemplate.Create(parent: content.Object);
            copy.Sprite = cell.Require<IFusionMaterial>().imageIcon.Sprite;
            copy.Transform.Position = cell.Transform.Position;
            listCellUI.Add(copy.Rect);
        }
        viewAnim.Open();
        StartRoutine(RunEffect());
    }

    /// <summary>Called when the back key is pressed. Clicks both close buttons, of which only the visible one reacts.</summary>
    public void Back()
    {
        buttonClose_Success.Click();
        buttonClose_Failed.Click();
    }

    protected override void OnWake()
    {
        buttonClose_Success.Clicked.Add(viewAnim.Close);
        buttonClose_Failed.Clicked.Add(viewAnim.Close);
        lightningVfxPool = PoolManager.Instance.GetOrCreatePool(lightningVfxTemplate);
        lightningVfxPool.SetParentWhenInstantiate(lightningVfxContainer);
    }

    protected override void OnUpdate()
    {
        if (!runningLightningVfx) return;
        for (var i = 0; i < listLightingVfx.Count; i++)
            listLightingVfx[i].SetLocalPoints(GetCellPosition(i), GetCellPosition((i + 1) % listCellUI.Count));
    }

    private IEnumerator RunEffect()
    {
        var center = GetLocalCenterPointOfListCellUI();
        yield return MoveAll(
            cell => (center + GetOutwardDirection(cell, center) * Rng.Range(OutwardDistance.Min, OutwardDistance.Max), OutwardSeconds.Draw()),
            Ease.OutQuart);
        ChargeSound.Play();
        RunLightningVfx();
        yield return MoveAll(
            cell => (GetPosition(cell) - GetOutwardDirection(cell, center) * Rng.Range(InwardDistance.Min, InwardDistance.Max), InwardSeconds.Draw()),
            Ease.Linear);
        yield return MoveAll(_ => (center, PullSeconds), moveToCenterEase);
        StopRunLightningVfx();
        DestroyAllCellUI();
        explosionVfx(center);
        yield return new WaitRealSeconds(BurstSeconds);
        var isSuccess = !string.IsNullOrEmpty(evolutionStoneIdResult);
        if (isSuccess) imageItemIcon.Sprite = GameItemTable.GetIcon(evolutionStoneIdResult!);
        (isSuccess ? SuccessSound : FailureSound).Play();
        StartRoutine(isSuccess
            ? ShowResult(successPanel, itemSuccess, buttonClose_Success)
            : ShowResult(failedPanel, itemFailed, buttonClose_Failed));
        effectCompleted = true;
    }

    private static IEnumerator ShowResult(SceneObject panel, SceneObject item, Button close)
    {
        close.Object.Active = false;
        panel.Active = true;
        item.Transform.LocalScale = Vector2.Zero;
        item.Transform.DoScale(1f, ResultSeconds).SetEase(Ease.OutQuart);
        yield return new WaitRealSeconds(CloseButtonDelay);
        close.Object.Active = true;
    }

    /// <summary>Moves all cells. Finishes when the last one has arrived.</summary>
    private IEnumerator MoveAll(Func<UiRect, (Vector2 To, float Seconds)> getMove, Ease ease)
    {
        var moves = listCellUI.ConvertAll(cell =>
        {
            var (to, seconds) = getMove(cell);
            return cell.Transform.DoLocalMove(to, seconds).SetEase(ease);
        });
        while (moves.Exists(move => move.IsActive)) yield return null;
    }

    private void RunLightningVfx()
    {
        for (var i = 0; i < listCellUI.Count; i++) listLightingVfx.Add(lightningVfxPool.GetOut());
        runningLightningVfx = true;
    }

    private void StopRunLightningVfx()
    {
        runningLightningVfx = false;
        DestroyAllLightningVfx();
    }

    private void DestroyAllCellUI()
    {
        foreach (var cell in listCellUI) cell.Object.Destroy();
        listCellUI.Clear();
    }

    private void DestroyAllLightningVfx()
    {
        foreach (var bolt in listLightingVfx) lightningVfxPool.PutIn(bolt);
        listLightingVfx.Clear();
    }

    /// <summary>Returns the centre of the bounding box of all cells. The box always includes the origin.</summary>
    private Vector2 GetLocalCenterPointOfListCellUI()
    {
        var (min, max) = (Vector2.Zero, Vector2.Zero);
        foreach (var cell in listCellUI) (min, max) = (Vector2.Min(min, GetPosition(cell)), Vector2.Max(max, GetPosition(cell)));
        return (min + max) * 0.5f;
    }

    private static Vector2 GetPosition(UiRect cell) => cell.Transform.LocalPosition;

    private Vector2 GetCellPosition(int cell) => GetPosition(listCellUI[cell]);

    private static Vector2 GetOutwardDirection(UiRect cell, Vector2 center)
    {
        var offset = GetPosition(cell) - center;
        return offset.Length() > 0.00001f ? Vector2.Normalize(offset) : Vector2.Zero;
    }
}
