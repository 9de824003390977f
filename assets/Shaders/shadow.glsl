// The picture's shape in the tint colour, with a thin light along its edge.
uniform vec4 _RimColor;
uniform float _RimWidth;

void main()
{
    // Width in texels of the page.
    vec2 away = _RimWidth / vec2(textureSize(picture, 0));
    float inside = 1.0;
    for (int i = 0; i < 8; i++)
    {
        float angle = 0.7854 * float(i);
        inside = min(inside, texture(picture, uv + away * vec2(cos(angle), sin(angle))).a);
    }
    color = mix(_RimColor * tint.a, tint, inside) * texture(picture, uv).a;
}
