namespace Nimbrel.UI;

/// <summary>Greys out sprites in the world.</summary>
public sealed class GreyEffectSpriteRenderer : GreyEffectBase
{
    public List<SpriteRenderer> m_listSpriteRenderer = [];

    private protected override void Show(bool isGrey, Material material)
    {
        foreach (var renderer in m_listSpriteRenderer) renderer.Material = material;
    }
}
