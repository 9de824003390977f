namespace Nimbrel.Effect.Bloom;

/// <summary>Bright parts of a camera's picture glow: they are cut out, made smaller step by step, and laid softly over the picture again.</summary>
public sealed class BloomCore : CameraEffect
{
    private const string ShaderName = "bloom";

    /// <summary>Of display brightness; what is plainly white does not glow yet.</summary>
    private const float Threshold = 1.3f;

    private const int MaxTargets = 16;

    private readonly RenderTarget prefiltered;
    private readonly RenderTarget final;
    private readonly RenderTarget[] smaller = new RenderTarget[MaxTargets];
    private readonly RenderTarget[] larger = new RenderTarget[MaxTargets];
    private readonly Material prefilter = Pass(0), downsample = Pass(1), lastUpsample = Pass(3), combine = Pass(4);
    private readonly Material[] upsample = new Material[MaxTargets];
    private readonly float resolution;

    /// <param name="resolution">Size of the first blurred picture beside half the screen.</param>
    public BloomCore(float resolution)
    {
        this.resolution = resolution;
        var part = resolution / 2f;
        prefiltered = Target(part);
        for (var i = 0; i < MaxTargets; i++)
        {
            part /= 2f;
            (smaller[i], larger[i], upsample[i]) = (Target(part), Target(part), Pass(2));
            upsample[i].Set("_BaseTex", smaller[i]);
        }
        final = Target(resolution / 4f);
        prefilter.Set("_Threshold", MathF.Pow(Threshold, 2.2f));
        combine.Set("_BaseTex", final);
    }

    public float Intensity { get; set; } = 0.5f;

    public int MaxIterations { get; set; } = MaxTargets;

    /// <summary>How often a picture of this height is halved, and how far the last blur reaches between two sizes.</summary>
    public static (int Iterations, float SampleScale) StepsFor(int height, int maxIterations)
    {
        var steps = MathF.Log2(height) - 1f;
        var whole = (int)steps;
        return (Math.Clamp(whole, 1, maxIterations), (steps + 0.5f - whole) * 0.5f);
    }

    public override void Draw(DrawList list, RenderTarget picture, RenderTarget? target)
    {
        var height = (int)(picture.Height / 2 * resolution);
        // Before its first frame a target has no size yet.
        if (height < 1)
        {
            list.Show(picture, target, Material.Default);
            return;
        }
        var (iterations, sampleScale) = StepsFor(height, MaxIterations);
        list.Show(picture, prefiltered, prefilter);
        var last = prefiltered;
        for (var i = 0; i < iterations; i++) last = Step(list, last, smaller[i], downsample);
        for (var i = iterations - 2; i >= 0; i--)
        {
            upsample[i].Set("_SampleScale", sampleScale);
            last = Step(list, last, larger[i], upsample[i]);
        }
        lastUpsample.Set("_SampleScale", sampleScale);
        Step(list, last, final, lastUpsample);
        combine.Set("_Intensity", MathF.Max(0f, Intensity));
        // The picture itself is what the last pass draws: where the shader is missing, it is copied through.
        list.Show(picture, target, combine);
    }

    private static RenderTarget Step(DrawList list, RenderTarget from, RenderTarget to, Material material)
    {
        list.Show(from, to, material);
        return to;
    }

    private static Material Pass(int number) => new() { Shader = $"{ShaderName}:{number}" };

    private static RenderTarget Target(float partOfScreen) => new(partOfScreen) { IsHdr = true };
}

/// <summary>The glow of the camera on the same object, on and off with this component.</summary>
public sealed class MobileBloomORI : Component
{
    private BloomCore? bloom;

    public float resolution = 0.5f;
    public float intensity = 0.5f;

    /// <summary>At most 16.</summary>
    public int maxIterations = 16;

    protected override void OnWake()
    {
        bloom = new BloomCore(resolution) { Intensity = intensity, MaxIterations = maxIterations, Enabled = false };
        Object.Require<Camera>().Effects.Add(bloom);
    }

    protected override void OnEnabled() => bloom!.Enabled = true;

    protected override void OnDisabled() => bloom!.Enabled = false;
}

/// <summary>Lets the player's setting decide whether a camera's picture glows.</summary>
public sealed class CameraBloomSettingLoader : Component
{
    private readonly Disposables disposables = new();

    public required MobileBloomORI bloomComponent;

    protected override void OnWake() => GlobalStream.Setting.onBloomChanged.Subscribe(isOn => bloomComponent.Enabled = isOn).AddTo(disposables);

    protected override void OnStart() => bloomComponent.Enabled = SettingDI.IsBloom();

    protected override void OnDestroyed() => disposables.Dispose();
}
