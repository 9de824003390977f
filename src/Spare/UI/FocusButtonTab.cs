using Nimbrel.ViewTabSystem;

namespace Vantoria.UI;

/// <summary>Highlight that slides to the button of the open tab.</summary>
public sealed class FocusButtonTab : Component
{
    private const float Speed = 15f;
    private UiRect? target;

    public required ViewTab viewTab;

    protected override void OnWake() => viewTab.TabEvent.OnOpen.Add(opened => target = opened.tabInfo.button?.Object.Rect);

    protected override void OnUpdate()
    {
        if (!target.IsAlive()) return;
        Transform.Position = Vector2.Lerp(Transform.Position, target.Transform.Position, Math.Clamp(Speed * Time.UnscaledDelta, 0f, 1f));
        Object.Rect!.Size = target.Size * target.Transform.LocalScale;
    }
}
