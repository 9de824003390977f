// Dissolves a sprite in cloudy patches with a glowing rim. _FadeAmount 0 shows the whole sprite, 1 nothing.
uniform float _FadeAmount;

float chance(vec2 cell) { return fract(sin(dot(cell, vec2(12.9898, 78.233))) * 43758.5453); }

float noise(vec2 at)
{
    vec2 cell = floor(at);
    vec2 part = smoothstep(0.0, 1.0, fract(at));
    return mix(mix(chance(cell), chance(cell + vec2(1, 0)), part.x), mix(chance(cell + vec2(0, 1)), chance(cell + vec2(1, 1)), part.x), part.y);
}

void main()
{
    vec4 c = sprite();
    vec2 at = uv * vec2(textureSize(picture, 0)) / 40.0;
    float left = 0.65 * noise(at) + 0.35 * noise(at * 2.7) - _FadeAmount * 1.1 + 0.05;
    float shown = smoothstep(0.0, 0.03, left);
    float rim = shown * (1.0 - smoothstep(0.03, 0.14, left)) * step(0.001, _FadeAmount);
    color = c * shown + vec4(0.45, 0.9, 1.0, 0.0) * rim * c.a;
}
