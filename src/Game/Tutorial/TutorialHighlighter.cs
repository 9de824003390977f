using System.Collections;
using Nimbrel.LocalizationSystem;
using Nimbrel.UI;

namespace Nimbrel.TutorialSystem;

/// <summary>Highlights one UI element by darkening the rest of the screen.</summary>
public sealed class TutorialHighlighter : Singleton<TutorialHighlighter>, IBackable
{
    private static readonly SoundData HighlightSound = new("UI", "Hint");

    private readonly List<SceneObject> elementsAtPoint = [];
    private Routine? crUpdateHighlightObjectTransform;

    public required Canvas thisCanvas { get; init; }

    /// <summary>Shows and hides the dark overlay around the highlighted element.</summary>
    public required ViewAnim viewAnim { get; init; }

    public required SceneObject overlayBlockOtherUserAction { get; init; }

    public required UiRect highlightObjectContainer { get; init; }

    /// <summary>Hint about the element. Hidden if the text is empty.</summary>
    public required TextLabelLocalization textHint { get; init; }

    /// <summary>The only instance, created on first use and kept across scenes.</summary>
    public static TutorialHighlighter Instance =>
        InstanceOrNull ?? Scenes.Persistent.Add(Templates.Require("Tutorial/highlighter").Build()).Require<TutorialHighlighter>();

    public bool IsBusy { get; private set; }
    public bool IsBlockUserAction { get; private set; }

    /// <summary>The component that is using the highlighter or has reserved it. Null if the highlighter is free.</summary>
    public Component? Owner
    {
        get => field.IsAlive() ? field : null;
        set;
    }

    public bool IsFree => !IsBusy && Owner is null;

    public UiRect? currentHighlightObjectClone { get; private set; }

    public void BlockOtherUserAction()
    {
        IsBlockUserAction = true;
        overlayBlockOtherUserAction.Active = thisCanvas.Object.Active = true;
    }

    public void UnBlockOtherUserAction()
    {
        IsBlockUserAction = overlayBlockOtherUserAction.Active = false;
        DeactivateIfIdle();
    }

    /// <summary>Shows and returns a highlighted copy of an element. Null if the element is not visible or another is highlighted.</summary>
    /// <param name="hint">Localisation key of a short hint.</param>
    public UiRect? HighlightObject(UiRect element, string hint = "")
    {
        if (IsBusy)
        {
            Log.Error("Tutorial Highlighter is busy", this);
            return null;
        }
        if (!IsInSight(element)) return null;
        textHint.Object.Active = hint.Length > 0;
        if (hint.Length > 0) textHint.SetKey(hint, TextGroup.UI);
        IsBusy = true;
        // Activate the object now, because the Follow routine below can only start on an active object.
        thisCanvas.Object.Active = true;
        currentHighlightObjectClone = new UiRect { Pivot = element.Pivot, Size = element.Size };
        var face = UiRect.Fill();
        face.Pivot = element.Pivot;
        highlightObjectContainer.Object.Add(new SceneObject("place")
        {
            currentHighlightObjectClone, new SceneObject("lit " + element.Object.Name) { face, new Mirror { Subject = element.Object } },
        });
        crUpdateHighlightObjectTransform = StartRoutine(Follow(element, currentHighlightObjectClone));
        viewAnim.Open();
        HighlightSound.Play();
        return currentHighlightObjectClone;
    }

    /// <summary>Shows and returns a highlighted copy of a button. A tap on the copy clicks the original button.</summary>
    public Button? HighlightButton(Button button, bool endHighlightOnClick, string hint = "")
    {
        if (HighlightObject(button.Object.Rect!, hint) is not { } copy) return null;
        var lit = new Button();
        lit.Clicked.AddListener(Click);
        // The copy's scale is reset to the original's in every frame, so the press effect must scale the copy's child.
        copy.Object.Children[0].With(lit, new ButtonClickEffect_Scale());
        return lit;

        void Click()
        {
            lit.Clicked.RemoveListener(Click);
            if (endHighlightOnClick) EndHighlight();
            button.Click();
        }
    }

    public void EndHighlight()
    {
        crUpdateHighlightObjectTransform?.Stop();
        crUpdateHighlightObjectTransform = null;
        if (currentHighlightObjectClone is { } copy) copy.Object.Destroy();
        currentHighlightObjectClone = null;
        viewAnim.Close();
        IsBusy = false;
    }

    /// <summary>Called when the back key is pressed. Ends the highlight and unblocks the screen.</summary>
    public void Back()
    {
        if (IsBusy) EndHighlight();
        UnBlockOtherUserAction();
    }

    public void BringOtherCanvasToFront(Canvas other)
    {
        (other.Space, other.Camera, other.SortingLayer, other.Order) =
            (thisCanvas.Space, thisCanvas.Camera, thisCanvas.SortingLayer, thisCanvas.Order + 1);
    }

    /// <summary>True if the element is visible. A button must also be able to receive a tap.</summary>
    public bool IsInSight(UiRect element)
    {
        if (!element.Object.IsAlive() || !element.Object.ActiveInHierarchy) return false;
        Ui.FindElementsAt(element.ScreenPosition, elementsAtPoint);
        var top = elementsAtPoint.Find(x => x.GetInParents<TutorialHighlighter>() is null);
        if (element.Object.Get<Button>() is not null) return top is not null && IsSelfOrDescendant(top, element.Object);
        return top is null || IsSelfOrDescendant(top, element.Object) || IsSelfOrDescendant(element.Object, top);
    }

    private static bool IsSelfOrDescendant(SceneObject x, SceneObject ancestor)
    {
        for (SceneObject? current = x; current is not null; current = current.Parent)
            if (current == ancestor) return true;
        return false;
    }

    protected override string DuplicateMessage => "Chỉ nên tồn tại 1 TutorialHighLighter";

    protected override void OnSingletonWake()
    {
        viewAnim.ViewEvent.OnClosed.Add(_ => DeactivateIfIdle());
        overlayBlockOtherUserAction.Active = thisCanvas.Object.Active = false;
    }

    private void DeactivateIfIdle()
    {
        if (!IsBlockUserAction && !viewAnim.IsOpen && !viewAnim.IsClosing) thisCanvas.Object.Active = false;
    }

    private IEnumerator Follow(UiRect element, UiRect copy)
    {
        var root = element.Object;
        while (root.Parent?.Rect is not null) root = root.Parent;
        while (true)
        {
            // The player must not get stuck if the element disappears.
            if (!IsInSight(element))
            {
                Back();
                yield break;
            }
            var scale = element.Transform.WorldScale / root.Transform.LocalScale;
            if (float.IsFinite(scale.X)) copy.Transform.LocalScale = scale;
            copy.Size = element.Size;
            var screenPosition = element.Canvas!.WorldToScreen(element.Transform.Position);
            copy.Transform.LocalPosition = highlightObjectContainer.FromScreen(screenPosition);
            yield return WaitEndOfFrame.Instance;
        }
    }
}
