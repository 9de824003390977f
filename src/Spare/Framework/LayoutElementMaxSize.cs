namespace Nimbrel.UI;

/// <summary>Limits the size of an element, regardless of its layout or content.</summary>
public sealed class LayoutElementMaxSize : LayoutItem
{
    public bool useMaxWidth { get; set => Change(ref field, value); } = true;
    public float maxWidth { get; set => Change(ref field, value); } = 500f;
    public bool useMaxHeight { get; set => Change(ref field, value); }
    public float maxHeight { get; set => Change(ref field, value); } = 100f;

    protected override void OnEnabled()
    {
        Apply();
        base.OnEnabled();
    }

    private void Change<T>(ref T field, T value)
    {
        field = value;
        if (HasObject) Apply();
    }

    private void Apply()
    {
        MaxWidth = useMaxWidth ? maxWidth : null;
        MaxHeight = useMaxHeight ? maxHeight : null;
    }
}
