// Draws a beam of light with two strands that wind around it.
uniform vec4 _Area;  // texture coordinates of the sprite's lower left and upper right corner
uniform vec4 _Color;

// Close to exp(-distance² / width²), and faster.
float light(float distance, float width)
{
    float x = max(0.0, 1.0 - distance * distance / (4.0 * width * width));
    return x * x * x * x;
}

void main()
{
    vec2 position = (uv - _Area.xy) / (_Area.zw - _Area.xy);
    // The beam's length, as a multiple of its width.
    float size = length(vec2(dFdx(position.x), dFdy(position.x))) / max(1e-6, length(vec2(dFdx(position.y), dFdy(position.y))));
    float along = position.y * size;
    float width = mix(0.5, 1.0, smoothstep(0.0, 5.0, along)) * smoothstep(0.0, 1.4, size - along);
    float across = (position.x * 2.0 - 1.0) / max(0.05, width);

    float wave = along * 0.55 - time * 15.0;
    float strands = light(across - 0.36 * sin(wave), 0.13) * (0.6 + 0.4 * cos(wave))
        + light(across + 0.36 * sin(wave), 0.13) * (0.6 - 0.4 * cos(wave));
    float pulse = 0.8 + 0.2 * sin(along * 0.21 - time * 19.0);
    float core = light(across, 0.17) * pulse;
    float fade = 1.0 - smoothstep(0.8, 1.0, abs(position.x * 2.0 - 1.0));
    vec3 sum = _Color.rgb * (light(across, 0.5) * 0.42 + strands * 0.75) + mix(_Color.rgb, vec3(1.0), 0.6) * core * 0.8;
    color = vec4(sum * fade * tint.rgb, tint.a);
}
