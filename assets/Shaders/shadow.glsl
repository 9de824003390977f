// Fills the sprite's shape with its tint and draws a thin rim of light along its edge.
uniform vec4 _RimColor;
uniform float _RimWidth;

void main()
{
    // _RimWidth is in texels of the atlas page.
    vec2 offset = _RimWidth / vec2(textureSize(mainTexture, 0));
    float inside = 1.0;
    for (int i = 0; i < 8; i++)
    {
        float angle = 0.7854 * float(i);
        inside = min(inside, texture(mainTexture, uv + offset * vec2(cos(angle), sin(angle))).a);
    }
    color = mix(_RimColor * tint.a, tint, inside) * texture(mainTexture, uv).a;
}
