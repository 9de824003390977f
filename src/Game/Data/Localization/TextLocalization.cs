using System.Globalization;
using Nimbrel.Globalization;

namespace Nimbrel.LocalizationSystem.LocalizationComponents;

/// <summary>Keeps a displayed text in the current language.</summary>
public abstract class TextLocalization : Component
{
    private string currentKey = "";
    private int currentGroupId;
    private string[] parameterTexts = [];
    private Action? actionOnLanguageChanged;

    /// <summary>False to show the text as it is, without translating it.</summary>
    public bool useTextLocalization { get; set; } = true;

    public bool updateTextOnStart { get; init; } = true;

    /// <summary>True to capitalise the first letter of each word.</summary>
    public bool camel { get; init; }

    public bool upperCaseFirstChar { get; init; }

    public string key
    {
        get => currentKey;
        set => SetKey(value, currentGroupId);
    }

    public int groupId
    {
        get => currentGroupId;
        set => SetKey(currentKey, value);
    }

    public TextGroup group
    {
        get => (TextGroup)currentGroupId;
        set => groupId = (int)value;
    }

    public string groupName
    {
        get => LocalizationManager.GetGroupTextNameById(currentGroupId);
        set => groupId = LocalizationManager.GetGroupTextIdByName(value);
    }

    protected abstract string Text { get; set; }

    /// <summary>Sets the values for {0}, {1} and so on. Format specifiers, as in {0:N2}, are ignored.</summary>
    public void SetParameters(params object?[]? parameters)
    {
        parameterTexts = Array.ConvertAll(parameters ?? [], value => Convert.ToString(value, CultureInfo.InvariantCulture) ?? "");
        Refresh();
    }

    public void SetKey(string key, object?[]? parameters) => SetKey(key, currentGroupId, parameters);

    public void SetKey(string key, TextGroup group) => SetKey(key, (int)group);

    public void SetKey(string key, TextGroup group, object?[]? parameters) => SetKey(key, (int)group, parameters);

    public void SetKey(string key, int groupId)
    {
        (currentKey, currentGroupId) = (key, groupId);
        Refresh();
    }

    public void SetKey(string key, int groupId, object?[]? parameters)
    {
        (currentKey, currentGroupId) = (key, groupId);
        SetParameters(parameters);
    }

    protected override void OnStart()
    {
        actionOnLanguageChanged = LocalizationManager.ListenOnLanguageChangedPersistent(OnLanguageChanged);
        if (updateTextOnStart) UpdateText();
    }

    protected override void OnDestroyed() => StopListening();

    protected virtual void OnLanguageChanged() => UpdateText();

    protected virtual void UpdateText()
    {
        if (!useTextLocalization) return;
        if (!this.IsAlive())
        {
            Log.Info("<color=red>Element Language này đã bị destroy ---> Remove Action</color>");
            StopListening();
            return;
        }
        if (string.IsNullOrEmpty(currentKey))
        {
            Log.Info("Haven't entered the key for this text component: " + Name, this);
            return;
        }
        // If the language has no text for the key, the previous text stays.
        if (LocalizationManager.GetText(currentKey, currentGroupId) is not { } text) return;
        if (parameterTexts.Length > 0) text = StringFormat.FormatOrKeep(text, parameterTexts, this);
        Text = camel ? ConvertToCamel(text) : upperCaseFirstChar ? UpperCaseFirstChar(text) : text;
    }

    internal static string ConvertToCamel(string text) => string.Create(text.Length, text, static (to, from) =>
    {
        for (var i = 0; i < to.Length; i++)
            to[i] = i == 0 || from[i - 1] == ' ' ? char.ToUpperInvariant(from[i]) : from[i];
    });

    public static string UpperCaseFirstChar(string text) => text.Length == 0 ? text : char.ToUpperInvariant(text[0]) + text[1..];

    private void Refresh()
    {
        // A component that is not attached yet is updated by OnStart.
        if (HasObject) UpdateText();
    }

    private void StopListening()
    {
        if (actionOnLanguageChanged is null) return;
        LocalizationManager.UnListenOnLanguageChangedPersistent(actionOnLanguageChanged);
        actionOnLanguageChanged = null;
    }
}
