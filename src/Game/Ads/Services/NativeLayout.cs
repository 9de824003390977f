namespace Nimbrel.AdsSystem;

/// <summary>One element of a native ad, such as its title, and the widget that displays it.</summary>
public sealed class NativeElement<T>(SceneObject? widgetObject = null, Action<T>? setContentAction = null)
{
    private Action<T>? setContentAction = setContentAction;

    public SceneObject? widgetObject { get; set; } = widgetObject;

    public T? content { get; set; }

    public void RegisterSetContentAction(Action<T> action) => setContentAction = action;

    /// <summary>Stores the content and passes it to the widget. Exceptions thrown by the widget are only logged.</summary>
    public void SetContent(T value)
    {
        content = value;
        if (setContentAction is not null) SafeCall.Run(setContentAction, value);
    }
}

/// <summary>The elements of a native ad. Each layout can only be used for one ad.</summary>
public sealed class NativeLayout
{
    public NativeElement<Sprite?> mainIcon = new();
    public NativeElement<Sprite?> choicesIcon = new();
    public NativeElement<string> textHeadline = new();
    public NativeElement<string> textBody = new();
    public NativeElement<string> textCallToAction = new();
    public NativeElement<string> textAdvertiser = new();
    public NativeElement<string> textStore = new();
    public NativeElement<string> textPrice = new();
    public NativeElement<float> starRating = new();

    /// <summary>Images of the ad, starting with the background.</summary>
    public List<NativeElement<Sprite?>> listImage = [];
}
