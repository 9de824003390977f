// Brightens a sprite that was hit. Dark outlines and eyes stay dark.
void main()
{
    vec4 c = sprite();
    color = vec4(min(c.rgb * 1.3, vec3(c.a)), c.a);
}
