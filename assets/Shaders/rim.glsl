// Draws a near-black rim around the opaque part of a sprite, on top of its halo.
uniform float _RimWidth;  // in texels of the atlas page

void main()
{
    vec4 c = sprite();
    vec2 offset = _RimWidth / vec2(textureSize(mainTexture, 0));
    float nearest = 0.0;
    for (int i = 0; i < 8; i++)
    {
        float angle = 0.7854 * float(i);
        nearest = max(nearest, texture(mainTexture, uv + offset * vec2(cos(angle), sin(angle))).a);
    }
    float rim = smoothstep(0.9, 0.99, nearest) * (1.0 - smoothstep(0.9, 0.99, texture(mainTexture, uv).a));
    color = mix(c, vec4(0.05, 0.0, 0.04, 1.0) * min(tint.a, 1.0), rim);
}
