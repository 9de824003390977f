// What cannot be used now: 0 the picture's colours, 1 all grey.
uniform float _EffectAmount;

void main()
{
    vec4 c = sprite();
    float grey = dot(c.rgb, vec3(0.3, 0.59, 0.11));
    color = vec4(mix(c.rgb, vec3(grey), _EffectAmount), c.a);
}
