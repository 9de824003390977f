// Bright parts glow. The passes of the chain: 0 keep what is brighter than the threshold, 1 half the size,
// 2 twice the size and add the level below, 3 the last doubling, 4 add the glow to the picture.
uniform float _Threshold;
uniform float _SampleScale;
uniform float _Intensity;
uniform sampler2D _BaseTex;

vec3 box(float reach)
{
    vec2 away = reach / vec2(textureSize(picture, 0));
    return 0.25 * (texture(picture, uv - away).rgb + texture(picture, uv + away).rgb
        + texture(picture, uv + vec2(-away.x, away.y)).rgb + texture(picture, uv + vec2(away.x, -away.y)).rgb);
}

void main()
{
#if PASS == 0
    vec3 c = min(box(0.5), vec3(16.0));
    // The picture holds display values; the threshold is one of light.
    float light = pow(max(c.r, max(c.g, c.b)), 2.2);
    color = vec4(c * max(light - _Threshold, 0.0) / max(light, 0.0001), 1.0);
#elif PASS == 1
    color = vec4(box(1.0), 1.0);
#elif PASS == 2
    color = vec4(box(_SampleScale) + texture(_BaseTex, uv).rgb, 1.0);
#elif PASS == 3
    color = vec4(box(_SampleScale), 1.0);
#else
    // The picture is drawn, and the glow comes from the side: so it looks right without a shader too.
    vec4 base = texture(picture, uv);
    color = vec4(base.rgb + texture(_BaseTex, uv).rgb * _Intensity, base.a);
#endif
}
