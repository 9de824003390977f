// Dissolves a sprite in cloudy patches with a glowing rim.
uniform float _FadeAmount;  // 0 shows the whole sprite, 1 nothing

float random(vec2 cell) { return fract(sin(dot(cell, vec2(12.9898, 78.233))) * 43758.5453); }

float noise(vec2 position)
{
    vec2 cell = floor(position);
    vec2 t = smoothstep(0.0, 1.0, fract(position));
    return mix(mix(random(cell), random(cell + vec2(1, 0)), t.x), mix(random(cell + vec2(0, 1)), random(cell + vec2(1, 1)), t.x), t.y);
}

void main()
{
    vec4 c = sprite();
    vec2 position = uv * vec2(textureSize(mainTexture, 0)) / 40.0;
    float amount = 0.65 * noise(position) + 0.35 * noise(position * 2.7) - _FadeAmount * 1.1 + 0.05;
    float alpha = smoothstep(0.0, 0.03, amount);
    float rim = alpha * (1.0 - smoothstep(0.03, 0.14, amount)) * step(0.001, _FadeAmount);
    color = c * alpha + vec4(0.45, 0.9, 1.0, 0.0) * rim * c.a;
}
