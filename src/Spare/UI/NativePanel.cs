using System.Collections;
using System.Globalization;
using Nimbrel.AdsSystem;

namespace AdsSystem;

/// <summary>Shows a native ad in the game's own widgets. Invisible until an ad is available.</summary>
public sealed class NativePanel : Component
{
    private const float InitCheckInterval = 0.5f;

    private bool isShowing;
    private Routine? crAutoShow;

    public bool autoShowOnEnable = true;
    public UiGroup? canvasGroup;

    /// <summary>Widget for the ad's main image.</summary>
    public required Image imageMainBg;

    /// <summary>Widgets for further images of the ad, besides the main image and the icons.</summary>
    public List<Image?> listImageOptional = [];

    public Image? imageMainIcon;
    public Image? imageChoicesIcon;
    public Label? textHeadline;
    public Label? textBody;
    public Label? textCallToAction;
    public Label? textAdvertiser;
    public Label? textStore;
    public Label? textPrice;
    public Label? textStarRating;

    public void AutoShow()
    {
        StopRoutine(crAutoShow);
        crAutoShow = StartRoutine(ShowWhenInitialized());
    }

    public void Show()
    {
        if (isShowing) return;
        isShowing = true;
        SetAlpha(0f);
        AdsManager.Native.Show(null, CreateLayout()).OnFinish(token =>
        {
            isShowing = false;
            if (!token.HasResulted || token.Result != ShowNativeResult.Success) return;
            SetAlpha(1f);
            Log.Info("Show Native Ads Success");
        });
    }

    protected override void OnEnabled()
    {
        if (autoShowOnEnable) AutoShow();
    }

    private static void Bind(NativeElement<Sprite?> element, Image? image)
    {
        if (image is null) return;
        element.widgetObject = image.Object;
        element.RegisterSetContentAction(sprite => image.Sprite = sprite);
    }

    private static void Bind<T>(NativeElement<T> element, Label? label, string format = "{0}")
    {
        if (label is null) return;
        element.widgetObject = label.Object;
        element.RegisterSetContentAction(content => label.Text = string.Format(CultureInfo.InvariantCulture, format, content));
    }

    private NativeLayout CreateLayout()
    {
        var layout = new NativeLayout();
        Bind(layout.mainIcon, imageMainIcon);
        Bind(layout.choicesIcon, imageChoicesIcon);
        Bind(layout.textHeadline, textHeadline);
        Bind(layout.textBody, textBody);
        Bind(layout.textCallToAction, textCallToAction);
        Bind(layout.textAdvertiser, textAdvertiser);
        Bind(layout.textStore, textStore);
        Bind(layout.textPrice, textPrice);
        Bind(layout.starRating, textStarRating, "{0:0.0}");
        foreach (var image in listImageOptional.Prepend(imageMainBg).OfType<Image>())
        {
            var element = new NativeElement<Sprite?>();
            Bind(element, image);
            layout.listImage.Add(element);
        }
        return layout;
    }

    private IEnumerator ShowWhenInitialized()
    {
        SetAlpha(0f);
        while (!AdsManager.IsInitialized) yield return new WaitRealSeconds(InitCheckInterval);
        Show();
    }

    private void SetAlpha(float alpha)
    {
        if (canvasGroup is not null) canvasGroup.Alpha = alpha;
    }
}
