// How much of the colour is taken away, from 0 to 1. What is left is a little darker than the picture.
uniform float _EffectAmount;

void main()
{
    vec4 c = sprite();
    float light = dot(c.rgb, vec3(0.299, 0.587, 0.114));
    color = vec4(mix(c.rgb, vec3(0.72, 0.76, 0.9) * light, _EffectAmount), c.a);
}
