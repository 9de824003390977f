// Flashes a sprite that was hit. _FlashAmount 0 shows the sprite, 1 its silhouette in the flash colour.
uniform float _FlashAmount;
uniform vec4 _FlashColor;

void main()
{
    vec4 c = sprite();
    color = vec4(mix(c.rgb, _FlashColor.rgb * c.a, _FlashAmount), c.a);
}
