using System.Globalization;
using System.Runtime.CompilerServices;
using System.Text;
using Nimbrel.Globalization;
using Nimbrel.LocalizationSystem;

namespace Vantoria.Content;

/// <summary>
/// What a part of a screen says. A plain string is the key of a text, which follows the player's language: <c>"shop"</c>. An
/// interpolated string and a number stand as they are written: <c>$"{held}/{needed}"</c>, <c>$"Vantoria"</c>, <c>1250</c>.
/// A text with places for values, or of another group, is written out: <c>new Words("level x", 12)</c>, <c>new Words("ship_3", TextGroup.Name)</c>.
/// A string in a variable is a key as well; what is no key, such as a player's name, is handed over as <c>$"{name}"</c>.
/// </summary>
[InterpolatedStringHandler]
public readonly struct UiText
{
    private readonly StringBuilder? written;
    private readonly string? key;
    private readonly TextGroup group;
    private readonly object?[]? values;

    public UiText(string key, params object?[] values) : this(key, TextGroup.UI, values) { }

    public UiText(string key, TextGroup group, params object?[] values) =>
        (this.key, this.group, this.values) = (key.Length > 0 ? key : null, group, values);

    /// <summary>For the compiler, which hands over the pieces of an interpolated string.</summary>
    public UiText(int literalLength, int formattedCount) => written = new StringBuilder(literalLength + formattedCount * 8);

    public static implicit operator UiText(string key) => new(key);

    /// <summary>A number, with commas between the thousands.</summary>
    public static implicit operator UiText(float number) =>
        // As it is, a float would be rounded to seven digits.
        $"{(double)number:#,##0.##}";

    public void AppendLiteral(string text) => written!.Append(text);

    public void AppendFormatted<T>(T value, string? format = null) =>
        written!.Append(value is IFormattable number ? number.ToString(format, CultureInfo.InvariantCulture) : value?.ToString());

    /// <summary>Nothing to say now: the label is filled later.</summary>
    public bool IsEmpty => key is null && written is not { Length: > 0 };

    /// <summary>As it reads in the present language; a text that is missing shows its key.</summary>
    public override string ToString()
    {
        if (key is null) return written?.ToString() ?? "";
        // Before the first language is set, the label finds its text when it starts.
        if (LocalizationManager.CurrentLanguageId is null || LocalizationManager.GetText(key, group) is not { } text) return key;
        return values is { Length: > 0 } ? StringFormat.FormatOrKeep(text, values) : text;
    }

    /// <summary>Lets a label say this, from now on in every language.</summary>
    internal void ShowOn(SceneObject x)
    {
        var label = x.Require<Label>();
        var text = x.Get<TextLabelLocalization>();
        label.Text = ToString();
        text?.useTextLocalization = key is not null;
        if (key is null) return;
        // The fonts of "Settings/LabelFonts": 0 for titles and buttons, 1 for running text.
        var isNew = text is null;
        text ??= new TextLabelLocalization { fontId = label.Font == Font.Bold ? 1 : 0 };
        text.SetKey(key, group, values);
        if (isNew) x.Add(text);
    }
}

public static class WordsExtension
{
    /// <summary>Changes what a part says: a text, or the label of a button, a tab or a cell.</summary>
    public static SceneObject SetText(this SceneObject part, UiText words)
    {
        words.ShowOn(part.Label().Object);
        return part;
    }

    /// <summary>The same in capitals, for the one main button of a screen. The part is made without words.</summary>
    public static SceneObject InCapitals(this SceneObject part, UiText words) =>
        part.With(new AutoRefresh(() => part.Label().Text = words.ToString().ToUpperInvariant()));

    /// <summary>The label of a button, a tab, a cell or a balance.</summary>
    public static Label Label(this SceneObject part) =>
        part.GetInChildren<Label>(includeInactive: true) ?? throw new InvalidOperationException($"\"{part.Name}\" has no label.");

    /// <summary>The picture that a button, a cell or a balance shows, apart from its frame.</summary>
    public static Image Icon(this SceneObject part) =>
        part.GetAllInChildren<Image>(includeInactive: true).Find(image => image.Name == "picture")
        ?? throw new InvalidOperationException($"\"{part.Name}\" has no picture.");

    /// <summary>For who changes the key or the values of a text later.</summary>
    internal static TextLabelLocalization Speech(this SceneObject part) => part.Label().Object.Require<TextLabelLocalization>();

    /// <summary>Lets a part say this from now on, with a value that comes later: the label that takes it.</summary>
    internal static TextLabelLocalization WithDynamicText(this SceneObject part, string key) => part.SetText(new UiText(key, "")).Speech();
}
