using Nimbrel.LocalizationSystem;
using Nimbrel.LocalizationSystem.LocalizationComponents;

namespace Game.Tests.Data;

public sealed class TextLocalizationTests : IDisposable
{
    private const string Setting = """
        {
          "listTextGroup": [{"id": 0, "name": "UI"}, {"id": 1, "name": "Name"}],
          "listLanguage": [{"id": "vi", "name": "Việt Nam"}, {"id": "en", "name": "English"}],
          "localizationTextProvider": {"$type": "texts", "listGroup": [
            {"groupId": 0, "listRow": [
              {"key": "level", "listColumn": [{"languageId": "vi", "text": "cấp {0:00}"}, {"languageId": "en", "text": "level {0:00}"}]},
              {"key": "two", "listColumn": [{"languageId": "vi", "text": "{0} {1}"}]}]},
            {"groupId": 1, "listRow": [{"key": "level", "listColumn": [{"languageId": "vi", "text": "tên"}]}]}]}
        }
        """;

    private readonly Host host = new();

    // Keep this field above the next one: the label must load its font before the test files hide the game's fonts.
    private readonly Label label = new() { Text = "template" };
    private readonly TestFiles files = new((LocalizationSetting.settingAssetPath, Setting));

    public TextLocalizationTests() => LocalizationManager.SetLanguage("vi");

    public void Dispose()
    {
        files.Dispose();
        host.Dispose();
    }

    [Fact]
    public void A_label_updates_when_its_key_its_parameters_or_the_language_changes()
    {
        var text = Show(new TextLabelLocalization { key = "level", useFontLocalization = false });
        Assert.Equal("cấp {0:00}", label.Text);
        text.SetParameters(7);
        // Parameters are converted to strings before they are inserted, so the number format "00" has no effect.
        Assert.Equal("cấp 7", label.Text);
        LocalizationManager.SetLanguage("en");
        Assert.Equal("level 7", label.Text);
        text.SetKey("level", TextGroup.Name);
        LocalizationManager.SetLanguage("vi");
        Assert.Equal("tên", label.Text);
        text.key = "unknown";
        Assert.Equal("tên", label.Text);
        Assert.Empty(host.Errors);

        text.SetKey("two", TextGroup.UI);
        Assert.Equal("{0} {1}", label.Text);
        Assert.Single(host.Errors);
        text.Object.DestroyNow();
        LocalizationManager.SetLanguage("en");
        Assert.Equal("{0} {1}", label.Text);
    }

    [Fact]
    public void A_label_without_a_key_keeps_the_text_of_its_template()
    {
        Show(new TextLabelLocalization { useFontLocalization = false });
        Assert.Equal("template", label.Text);
        Assert.Contains(host.Logs, x => x.Text == "Haven't entered the key for this text component: words");
    }

    [Theory]
    [InlineData("play  NOW now\tnow", "Play  NOW Now\tnow")]
    [InlineData("", "")]
    public void ConvertToCamel_capitalizes_the_first_letter_after_each_space(string text, string expected) =>
        Assert.Equal(expected, TextLocalization.ConvertToCamel(text));

    private TextLabelLocalization Show(TextLabelLocalization text)
    {
        host.Add(new SceneObject("words") { label, text });
        host.Frame();
        return text;
    }
}
