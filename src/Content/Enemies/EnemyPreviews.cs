namespace Vantoria.Content.Enemies;

/// <summary>Previews of enemies and bosses for the menus. Each is a single, gently pulsing image.</summary>
public static class EnemyPreviews
{
    /// <summary>Size of a preview. Menus scale it to the available space.</summary>
    private const float Width = 300f, Height = 240f;

    public static void Install() => Templates.AddFamily($"{EnemyRow.templateFolder}/UI Preview", Find);

    private static Template? Find(string id) =>
        Array.Find([$"boss/{id}", $"enemy/{id}"], name => Art.Find(name) is not null) is { } picture
            ? new Template<UiRect>(() => Kit.Group(id, UiRect.Center(Width, Height), Kit.Picture(picture, UiRect.Fill()).With(new Breathing())))
            : null;

    private sealed class Breathing : Component
    {
        protected override void OnStart() =>
            Transform.DoScale(new Vector2(1.03f, 0.97f), 1.1f).SetEase(Ease.InOutSine).SetLoops(-1, LoopKind.BackAndForth).SetUnscaled();
    }
}
