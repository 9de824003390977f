namespace Nimbrel.UI;

/// <summary>Takes the colours out of a button, a card or a row that cannot be used now.</summary>
public sealed class GreyEffect : Component
{
    private Dictionary<Label, Color>? m_dictColorTextNormal;

    public string m_shaderGrey = GreyLook.Shader;
    public string m_keyFloatGrey = GreyLook.Amount;
    public float m_valueNormal;
    public float m_valueGrey = 1f;

    /// <summary>Grey from the first frame on, until somebody says otherwise.</summary>
    public bool m_updateOnStart;

    public bool m_deactiveButtonWhenGrey = true;
    public List<Image> m_listImage = [];
    public List<Label> m_listText = [];
    public Color m_colorTextGrey = Color.Hex("#8d97bd");

    public Button? ButtonAttached { get; init; }

    public bool IsGrey
    {
        get;
        set
        {
            field = value;
            SetGrey(value);
        }
    }

    protected override void OnWake()
    {
        // The button's own look for this would darken the grey once more.
        if (ButtonAttached?.Colors is { } colors) ButtonAttached.Colors = colors with { Disabled = Color.White };
    }

    protected override void OnStart()
    {
        if (m_updateOnStart && m_dictColorTextNormal is null) SetGrey(true);
    }

    private void SetGrey(bool value)
    {
        m_dictColorTextNormal ??= m_listText.ToDictionary(label => label, label => label.Color);
        var look = GreyLook.Of(m_shaderGrey, m_keyFloatGrey, value ? m_valueGrey : m_valueNormal);
        foreach (var image in m_listImage) image.Material = look;
        foreach (var (label, normal) in m_dictColorTextNormal) label.Color = value ? m_colorTextGrey : normal;
        if (ButtonAttached is not null) ButtonAttached.Interactable = !(value && m_deactiveButtonWhenGrey);
    }
}

/// <summary>The same for things of the world.</summary>
public sealed class GreyEffectSpriteRenderer : Component
{
    private bool isSet;

    public string m_shaderGrey = GreyLook.Shader;
    public string m_keyFloatGrey = GreyLook.Amount;
    public float m_valueNormal;
    public float m_valueGrey = 1f;
    public bool m_updateOnStart;
    public List<SpriteRenderer> m_listSpriteRenderer = [];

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

    private void SetGrey(bool value)
    {
        isSet = true;
        var look = GreyLook.Of(m_shaderGrey, m_keyFloatGrey, value ? m_valueGrey : m_valueNormal);
        foreach (var renderer in m_listSpriteRenderer) renderer.Material = look;
    }
}

/// <summary>Grey materials. All that is equally grey shares one, and so is drawn together.</summary>
internal static class GreyLook
{
    public const string Shader = "grey";
    public const string Amount = "_EffectAmount";

    private static readonly Dictionary<(string, string, float), Material> Known = [];

    public static Material Of(string shader, string key, float amount)
    {
        if (Known.TryGetValue((shader, key, amount), out var known)) return known;
        var made = new Material { Shader = shader };
        made.Set(key, amount);
        return Known[(shader, key, amount)] = made;
    }
}
