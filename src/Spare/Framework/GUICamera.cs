using System.Collections;

namespace Nimbrel.UI;

/// <summary>Marks the camera before which interface canvases stand. It outlives scene changes, and there is one.</summary>
public sealed class GUICameraSingleton : Singleton<GUICameraSingleton>
{
    public static GUICameraSingleton? Instance => InstanceOrNull;

    public Camera GUICamera => Object.Require<Camera>();

    protected override string DuplicateMessage => "Chỉ có một GUICamera được tồn tại ---> Xóa";
}

/// <summary>Puts the canvas of its object before the interface's camera, which may wake a moment later.</summary>
public sealed class SetGUICameraForCanvas : Component
{
    protected override void OnWake()
    {
        if (!TrySet()) NimbrelRx.RunRoutine(TryAgain());
    }

    private bool TrySet()
    {
        if (GUICameraSingleton.Instance is not { } gui) return false;
        Object.Require<Canvas>().Camera = gui.GUICamera;
        return true;
    }

    private IEnumerator TryAgain()
    {
        for (var tries = 0; tries < 2; tries++)
        {
            yield return WaitEndOfFrame.Instance;
            if (!this.IsAlive() || TrySet()) yield break;
        }
        Log.Error("Cannot set GUICamera for canvas because GUICamera not exist!", Object);
    }
}
