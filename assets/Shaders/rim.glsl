// Draws an outline around the opaque part of a sprite, but not the sprite itself.
uniform float _RimWidth;  // in texels of the atlas page
uniform float _MinAlpha;  // alpha from which the sprite counts as opaque
uniform vec4 _Area;  // texture coordinates of the sprite's lower left and upper right corner

// Returns 0 outside the sprite, and in the soft shadow around its own outline.
float opaque(vec2 position)
{
    vec2 inside = step(vec2(_Area.x, _Area.w), position) * step(position, vec2(_Area.z, _Area.y));
    return inside.x * inside.y * smoothstep(_MinAlpha, min(_MinAlpha + 0.5, 0.98), texture(mainTexture, position).a);
}

void main()
{
    vec2 radius = _RimWidth / vec2(textureSize(mainTexture, 0));
    float hits = 0.0;
    for (int i = 0; i < 32; i++)
    {
        float angle = 0.19635 * float(i);
        hits += opaque(uv + radius * vec2(cos(angle), sin(angle)));
    }
    // At the outer edge, the circle around the pixel only touches the sprite. Fading over six hits smooths that edge.
    color = tint * min(hits * 0.167, 1.0) * (1.0 - opaque(uv));
}
