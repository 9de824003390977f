// Flashes a sprite that was hit.
uniform float _FlashAmount;  // 0 shows the sprite, 1 its silhouette in the flash colour
uniform vec4 _FlashColor;

void main()
{
    vec4 c = sprite();
    color = vec4(mix(c.rgb, _FlashColor.rgb * c.a, _FlashAmount), c.a);
}
