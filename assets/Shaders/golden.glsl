// Recolours a bullet of the player's ship: its white core stays white, and its blue edge becomes golden.
void main()
{
    vec4 sprite = texture(mainTexture, uv);
    float whiteness = smoothstep(0.25, 0.8, sprite.r / max(sprite.a, 0.001));
    color = tint * vec4(mix(vec3(1.0, 0.74, 0.14), vec3(1.0), whiteness), 1.0) * sprite.a;
}
