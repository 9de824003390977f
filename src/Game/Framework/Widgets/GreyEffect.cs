namespace Nimbrel.UI;

/// <summary>Displays UI elements in grey while they cannot be used.</summary>
public abstract class GreyEffectBase : Component
{
    // Elements with the same settings share one material, so that they are drawn in one draw call.
    private static readonly Dictionary<(string, string, float), Material> Materials = [];

    private bool isSet;

    public string m_shaderGrey = "grey";
    public string m_keyFloatGrey = "_EffectAmount";
    public float m_valueNormal;
    public float m_valueGrey = 1f;

    /// <summary>True to make the element grey in OnStart, unless <see cref="IsGrey"/> has been set before.</summary>
    public bool m_updateOnStart;

    public bool IsGrey
    {
        get;
        set
        {
            field = value;
            SetGrey(value);
        }
    }

    protected override void OnStart()
    {
        if (m_updateOnStart && !isSet) SetGrey(true);
    }

    private protected abstract void Show(bool isGrey, Material material);

    private void SetGrey(bool value)
    {
        isSet = true;
        var key = (m_shaderGrey, m_keyFloatGrey, value ? m_valueGrey : m_valueNormal);
        if (!Materials.TryGetValue(key, out var material))
        {
            Materials[key] = material = new Material { Shader = m_shaderGrey };
            material.Set(key.m_keyFloatGrey, key.Item3);
        }
        Show(value, material);
    }
}

/// <summary>Greys out a button, a card or a row.</summary>
public sealed class GreyEffect : GreyEffectBase
{
    private Dictionary<Label, Color>? m_dictColorTextNormal;
    private Sprite? normalFrame;

    public bool m_deactiveButtonWhenGrey = true;
    public List<Image> m_listImage = [];
    public List<Label> m_listText = [];
    public Color m_colorTextGrey = Color.Hex("#c6ccde");

    public Button? ButtonAttached { get; init; }

    /// <summary>Sprite of the button while it is grey. Null keeps the normal sprite.</summary>
    public Sprite? GreyFrame { get; init; }

    protected override void OnWake()
    {
        // The button's own disabled colour would darken the grey even more.
        if (ButtonAttached?.Colors is { } colors) ButtonAttached.Colors = colors with { Disabled = Color.White };
    }

    private protected override void Show(bool isGrey, Material material)
    {
        m_dictColorTextNormal ??= m_listText.ToDictionary(label => label, label => label.Color);
        foreach (var image in m_listImage) image.Material = material;
        foreach (var (label, normal) in m_dictColorTextNormal)
        {
            label.Color = isGrey ? m_colorTextGrey : normal;
            // This also greys out the sprites that are embedded in the text.
            label.Material = material;
        }
        if (ButtonAttached is null) return;
        ButtonAttached.Interactable = !(isGrey && m_deactiveButtonWhenGrey);
        if (GreyFrame is null || ButtonAttached.Image is not { } frame) return;
        if (isGrey && frame.Sprite != GreyFrame) (normalFrame, frame.Sprite) = (frame.Sprite, GreyFrame);
        else if (!isGrey && normalFrame is not null) (frame.Sprite, normalFrame) = (normalFrame, null);
    }
}
