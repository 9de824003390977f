using System.Collections;

namespace Vantoria.UI;

/// <summary>Shows the remaining hit points of a boss, summed over all its parts.</summary>
public sealed class BossHpBarUI : Component, IBossHpBar
{
    private const float FillSeconds = 1f;
    private readonly List<(ListAttribute Stats, Action<float> Action)> listActionBind = [];
    private List<ListAttribute> listBossAttribute = [];

    public required Image imageFill;
    public required Label textName;

    /// <summary>Displayed fraction of the hit points. Stays at 1 until the boss can take damage.</summary>
    public float hpRemainingNormalized { get; private set; } = 1f;

    public void StartShow(IEnumerable<ObjectAttribute> listObjectAttribute)
    {
        Unbind();
        listBossAttribute = [.. listObjectAttribute.Select(x => x.ListAttribute)];
        Object.Active = true;
        StartRoutine(FillAndBind());
    }

    public void EndShow()
    {
        if (listBossAttribute.Count == 0) return;
        Unbind();
        Object.Active = false;
    }

    private IEnumerator FillAndBind()
    {
        imageFill.FillAmount = 0f;
        imageFill.DoFill(1f, FillSeconds);
        yield return new WaitSeconds(FillSeconds);
        foreach (var stats in listBossAttribute) listActionBind.Add((stats, stats.BindFillValue(AttributeId.Hp, _ => Show())));
    }

    private void Show()
    {
        var (current, total) = (0f, 0f);
        foreach (var stats in listBossAttribute)
        {
            current += stats.GetFillValue(AttributeId.Hp);
            total += stats.GetValue(AttributeId.Hp);
        }
        hpRemainingNormalized = imageFill.FillAmount = total > 0f ? Math.Clamp(current / total, 0f, 1f) : 0f;
        if (hpRemainingNormalized == 0f) Object.Active = false;
    }

    private void Unbind()
    {
        foreach (var (stats, action) in listActionBind) stats.UnbindFillValue(AttributeId.Hp, action);
        listActionBind.Clear();
    }
}
