namespace GrdpSystem;

/// <summary>Popup with the terms of service. The player can only accept them.</summary>
public sealed class PopupGDRPManager : Component
{
    private const string ViewName = "popup gdrp";

    private WaitToken<bool>? wtWaitAccept;

    public required ViewAnim viewAnim { get; init; }
    public required Button buttonTermOfService { get; init; }
    public required Button buttonPrivacyPolicy { get; init; }
    public required Button buttonAccept { get; init; }

    public static WaitToken<bool> OpenStatic() => ViewResources.Instance.Require<PopupGDRPManager>(ViewName).Open();

    public WaitToken<bool> Open()
    {
        if (wtWaitAccept is { IsFinished: false })
        {
            Log.Error("Popup GDRP đang show rồi");
            return wtWaitAccept;
        }
        wtWaitAccept = new WaitToken<bool>();
        viewAnim.Open();
        return wtWaitAccept;
    }

    protected override void OnWake()
    {
        buttonTermOfService.Clicked.Add(() => Desktop.Current.OpenLink(PrivacySetting.Current.termsOfServiceAddress));
        buttonPrivacyPolicy.Clicked.Add(() => Desktop.Current.OpenLink(PrivacySetting.Current.privacyPolicyAddress));
        buttonAccept.Clicked.Add(() =>
        {
            viewAnim.Close();
            if (wtWaitAccept is { IsFinished: false } waiting) waiting.SetResult(true);
        });
    }
}
