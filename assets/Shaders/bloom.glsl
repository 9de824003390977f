// Bright parts glow. The steps of the chain, by _Pass: 0 keep what is brighter than the threshold, 1 half the size,
// 2 twice the size and add the level below, 3 the last doubling, 4 add the glow to the picture.
uniform float _Pass;
uniform float _Threshold;
uniform float _SampleScale;
uniform float _Intensity;
uniform sampler2D _BaseTex;

vec3 box(vec2 step)
{
    return 0.25 * (texture(picture, uv + vec2(-1, -1) * step).rgb + texture(picture, uv + vec2(1, -1) * step).rgb
        + texture(picture, uv + vec2(-1, 1) * step).rgb + texture(picture, uv + vec2(1, 1) * step).rgb);
}

void main()
{
    vec2 texel = 1.0 / vec2(textureSize(picture, 0));
    if (_Pass < 0.5)
    {
        vec3 c = min(box(texel * 0.5), vec3(16.0));
        // The picture holds display values; the threshold is one of light.
        float light = pow(max(c.r, max(c.g, c.b)), 2.2);
        color = vec4(c * max(light - _Threshold, 0.0) / max(light, 0.0001), 1.0);
    }
    else if (_Pass < 1.5) color = vec4(box(texel), 1.0);
    else if (_Pass < 2.5) color = vec4(box(texel * _SampleScale) + texture(_BaseTex, uv).rgb, 1.0);
    else if (_Pass < 3.5) color = vec4(box(texel * _SampleScale), 1.0);
    else
    {
        vec4 base = texture(_BaseTex, uv);
        color = vec4(base.rgb + texture(picture, uv).rgb * _Intensity, base.a);
    }
}
