using Nimbrel.SoundSystem.UI;
using Nimbrel.UI;

namespace Vantoria.Content.UI;

/// <summary>Builds the popup with the settings for sound, graphics and language.</summary>
public static class PopupSettingLook
{
    private const float RowHeight = 84f;

    [Template("View/settings")]
    public static readonly Template<PopupSettingManager> View = new(() =>
    {
        var version = Kit.Text("", 27f, UiRect.Fill(), Kit.Soft);
        var hidden = new Button { Colors = null, PressedScale = 1f };
        var contact = Kit.Button("contact us", tone: Tone.Blue, at: UiRect.Center(height: 92f), icon: "item/mail", size: 32f);
        var consent = Kit.RoundButton("icon/lock", at: UiRect.At(Align.BottomLeft, 24f, 14f, 64f, 68f));
        var popup = Kit.Popup("settings", 620f, 690f,
            new SceneObject("rows")
            {
                UiRect.Fill(40f, 84f, 40f, 110f), new VerticalLayout { Spacing = 16f, ChildWidth = ChildSize.Expand },
                Volume("music", "icon/music_on", SoundType.Music),
                Volume("sound", "icon/sound_on", SoundType.SFX, SoundType.UI),
                Bloom(),
                Kit.Button("language", () => ViewResources.Instance.OpenViewForce("language"), Tone.Blue, UiRect.Center(height: 92f), "icon/globe",
                    32f),
                contact,
            },
            new SceneObject("version") { UiRect.At(Align.Bottom, 0f, 26f, 200f, 46f), new TouchArea(), hidden, version },
            consent,
            PopupCheatLook.OpenButton(UiRect.At(Align.BottomRight, -24f, 14f, 64f, 68f)));
        return popup.With(new PopupSettingManager
        {
            textVersion = version.Require<Label>(), buttonEnableCheat = hidden, buttonContactUs = contact.Require<Button>(),
            openLink = link => Desktop.Current.OpenLink(link),
            buttonRevokeConsent = consent.Require<Button>(), showConsentForm = AdmobGDPR.ShowConsentFormForRevoke,
        });
    });

    private static SceneObject Row(string key, string icon, SceneObject control) => Kit.Panel("panel_inner", UiRect.Center(height: RowHeight),
        Kit.Picture(icon, UiRect.At(Align.Left, 18f, 0f, 46f, 46f)),
        Kit.Text(key, 30f, UiRect.At(Align.Left, 76f, 0f, 160f, 44f), align: Align.Left), control);

    private static SceneObject Volume(string key, string icon, params List<SoundType> channels)
    {
        var slider = Kit.Slider(1f, at: UiRect.At(Align.Right, -20f, 0f, 270f, 64f));
        return Row(key, icon, slider.With(new VolumeSlider { slider = slider.Require<Slider>(), listSoundType = channels }));
    }

    private static SceneObject Bloom()
    {
        var (off, on) = (ToggleButton("off"), ToggleButton("on"));
        var pair = new SceneObject("sides")
        {
            UiRect.At(Align.Right, -20f, 0f, 270f, 62f),
            new HorizontalLayout { Spacing = 8f, ChildWidth = ChildSize.Expand, ChildHeight = ChildSize.Expand },
            new ToggleGroup(), off, on,
        };
        return Row("bloom", "item/star", pair.With(new BloomSettingUI { toggleOff = off.Require<Toggle>(), toggleOn = on.Require<Toggle>() }));
    }

    private static SceneObject ToggleButton(string key)
    {
        var chosen = new SceneObject("chosen") { UiRect.Fill(), new Image { Sprite = Art.Sprite("ui/button_small_blue"), BlocksTouches = false } };
        return Kit.Panel("button_small_grey", UiRect.Center(), new Toggle { OnMark = chosen }, new ButtonClickEffect_Scale(), chosen,
            Kit.Text(key, 27f, UiRect.Fill(8f, 10f, 8f, 4f)));
    }
}
