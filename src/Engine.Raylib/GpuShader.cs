/*
 * Compiles the shader programs that draw quads and sets their uniforms. Compile joins the fixed
 * vertex source and the fragment header with a body, which is a constant for the built-in shaders
 * and an asset file for Load. Call Use before Set, because OpenGL writes uniforms to the program
 * in use. Set looks up each location by name through GetLocation, which remembers the answer.
 */
using System.Numerics;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Nimbrel.Engine.Window;

internal sealed unsafe class GpuShader
{
    /// <summary>
    /// viewX and viewY are the two rows of a 2D transform, with the offset in the third component.
    /// For example, viewX = (0.01, 0, -1) moves x = 50 to 0.01 * 50 - 1 = -0.5 in clip space.
    /// </summary>
    private const string VertexSource = """
        #version 330
        layout(location = 0) in vec2 vertexPosition;
        layout(location = 1) in vec2 vertexUv;
        layout(location = 2) in vec4 vertexTint;
        layout(location = 3) in float vertexGrow;
        uniform vec3 viewX;
        uniform vec3 viewY;
        out vec2 uv;
        out vec4 tint;
        out float grow;
        void main()
        {
            uv = vertexUv;
            tint = vertexTint;
            grow = vertexGrow;
            vec3 position = vec3(vertexPosition, 1.0);
            gl_Position = vec4(dot(viewX, position), dot(viewY, position), 0.0, 1.0);
        }
        """;

    // Start of every fragment shader. The shader's main() sets "color", premultiplied by alpha.
    private const string FragmentHeader = """
        #version 330
        in vec2 uv;
        in vec4 tint;
        in float grow;
        out vec4 color;
        uniform sampler2D mainTexture;
        uniform float time;
        vec4 sprite()
        {
            vec4 c = texture(mainTexture, uv) * tint;
            return c / max(c.a, 1.0);
        }
        #line 1

        """;

    private const string SpriteSource = "void main() { color = sprite(); }";

    // Fragment shader for glyphs. Keeps their soft edge one screen pixel wide at every font size.
    private const string GlyphSource = """
        void main()
        {
            float inside = texture(mainTexture, uv).r - 0.5 + grow;
            vec2 size = vec2(textureSize(mainTexture, 0));
            vec2 across = dFdx(uv) * size;
            vec2 up = dFdy(uv) * size;
            float texels = sqrt(0.5 * (dot(across, across) + dot(up, up)));
            color = tint * clamp(inside / (texels * distancePerTexel) + 0.5, 0.0, 1.0);
        }
        """;

    // Blurs the sky in the letterbox bars by enlarging a tiny copy of it. Noise prevents banding.
    private const string BlurSource = """
        uniform float light;
        vec4 weights(float t)
        {
            vec4 n = vec4(1.0, 2.0, 3.0, 4.0) - t;
            vec4 s = n * n * n;
            float x = s.x;
            float y = s.y - 4.0 * s.x;
            float z = s.z - 4.0 * s.y + 6.0 * s.x;
            return vec4(x, y, z, 6.0 - x - y - z) / 6.0;
        }
        void main()
        {
            vec2 texel = uv * vec2(textureSize(mainTexture, 0)) - 0.5;
            ivec2 first = ivec2(floor(texel)) - 1;
            ivec2 last = textureSize(mainTexture, 0) - 1;
            vec4 x = weights(fract(texel.x));
            vec4 y = weights(fract(texel.y));
            vec3 sum = vec3(0.0);
            for (int j = 0; j < 4; j++)
            for (int i = 0; i < 4; i++)
                sum += x[i] * y[j] * texelFetch(mainTexture, clamp(first + ivec2(i, j), ivec2(0), last), 0).rgb;
            float noise = fract(52.9829189 * fract(dot(gl_FragCoord.xy, vec2(0.06711056, 0.00583715)))) - 0.5;
            color = vec4(sum * light + noise / 255.0, 1.0);
        }
        """;

    private readonly Dictionary<string, int> locations = [];
    /// <summary>
    /// Holds every parameter name that the dictionary overload of Set has received so far, with its
    /// latest size, so that a later material can reset it.
    /// </summary>
    private readonly Dictionary<string, int> uniformSizes = [];
    private readonly uint id;

    private GpuShader(uint id) => this.id = id;

    public static GpuShader ForSprites() => Compile("sprites", SpriteSource)!;

