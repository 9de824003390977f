using DataSystem.Language;
using Nimbrel.LocalizationSystem;

namespace UI.LanguageSelector;

/// <summary>Lets the player select one of the game's languages.</summary>
public sealed class LanguageSelectorManager : Component
{
    private List<LanguageItemUI>? listLanguageItemUI;

    public required Template<LanguageItemUI> languageItemUiTemplate { get; init; }

    /// <summary>Parent of the rows. Its original children are removed.</summary>
    public required SceneObject languageItemUiContainer { get; init; }

    /// <summary>Languages that are not offered.</summary>
    public List<string> listLanguageIdIgnore { get; init; } = [];

    protected override void OnEnabled()
    {
        listLanguageItemUI ??= LoadListLanguage();
        Mark(LocalizationManager.CurrentLanguageId);
    }

    private List<LanguageItemUI> LoadListLanguage()
    {
        languageItemUiContainer.Transform.DestroyAllChild();
        return [.. LocalizationManager.GetListLanguageId().Except(listLanguageIdIgnore).Select(Create)];
    }

    private LanguageItemUI Create(string languageId)
    {
        var item = languageItemUiTemplate.Create(parent: languageItemUiContainer);
        item.SetLanguageId(languageId);
        item.ButtonAttached.Clicked.AddListener(() => Choose(languageId));
        return item;
    }

    private void Choose(string languageId)
    {
        Mark(languageId);
        LanguageDI.SetLanguageIdSelected(languageId);
        LocalizationManager.SetLanguage(languageId);
    }

    private void Mark(string? languageId)
    {
        foreach (var item in listLanguageItemUI!) item.SetSelected(item.languageId == languageId);
    }
}

/// <summary>Row for one language in the list.</summary>
public sealed class LanguageItemUI : Component
{
    public required Image icon { get; init; }
    public required TextLabelLocalization textName { get; init; }
    public required Button button { get; init; }

    public required SceneObject imageSelected { get; init; }

    public string languageId { get; private set; } = "";

    public Button ButtonAttached => button;

    public void SetLanguageId(string languageId)
    {
        this.languageId = languageId;
        icon.Sprite = Art.Sprite("Language Icon/" + languageId);
        textName.key = languageId;
    }

    public void SetSelected(bool selected) => imageSelected.Active = selected;
}
