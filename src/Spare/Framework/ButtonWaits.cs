namespace Nimbrel.RxSystem;

/// <summary>Waits until a button has been clicked the required number of times or is destroyed.</summary>
public sealed class WaitForButtonClick : FrameWait
{
    private readonly Button? button;
    private readonly int required;
    private int progress;

    public WaitForButtonClick(Button? button, int required = 1)
    {
        this.button = button;
        this.required = required;
        if (button.IsAlive()) button.Clicked.AddListener(Button_OnClick);
        else Log.Error("Button to wait is null!");
    }

    public override bool KeepWaiting => button.IsAlive() && progress < required;

    private void Button_OnClick()
    {
        progress++;
        if (progress >= required && button.IsAlive()) button.Clicked.RemoveListener(Button_OnClick);
    }
}

public static class ButtonExtension
{
    /// <summary>Returns a token that finishes with the button's next click.</summary>
    public static WaitToken WaitClick(this Button button)
    {
        var token = new WaitToken();
        button.Clicked.AddListener(Finish);
        return token;

        void Finish()
        {
            button.Clicked.RemoveListener(Finish);
            token.SetResult();
        }
    }
}
