namespace Nimbrel.Effect.Bloom;

/// <summary>Camera effect that makes the bright parts of the image glow.</summary>
public sealed class BloomCore : CameraEffect
{
    private const string ShaderName = "bloom";

    /// <summary>Brightness above which a pixel glows. Plain white has a brightness of 1.</summary>
    private const float Threshold = 1.3f;

    private const int MaxTargets = 16;

    private readonly RenderTarget prefiltered;
    private readonly RenderTarget final;
    private readonly RenderTarget[] downsampled = new RenderTarget[MaxTargets];
    private readonly RenderTarget[] upsampled = new RenderTarget[MaxTargets];
    private readonly Material prefilter = Pass(0), downsample = Pass(1), lastUpsample = Pass(3), combine = Pass(4);
    private readonly Material[] upsample = new Material[MaxTargets];
    private readonly float resolution;

    /// <param name="resolution">Resolution of the texture with the bright parts: 1 is half the screen's resolution.</param>
    public BloomCore(float resolution)
    {
        this.resolution = resolution;
        var screenFraction = resolution / 2f;
        prefiltered = Target(screenFraction);
        for (var i = 0; i < MaxTargets; i++)
        {
            screenFraction /= 2f;
            (downsampled[i], upsampled[i], upsample[i]) = (Target(screenFraction), Target(screenFraction), Pass(2));
            upsample[i].Set("_BaseTex", downsampled[i]);
        }
        final = Target(resolution / 4f);
        prefilter.Set("_Threshold", MathF.Pow(Threshold, 2.2f));
        combine.Set("_BaseTex", final);
    }

    public float Intensity { get; set; } = 0.5f;

    public int MaxIterations { get; set; } = MaxTargets;

    /// <summary>Returns how many times to halve the image, and the blur radius.</summary>
    public static (int Iterations, float SampleScale) CalculateSteps(int height, int maxIterations)
    {
        var steps = MathF.Log2(height) - 1f;
        var whole = (int)steps;
        // Rounding the number of steps would make the glow jump in size as the image grows, so the radius compensates for that.
        return (Math.Clamp(whole, 1, maxIterations), (steps + 0.5f - whole) * 0.5f);
    }

    public override void Draw(DrawList list, RenderTarget picture, RenderTarget? target)
    {
        var height = (int)(picture.Height / 2 * resolution);
        // A render target has no size before its first frame.
        if (height < 1)
        {
            list.Show(picture, target, Material.Default);
            return;
        }
        var (iterations, sampleScale) = CalculateSteps(height, MaxIterations);
        list.Show(picture, prefiltered, prefilter);
        var last = prefiltered;
        for (var i = 0; i < iterations; i++) last = Step(list, last, downsampled[i], downsample);
        for (var i = iterations - 2; i >= 0; i--)
        {
            upsample[i].Set("_SampleScale", sampleScale);
            last = Step(list, last, upsampled[i], upsample[i]);
        }
        lastUpsample.Set("_SampleScale", sampleScale);
        Step(list, last, final, lastUpsample);
        combine.Set("_Intensity", MathF.Max(0f, Intensity));
        // If the shader is missing, Show draws the image without it, so only the glow is lost.
        list.Show(picture, target, combine);
    }

    private static RenderTarget Step(DrawList list, RenderTarget from, RenderTarget to, Material material)
    {
        list.Show(from, to, material);
        return to;
    }

    private static Material Pass(int number) => new() { Shader = $"{ShaderName}:{number}" };

    private static RenderTarget Target(float screenFraction) => new(screenFraction) { IsHdr = true };
}

/// <summary>Adds bloom to the camera on the same object while this component is enabled.</summary>
public sealed class MobileBloomORI : Component
{
    private BloomCore? bloom;

    public float resolution = 0.5f;
    public float intensity = 0.5f;

    /// <summary>Maximum number of times that the image's resolution is halved. Must not exceed 16, the number of render targets.</summary>
    public int maxIterations = 16;

    protected override void OnWake()
    {
        bloom = new BloomCore(resolution) { Intensity = intensity, MaxIterations = maxIterations, Enabled = false };
        Object.Require<Camera>().Effects.Add(bloom);
    }

    protected override void OnEnabled() => bloom!.Enabled = true;

    protected override void OnDisabled() => bloom!.Enabled = false;
}

/// <summary>Enables or disables a camera's bloom according to the player's setting.</summary>
public sealed class CameraBloomSettingLoader : Component
{
    private readonly Disposables disposables = new();

    public required MobileBloomORI bloomComponent;

    protected override void OnWake() => GlobalStream.Setting.onBloomChanged.Subscribe(isOn => bloomComponent.Enabled = isOn).AddTo(disposables);

    protected override void OnStart() => bloomComponent.Enabled = SettingDI.IsBloom();

    protected override void OnDestroyed() => disposables.Dispose();
}

/// <summary>Enables the UI camera's bloom in certain scenes only. The player's setting applies to battles.</summary>
public sealed class GUICameraBloomController : Component
{
    public required MobileBloomORI mobileBloom;

    /// <summary>Names of the scenes with bloom.</summary>
    public List<string> listSceneUseBloom = ["Main Menu"];

    protected override void OnStart()
    {
        Scenes.Loaded += SetBloom;
        SetBloom(Scenes.Current);
    }

    protected override void OnDestroyed() => Scenes.Loaded -= SetBloom;

    private void SetBloom(Scene scene) => mobileBloom.Enabled = listSceneUseBloom.Contains(scene.Name);
}
