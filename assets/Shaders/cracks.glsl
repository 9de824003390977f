// Draws glowing cracks on a damaged boss.
uniform float _Cracked;  // fraction of the sprite that is cracked
uniform float _Light;    // factor for the brightness of the sprite

vec2 random(vec2 cell)
{
    return fract(sin(vec2(dot(cell, vec2(127.1, 311.7)), dot(cell, vec2(269.5, 183.3)))) * 43758.5453);
}

void main()
{
    vec4 c = sprite();
    vec2 position = uv * vec2(textureSize(mainTexture, 0)) / 72.0;
    vec2 cell = floor(position);
    // The cracks are the edges of a Voronoi diagram of random points.
    float nearest = 8.0, second = 8.0;
    vec2 plate = cell;
    for (int y = -1; y <= 1; y++)
        for (int x = -1; x <= 1; x++)
        {
            vec2 other = cell + vec2(x, y);
            float away = distance(position, other + random(other));
            if (away < nearest) { second = nearest; nearest = away; plate = other; }
            else second = min(second, away);
        }
    float border = second - nearest;
    float cracked = step(random(plate + 7.0).x, _Cracked);
    float heat = 0.75 + 0.25 * sin(time * 5.0 + plate.x + plate.y);
    float soot = cracked * (1.0 - smoothstep(0.06, 0.28, border));
    float core = cracked * (1.0 - smoothstep(0.05, 0.13, border));
    vec3 ember = mix(vec3(1.0, 0.8, 0.3), vec3(1.0, 0.36, 0.16), _Cracked) * heat;
    vec3 body = min(c.rgb * _Light, vec3(c.a)) * (1.0 - 0.6 * soot);
    color = vec4(mix(body, ember * c.a, core), c.a);
}
