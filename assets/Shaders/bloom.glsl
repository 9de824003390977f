// Makes bright areas glow. Pass 0 keeps the parts that are brighter than the threshold, pass 1 halves the image's size, pass 2 doubles it and adds
// the image of that size from pass 1, pass 3 doubles it for the last time, and pass 4 adds the glow to the frame.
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
    vec3 c = min(blur(0.5), vec3(16.0));
    // The texture's colours are gamma-encoded (2.2), but the threshold is for linear light.
    float light = pow(max(c.r, max(c.g, c.b)), 2.2);
    color = vec4(c * max(light - _Threshold, 0.0) / max(light, 0.0001), 1.0);
#elif PASS == 1
    color = vec4(blur(1.0), 1.0);
#elif PASS == 2
    color = vec4(blur(_SampleScale) + texture(_BaseTex, uv).rgb, 1.0);
#elif PASS == 3
    color = vec4(blur(_SampleScale), 1.0);
#else
    // The frame is the main texture and the glow an extra one, so that the frame is still drawn correctly if this shader is missing.
    vec4 base = texture(mainTexture, uv);
    color = vec4(base.rgb + texture(_BaseTex, uv).rgb * _Intensity, base.a);
#endif
}
