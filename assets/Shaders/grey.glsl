// Turns a sprite grey, with a touch of blue.
uniform float _EffectAmount;  // from 0 (no change) to 1 (grey)

void main()
{
    vec4 c = sprite();
    float light = dot(c.rgb, vec3(0.299, 0.587, 0.114));
    color = vec4(mix(c.rgb, vec3(0.72, 0.76, 0.9) * light, _EffectAmount), c.a);
}
