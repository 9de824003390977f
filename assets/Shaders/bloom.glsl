// Makes bright areas glow, in these passes: 0 keeps what is brighter than the threshold, 1 halves the size, 2 doubles it again and adds the image
// that pass 1 made at that size, 3 doubles it for the last time, 4 adds the glow to the frame.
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
    // The texture holds display values (gamma 2.2), but the threshold is linear light.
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
