using System.Globalization;
using System.Runtime.CompilerServices;
using System.Text;
using Nimbrel.Globalization;
using Nimbrel.LocalizationSystem;

namespace Vantoria.Content;

/// <summary>
/// Text of a UI element. A string such as <c>"shop"</c> is a text key. To show a string unchanged, interpolate it: <c>$"{name}"</c>.
/// </summary>
[InterpolatedStringHandler]
public readonly struct UiText
{
    private readonly StringBuilder? literal;
    private readonly string? key;
    private readonly TextGroup group;
    private readonly object?[]? values;

    public UiText(string key, params object?[] values) : this(key, TextGroup.UI, values) { }

    public UiText(string key, TextGroup group, params object?[] values) =>
        (this.key, this.group, this.values) = (key.Length > 0 ? key : null, group, values);

    /// <summary>Used by compiler-generated code to build an interpolated string.</summary>
    public UiText(int literalLength, int formattedCount) => literal = new StringBuilder(literalLength + formattedCount * 8);

    public static implicit operator UiText(string key) => new(key);

    /// <summary>Formats a number with <see cref="StringFormat.Amount"/>, such as "12500".</summary>
    public static implicit operator UiText(float number) => $"{StringFormat.Amount(number)}";

    public void AppendLiteral(string text) => literal!.Append(text);

    public void AppendFormatted<T>(T value, string? format = null) =>
        literal!.Append(value is IFormattable number ? number.ToString(format, CultureInfo.InvariantCulture) : value?.ToString());

    /// <summary>True if there is nothing to show yet, because the label is filled later.</summary>
    public bool IsEmpty => key is null && literal is not { Length: > 0 };

    /// <summary>Returns the text in the current language, or its key if the text is missing.</summary>
    public override string ToString()
    {
        if (key is null) return literal?.ToString() ?? "";
        // The language may not be known yet. Return the key for now: labels look up their text again when they start.
        if (LocalizationManager.CurrentLanguageId is null || LocalizationManager.GetText(key, group) is not { } text) return key;
        return values is { Length: > 0 } ? StringFormat.FormatOrKeep(text, values) : text;
    }

    /// <summary>Shows this text on a label, and updates the label when the language changes.</summary>
    internal void ShowOn(SceneObject x)
    {
        var label = x.Require<Label>();
        var text = x.Get<TextLabelLocalization>();
        label.Text = ToString();
        text?.useTextLocalization = key is not null;
        if (key is null) return;
        // The font's id is its index in "LBL_Localization_Setting".
        var isNew = text is null;
        text ??= new TextLabelLocalization { fontId = label.Font == Font.Bold ? 1 : label.Font == Font.Display ? 2 : 0 };
        text.SetKey(key, group, values);
        if (isNew) x.Add(text);
    }
}

public static class UiTextExtension
{
    /// <summary>Changes the text of a label, button, tab or cell.</summary>
    public static SceneObject SetText(this SceneObject part, UiText words)
    {
        words.ShowOn(part.Label().Object);
        return part;
    }

    /// <summary>Sets a button's text, in capitals. Create the button without a text, because that text could overwrite this one.</summary>
    public static SceneObject InCapitals(this SceneObject part, UiText words) =>
        part.With(new AutoRefresh(() => part.Label().Text = words.ToString().ToUpperInvariant()));

    /// <summary>Returns the label of a button, tab, cell or wallet balance.</summary>
    public static Label Label(this SceneObject part) =>
        part.GetInChildren<Label>(includeInactive: true) ?? throw new InvalidOperationException($"\"{part.Name}\" has no label.");

    /// <summary>Returns the icon of a button, cell or wallet balance.</summary>
    public static Image Icon(this SceneObject part) =>
        part.GetAllInChildren<Image>(includeInactive: true).Find(image => image.Name == "picture")
        ?? throw new InvalidOperationException($"\"{part.Name}\" has no picture.");

    /// <summary>Returns the localisation of a part's label. Use it to change the text key or placeholder values.</summary>
    internal static TextLabelLocalization Localization(this SceneObject part) => part.Label().Object.Require<TextLabelLocalization>();

    /// <summary>Shows a localised text whose placeholder is filled later, through the returned component.</summary>
    internal static TextLabelLocalization WithDynamicText(this SceneObject part, string key) => part.SetText(new UiText(key, "")).Localization();
}
