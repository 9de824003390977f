using System.Collections;
using Nimbrel.LocalizationSystem;
using Nimbrel.UI;

namespace Nimbrel.TutorialSystem;

/// <summary>
/// Draws the player's eye to one element: all else grows dark, and the element shines above it, alive and in its place. A lit button works
/// like the real one. The back key and whatever hides the element end it, so that nobody is ever locked in.
/// </summary>
public sealed class TutorialHighlighter : Singleton<TutorialHighlighter>, IBackable
{
    private static readonly SoundData Appears = new("UI", "Hint");

    private readonly List<SceneObject> found = [];
    private Routine? crUpdateHighlightObjectTransform;

    public required Canvas thisCanvas { get; init; }

    /// <summary>The darkness.</summary>
    public required ViewAnim viewAnim { get; init; }

    /// <summary>Swallows every touch.</summary>
    public required SceneObject overlayBlockOtherUserAction { get; init; }

    public required UiRect highlightObjectContainer { get; init; }

    /// <summary>What is said about the element; nothing while the text is empty.</summary>
    public required TextLabelLocalization textHint { get; init; }

    /// <summary>The one of the whole run, made when it is first needed.</summary>
    public static TutorialHighlighter Instance =>
        InstanceOrNull ?? Scenes.Persistent.Add(Templates.Require("Tutorial/highlighter").Build()).Require<TutorialHighlighter>();

    public bool IsBusy { get; private set; }
    public bool IsBlockUserAction { get; private set; }

    /// <summary>Whether a tap beside the element changes nothing; otherwise it ends the light.</summary>
    public bool Insists { get; private set; }

    /// <summary>Whoever waits for his light or has it, so that two never want it at once.</summary>
    public Component? Owner
    {
        get => field.IsAlive() ? field : null;
        set;
    }

    public bool IsFree => !IsBusy && Owner is null;

    /// <summary>The copy on show.</summary>
    public UiRect? currentHighlightObjectClone { get; private set; }

    public void BlockOtherUserAction()
    {
        IsBlockUserAction = true;
        overlayBlockOtherUserAction.Active = thisCanvas.Object.Active = true;
    }

    public void UnBlockOtherUserAction()
    {
        IsBlockUserAction = overlayBlockOtherUserAction.Active = false;
        Rest();
    }

    /// <summary>Lights an element and answers its copy; none while another one is lit, or when it is out of sight.</summary>
    /// <param name="hint">The key of a short sentence.</param>
    /// <param name="insists">See <see cref="Insists"/>.</param>
    public UiRect? HighlightObject(UiRect element, string hint = "", bool insists = true)
    {
        if (IsBusy)
        {
            Log.Error("Tutorial Highlighter is busy", this);
            return null;
        }
        if (!IsInSight(element)) return null;
        textHint.Object.Active = hint.Length > 0;
        if (hint.Length > 0) textHint.SetKey(hint, TextGroup.UI);
        (IsBusy, Insists) = (true, insists);
        // The routine needs an object that is switched on.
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
        Appears.Play();
        return currentHighlightObjectClone;
    }

    /// <summary>Lights a button. A tap on the copy does all that a tap on the real one does.</summary>
    public Button? HighlightButton(Button button, bool endHighlightOnClick, string hint = "", bool insists = true)
    {
        if (HighlightObject(button.Object.Rect!, hint, insists) is not { } copy) return null;
        var lit = new Button();
        lit.Clicked.AddListener(Click);
        // Below the copy, whose size follows the original.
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

    /// <summary>Ends the highlight and gives the screen back.</summary>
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

    /// <summary>Nothing but the highlight itself lies over the element, and a button would hear a tap.</summary>
    public bool IsInSight(UiRect element)
    {
        if (!element.Object.IsAlive() || !element.Object.ActiveInHierarchy) return false;
        Ui.ElementsAt(element.OnScreen, found);
        var top = found.Find(x => x.GetInParents<TutorialHighlighter>() is null);
        if (element.Object.Get<Button>() is not null) return top is not null && IsBelow(top, element.Object);
        return top is null || IsBelow(top, element.Object) || IsBelow(element.Object, top);
    }

    private static bool IsBelow(SceneObject x, SceneObject above)
    {
        for (SceneObject? at = x; at is not null; at = at.Parent)
            if (at == above) return true;
        return false;
    }

    protected override string DuplicateMessage => "Chỉ nên tồn tại 1 TutorialHighLighter";

    protected override void OnSingletonWake()
    {
        viewAnim.ViewEvent.OnClosed.Add(_ => Rest());
        overlayBlockOtherUserAction.Active = thisCanvas.Object.Active = false;
    }

    /// <summary>Nothing is left to be seen or blocked.</summary>
    private void Rest()
    {
        if (!IsBlockUserAction && !viewAnim.IsOpen && !viewAnim.IsClosing) thisCanvas.Object.Active = false;
    }

    private IEnumerator Follow(UiRect element, UiRect copy)
    {
        var root = element.Object;
        while (root.Parent?.Rect is not null) root = root.Parent;
        while (true)
        {
            if (!IsInSight(element))
            {
                Back();
                yield break;
            }
            var scale = element.Transform.WorldScale / root.Transform.LocalScale;
            if (float.IsFinite(scale.X)) copy.Transform.LocalScale = scale;
            copy.Size = element.Size;
            var place = element.Canvas!.WorldToScreen(element.Transform.Position);
            copy.Transform.LocalPosition = highlightObjectContainer.FromScreen(place);
            yield return WaitEndOfFrame.Instance;
        }
    }
}
