// Recolours a sprite.
uniform float _Turn;  // degrees by which the hues are rotated
uniform vec4 _Light;  // factor for the colours, which also tints white areas

void main()
{
    vec4 c = sprite();
    float angle = radians(_Turn);
    vec3 axis = vec3(0.57735);
    vec3 rotated = c.rgb * cos(angle) + cross(axis, c.rgb) * sin(angle) + axis * dot(axis, c.rgb) * (1.0 - cos(angle));
    color = vec4(clamp(rotated, 0.0, 1.0) * _Light.rgb, c.a);
}
