namespace Nimbrel.UI;

/// <summary>Takes the colours out of what cannot be used now, and gives them back.</summary>
public abstract class GreyEffectBase : Component
{
    // All that is equally grey shares one material, and so is drawn together.
    private static readonly Dictionary<(string, string, float), Material> Looks = [];

    private bool isSet;

    public string m_shaderGrey = "grey";
    public string m_keyFloatGrey = "_EffectAmount";
    public float m_valueNormal;
    public float m_valueGrey = 1f;

    /// <summary>Grey from the first frame on, until somebody says otherwise.</summary>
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

    private protected abstract void Show(bool isGrey, Material look);

    private void SetGrey(bool value)
    {
        isSet = true;
        var key = (m_shaderGrey, m_keyFloatGrey, value ? m_valueGrey : m_valueNormal);
        if (!Looks.TryGetValue(key, out var look))
        {
            Looks[key] = look = new Material { Shader = m_shaderGrey };
            look.Set(key.m_keyFloatGrey, key.Item3);
        }
        Show(value, look);
    }
}

/// <summary>For a button, a card or a row.</summary>
public sealed class GreyEffect : GreyEffectBase
{
    private Dictionary<Label, Color>? m_dictColorTextNormal;
    private Sprite? normalFrame;

    public bool m_deactiveButtonWhenGrey = true;
    public List<Image> m_listImage = [];
    public List<Label> m_listText = [];
    public Color m_colorTextGrey = Color.Hex("#c6ccde");

    public Button? ButtonAttached { get; init; }

    /// <summary>Takes the place of the button's picture, also while a grey button can still be tapped.</summary>
    public Sprite? GreyFrame { get; init; }

    protected override void OnWake()
    {
        // The button's own look for this would darken the grey once more.
        if (ButtonAttached?.Colors is { } colors) ButtonAttached.Colors = colors with { Disabled = Color.White };
    }

    private protected override void Show(bool isGrey, Material look)
    {
        m_dictColorTextNormal ??= m_listText.ToDictionary(label => label, label => label.Color);
        foreach (var image in m_listImage) image.Material = look;
        foreach (var (label, normal) in m_dictColorTextNormal)
        {
            label.Color = isGrey ? m_colorTextGrey : normal;
            // For the pictures between the words.
            label.Material = look;
        }
        if (ButtonAttached is null) return;
        ButtonAttached.Interactable = !(isGrey && m_deactiveButtonWhenGrey);
        if (GreyFrame is null || ButtonAttached.Image is not { } frame) return;
        if (isGrey && frame.Sprite != GreyFrame) (normalFrame, frame.Sprite) = (frame.Sprite, GreyFrame);
        else if (!isGrey && normalFrame is not null) (frame.Sprite, normalFrame) = (normalFrame, null);
    }
}
