// Makes bright areas glow. Their image is repeatedly shrunk, then enlarged again, which blurs it.
uniform float _Threshold;
uniform float _SampleScale;
uniform float _Intensity;
uniform sampler2D _BaseTex;

vec3 blur(float radius)
{
    vec2 offset = radius / vec2(textureSize(mainTexture, 0));
    return 0.25 * (texture(mainTexture, uv - offset).rgb + texture(mainTexture, uv + offset).rgb
        + texture(mainTexture, uv + vec2(-offset.x, offset.y)).rgb + texture(mainTexture, uv + vec2(offset.x, -offset.y)).rgb);
}

void main()
{
#if PASS == 0
    // Keeps only the areas that are brighter than the threshold.
    vec3 c = min(blur(0.5), vec3(16.0));
    // The texture's colours are gamma-encoded (2.2), but the threshold is for linear light.
    float light = pow(max(c.r, max(c.g, c.b)), 2.2);
    color = vec4(c * max(light - _Threshold, 0.0) / max(light, 0.0001), 1.0);
#elif PASS == 1
    // Halves the size.
    color = vec4(blur(1.0), 1.0);
#elif PASS == 2
    // Doubles the size, and adds the image of the same size from pass 1.
    color = vec4(blur(_SampleScale) + texture(_BaseTex, uv).rgb, 1.0);
#elif PASS == 3
    // Doubles the size for the last time.
    color = vec4(blur(_SampleScale), 1.0);
#else
    // The frame is the main texture, so that it is visible without this shader.
    vec4 base = texture(mainTexture, uv);
    color = vec4(base.rgb + texture(_BaseTex, uv).rgb * _Intensity, base.a);
#endif
}
