// Turns the disc in a planet's sprite into a lit sphere with drifting clouds.
uniform vec4 _Area;       // texture coordinates of the sprite's lower left and upper right corner
uniform vec4 _CloudArea;  // the same for the clouds
uniform vec4 _Air;        // colour of the air at the edge; alpha: opacity of the clouds
uniform float _Swing;     // angle in radians by which the planet turns to either side
uniform sampler2D clouds;

const float SPRITE_RADIUS = 1.4;  // half the sprite's width, as a multiple of the disc's radius
const vec2 AXIS = vec2(-0.342, 0.94);
const vec3 SUN = vec3(-0.6, 0.66, 0.45);

void main()
{
    vec2 p = ((uv - _Area.xy) / (_Area.zw - _Area.xy) * 2.0 - 1.0) * SPRITE_RADIUS;
    float radius = length(p);
    float edge = fwidth(radius);
    vec4 whole = sprite();
    float height = sqrt(max(0.0, 1.0 - radius * radius));
    float along = dot(p, AXIS);
    vec2 side = vec2(AXIS.y, -AXIS.x);
    float across = dot(p, side);

    // Swings back and forth in 240 seconds.
    float angle = _Swing * (2.0 * smoothstep(0.0, 1.0, abs(fract(time / 240.0) * 2.0 - 1.0)) - 1.0);
    // Sine and cosine are approximated, since the angle is less than half a radian.
    vec2 ground = AXIS * along + side * (across * (1.0 - 0.5 * angle * angle) + height * angle);
    vec3 surface = texture(mainTexture, mix(_Area.xy, _Area.zw, ground * 0.985 / SPRITE_RADIUS * 0.5 + 0.5)).rgb * tint.rgb;

    // Close to asin(across / cos(latitude)), and much faster.
    float longitude = across * (0.86 - 0.31 * height) + time * 0.01;
    // Mirrors every second repetition of the clouds, so that they have no seam.
    vec2 sky = abs(fract(vec2(longitude, along * 0.7) * 0.5) * 2.0 - 1.0) * 0.98 + 0.01;
    float cover = textureLod(clouds, mix(_CloudArea.xy, _CloudArea.zw, sky), 0.0).a * _Air.a;
    surface = mix(surface, mix(_Air.rgb, vec3(1.0), 0.5) * tint.rgb, cover);

    float day = smoothstep(-0.22, 0.98, dot(vec3(p, height), SUN));
    float rim = (1.0 - height) * (1.0 - height) * (1.0 - height);
    vec3 lit = surface * mix(_Air.rgb * 0.14 + 0.03, vec3(1.12), day) + _Air.rgb * tint.rgb * rim * (0.16 + 1.1 * day);
    // The parts of the sprite outside the disc, such as rings, stay as they are.
    color = mix(vec4(lit * tint.a, tint.a), whole, smoothstep(1.0 - edge, 1.0 + edge, radius));
}
