// A hit: 0 the picture, 1 its outline filled with the flash colour.
uniform float _FlashAmount;
uniform vec4 _FlashColor;

void main()
{
    vec4 c = sprite();
    color = vec4(mix(c.rgb, _FlashColor.rgb * c.a, _FlashAmount), c.a);
}
