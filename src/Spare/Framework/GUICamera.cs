using System.Collections;

namespace Nimbrel.UI;

/// <summary>Marks the camera that renders the UI canvases. There is only one, and it survives scene changes.</summary>
public sealed class GUICameraSingleton : Singleton<GUICameraSingleton>
{
    public static GUICameraSingleton? Instance => InstanceOrNull;

    public Camera GUICamera => Object.Require<Camera>();

    protected override string DuplicateMessage => "Chỉ có một GUICamera được tồn tại ---> Xóa";
}

/// <summary>Assigns the UI camera to the canvas on the same object.</summary>
public sealed class SetGUICameraForCanvas : Component
{
    protected override void OnWake()
    {
        // The camera may wake up after the canvas.
        if (!TrySet()) NimbrelRx.RunRoutine(Retry());
    }

    private bool TrySet()
    {
        if (GUICameraSingleton.Instance is not { } gui) return false;
        Object.Require<Canvas>().Camera = gui.GUICamera;
        return true;
    }

    private IEnumerator Retry()
    {
        for (var attempt = 0; attempt < 2; attempt++)
        {
            yield return WaitEndOfFrame.Instance;
            if (!this.IsAlive() || TrySet()) yield break;
        }
        Log.Error("Cannot set GUICamera for canvas because GUICamera not exist!", Object);
    }
}