    /// <summary>
    /// distancePerTexel is a divisor and starts at 0, so set it before drawing. With 0.1 and a
    /// glyph enlarged 4 times, a screen pixel spans 0.25 texels, so the edge fades over a distance
    /// of 0.025, which is one pixel.
    /// </summary>
    public static GpuShader ForGlyphs() => Compile("glyphs", "uniform float distancePerTexel;\n" + GlyphSource)!;

    /// <summary>
    /// Each pixel blends 4 by 4 texels, with weights that sum to 1 on each axis. At t = 0 they are
    /// 1/6, 4/6, 1/6 and 0. The uniform light scales the result and starts at 0, so the bars stay
    /// almost black until it is set.
    /// </summary>
    public static GpuShader ForLetterbox() => Compile("letterbox", BlurSource)!;

    /// <summary>Loads a shader from the game's assets. A suffix such as ":2" defines PASS as 2.</summary>
    public static GpuShader? Load(string name)
    {
        var parts = name.Split(':');
        // The second #line restarts the count after the define, so that line numbers in compiler
        // errors match the file.
        var pass = parts.Length > 1 ? $"#define PASS {parts[1]}\n#line 1\n" : "";
        if (Resources.FileOf($"Shaders/{parts[0]}", ".glsl") is not { } file)
        {
            Log.Warning($"There is no shader assets/Shaders/{parts[0]}.glsl, so sprites are drawn without it.");
            return null;
        }
        try
        {
            return Compile(name, pass + File.ReadAllText(file));
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error($"Cannot read shader {file}, so sprites are drawn without it: {error.Message}");
            return null;
        }
    }

    public void Use() => Rlgl.EnableShader(id);

    public void Unload() => Rlgl.UnloadShaderProgram(id);

    /// <summary>Sets the shader's parameters. Those without a new value are reset to 0.</summary>
    public void Set(Dictionary<string, MaterialValue> values)
    {
        foreach (var (name, value) in values)
        {
            // Recorded before the counts are compared below. Every name in values is then known,
            // so equal counts mean that there is nothing to reset.
            uniformSizes[name] = value.Size;
            Set(name, value.Value, value.Size);
        }
        // The GPU keeps the previous material's values, so reset those that this material does not set.
        if (values.Count == uniformSizes.Count) return;
        // If one material set "a" and "b" and the next sets only "b", the counts are 1 and 2, and
        // "a" is zeroed with its remembered size.
        foreach (var (name, size) in uniformSizes)
            if (!values.ContainsKey(name)) Set(name, Vector4.Zero, size);
    }

    public void Set(string name, Vector4 value, int size)
    {
        var location = GetLocation(name);
        // Raylib numbers its float uniform types from 0 for one component to 3 for four, so size
        // must be 1 to 4. Only that many components of value are read. A negative location means
        // that the program has no such active uniform, and the value is dropped.
        if (location >= 0) Rlgl.SetUniform(location, &value, size - 1, 1);
    }

    public void Set(string name, Vector3 value)
    {
        var location = GetLocation(name);
        if (location >= 0) Rlgl.SetUniform(location, &value, (int)ShaderUniformDataType.Vec3, 1);
    }

    public void Set(string name, int value)
    {
        var location = GetLocation(name);
        if (location >= 0) Rlgl.SetUniform(location, &value, (int)ShaderUniformDataType.Int, 1);
    }

    private int GetLocation(string name)
    {
        // A result of -1 is remembered too, so a missing name is looked up only once. Locations do
        // not change once a program is linked.
        if (locations.TryGetValue(name, out var known)) return known;
        var text = Marshal.StringToCoTaskMemUTF8(name);
        var location = Rlgl.GetLocationUniform(id, (sbyte*)text);
        Marshal.FreeCoTaskMem(text);
        return locations[name] = location;
    }

    private static GpuShader? Compile(string name, string body)
    {
        var vertices = Marshal.StringToCoTaskMemUTF8(VertexSource);
        var fragments = Marshal.StringToCoTaskMemUTF8(FragmentHeader + body);
        var id = Rlgl.LoadShaderCode((sbyte*)vertices, (sbyte*)fragments);
        Marshal.FreeCoTaskMem(vertices);
        Marshal.FreeCoTaskMem(fragments);
        // Raylib can answer a failed compilation with the id of its own default program, so that
        // counts as a failure as well as 0. Wrapping that id would let Unload delete a program
        // that Raylib still uses.
        if (id != 0 && id != Rlgl.GetShaderIdDefault()) return new GpuShader(id);
        Log.Error($"Cannot compile shader \"{name}\", so sprites are drawn without it. The console shows the compiler's errors.");
        return null;
    }
}
