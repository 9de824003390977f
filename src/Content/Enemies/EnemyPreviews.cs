namespace Vantoria.Content.Enemies;

/// <summary>How menus show an enemy or a boss: his whole picture, which breathes.</summary>
public static class EnemyPreviews
{
    public static void Install() => Templates.AddFamily($"{EnemyRow.templateFolder}/UI Preview", Find);

    private static Template? Find(string id) =>
        (Art.Find($"boss/{id}") ?? Art.Find($"enemy/{id}")) is { } picture ? new Template<UiRect>(() => Kit.Picture(picture).With(new Breathing()))
            : null;

    private sealed class Breathing : Component
    {
        protected override void OnStart() =>
            Transform.DoScale(new Vector2(1.03f, 0.97f), 1.1f).SetEase(Ease.InOutSine).SetLoops(-1, LoopKind.BackAndForth).SetUnscaled();
    }
}
