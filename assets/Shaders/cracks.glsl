// Draws cracks from a damaged boss's silhouette inwards, so that its face stays free.
uniform float _Cracked;  // fraction of the edge that is cracked
uniform float _Light;    // factor for the brightness of the sprite

// All lengths are in texels of the atlas page.
const float cellSize = 120.0, edgeDistance = 26.0, rootWidth = 19.0;

vec2 random(vec2 cell)
{
    return fract(sin(vec2(dot(cell, vec2(127.1, 311.7)), dot(cell, vec2(269.5, 183.3)))) * 43758.5453);
}

float opacity(vec2 position) { return textureLod(mainTexture, position / vec2(textureSize(mainTexture, 0)), 0.0).a; }

// Returns the position across a jagged crack, and half the crack's width there.
vec2 crack(vec2 offset, vec2 direction, float extent, float width, float shift)
{
    float along = dot(offset, direction);
    float jag = abs(fract(along / 44.0 + shift) - 0.5) * 30.0 - 7.5;
    float across = dot(offset, vec2(-direction.y, direction.x)) - jag;
    return vec2(across, along < 0.0 ? -99.0 : 0.5 * width * (1.0 - along / extent));
}

vec2 turn(vec2 v, float angle) { return mat2(cos(angle), sin(angle), -sin(angle), cos(angle)) * v; }

void main()
{
    vec4 c = sprite();
    vec2 position = uv * vec2(textureSize(mainTexture, 0));
    float texelsPerPixel = max(length(dFdx(position)), 1.0);
    vec2 cell = floor(position / cellSize);
    float dark = 0.0, warm = 0.0, soot = 0.0;
    for (int y = -1; y <= 1; y++)
        for (int x = -1; x <= 1; x++)
        {
            vec2 other = cell + vec2(x, y);
            if (random(other + 7.0).x > _Cracked) continue;
            vec2 chance = random(other);
            vec2 root = (other + 0.2 + 0.6 * chance) * cellSize;
            vec2 inwards = vec2(
                opacity(root + vec2(edgeDistance, 0.0)) - opacity(root - vec2(edgeDistance, 0.0)),
                opacity(root + vec2(0.0, edgeDistance)) - opacity(root - vec2(0.0, edgeDistance)));
            if (length(inwards) < 0.5) continue;
            vec2 direction = turn(normalize(inwards), chance.x - 0.5);
            vec2 offset = position - root + direction * edgeDistance;
            float extent = 85.0 + 40.0 * chance.y;
            vec2 branchStart = direction * extent * 0.4;
            vec2 branch = turn(direction, chance.x > 0.5 ? 0.8 : -0.8);
            vec2 cracks[2] = vec2[2](
                crack(offset, direction, extent, rootWidth, chance.x),
                crack(offset - branchStart, branch, extent * 0.5, rootWidth * 0.55, chance.y));
            for (int i = 0; i < 2; i++)
            {
                float across = cracks[i].x, halfWidth = cracks[i].y;
                dark = max(dark, smoothstep(-texelsPerPixel, texelsPerPixel, halfWidth - abs(across)));
                // A thin line of light along one side.
                warm = max(warm, smoothstep(0.0, 2.0 * texelsPerPixel, halfWidth * 0.3 - abs(across - halfWidth * 0.5)));
            }
            soot = max(soot, 1.0 - smoothstep(10.0, 60.0, length(offset)));
        }
    vec3 body = min(c.rgb * _Light, vec3(c.a)) * (1.0 - 0.45 * soot);
    vec3 ember = vec3(1.0, 0.55, 0.2) * (0.8 + 0.2 * sin(time * 5.0));
    color = vec4(mix(mix(body, vec3(0.14, 0.04, 0.17) * c.a, dark), ember * c.a, warm), c.a);
}
