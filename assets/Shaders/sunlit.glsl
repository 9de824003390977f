// Draws a sprite lit from the upper left, like the planets: light along the edge that faces the sun, shadow towards the opposite edge.
uniform vec4 _Area;  // texture coordinates of the sprite's lower left and upper right corner
uniform vec4 _Air;   // colour of the light along the edge

const vec2 SUN = vec2(-0.67, 0.74);
const int STEPS = 4;

// Returns 0 outside the sprite, where the atlas page contains other sprites.
float opaque(vec2 position)
{
    vec2 inside = step(vec2(_Area.x, _Area.w), position) * step(position, vec2(_Area.z, _Area.y));
    return inside.x * inside.y * texture(mainTexture, position).a;
}

void main()
{
    vec2 size = _Area.zw - _Area.xy;
    vec2 p = (uv - _Area.xy) / size * 2.0 - 1.0;
    float day = smoothstep(-0.75, 0.65, dot(p, SUN));

    // The closer the pixel is to an edge of the sprite, the more of these points are outside.
    float rim = 0.0;
    float shade = 0.0;
    for (int i = 1; i <= STEPS; i++)
    {
        vec2 offset = SUN * size * (0.011 * float(i));
        rim += (1.0 - opaque(uv + offset)) / float(STEPS);
        shade += (1.0 - opaque(uv - offset)) / float(STEPS);
    }
    vec4 surface = texture(mainTexture, uv);
    vec3 dark = _Air.rgb * 0.2 + 0.3;
    vec3 lit = surface.rgb * mix(dark, vec3(1.12), day) * (1.0 - 0.5 * shade) + _Air.rgb * surface.a * rim * (0.12 + 0.85 * day);
    color = vec4(lit * tint.rgb, surface.a * tint.a);
}
