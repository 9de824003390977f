// Removes the sprite's colour by _EffectAmount, from 0 to 1. The grey is slightly darker and bluer than the original.
uniform float _EffectAmount;

void main()
{
    vec4 c = sprite();
    float light = dot(c.rgb, vec3(0.299, 0.587, 0.114));
    color = vec4(mix(c.rgb, vec3(0.72, 0.76, 0.9) * light, _EffectAmount), c.a);
}
