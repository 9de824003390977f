using Nimbrel.UI;

namespace lightening;

/// <summary>Flickering lightning that is drawn on a canvas.</summary>
public sealed class LighteningScriptUI : LighteningScript
{
    /// <summary>Renderer of the bolt. If null, the one on the same object is used.</summary>
    public LineRendererUI? lineRendererUI;

    protected override void OnWake()
    {
        lineRendererUI ??= Object.Require<LineRendererUI>();
        lineRenderer = lineRendererUI.lineConfig;
        base.OnWake();
    }

    protected override void OnEnabled()
    {
        lineRendererUI!.Enabled = true;
        base.OnEnabled();
    }

    protected override void OnDisabled() => lineRendererUI!.Enabled = false;
}
