// Draws a planet's disc as a lit sphere with drifting clouds.
uniform vec4 _Disc;       // texture coordinates of the disc's centre, and its radius to the right and up
uniform vec4 _CloudArea;  // texture coordinates of the lower left and upper right corner of the clouds
uniform vec4 _Air;        // colour of the air at the edge; alpha: opacity of the clouds
uniform float _Swing;     // angle in radians by which the planet turns to either side
uniform sampler2D clouds;

const vec2 AXIS = vec2(-0.342, 0.94);
const vec2 SIDE = vec2(0.94, 0.342);
const vec3 SUN = vec3(-0.6, 0.66, 0.45);

void main()
{
    vec2 p = (uv - _Disc.xy) / _Disc.zw;
    float squared = dot(p, p);
    float height = sqrt(max(0.0, 1.0 - squared));
    float along = dot(p, AXIS);
    float across = dot(p, SIDE);

    // Swings back and forth in 240 seconds.
    float angle = _Swing * (2.0 * smoothstep(0.0, 1.0, abs(fract(time / 240.0) * 2.0 - 1.0)) - 1.0);
    // Sine and cosine are approximated, since the angle is less than half a radian.
    vec2 ground = AXIS * along + SIDE * (across * (1.0 - 0.5 * angle * angle) + height * angle);
    // Planets are never small enough to need mipmaps, which would cost a second lookup.
    vec3 surface = textureLod(mainTexture, _Disc.xy + _Disc.zw * ground * 0.985, 0.0).rgb;

    // Close to asin(across / cos(latitude)), and much faster.
    float longitude = across * (0.86 - 0.31 * height) + time * 0.01;
    // Mirrors every second repetition of the clouds, so that they have no seam.
    vec2 sky = abs(fract(vec2(longitude, along * 0.7) * 0.5) * 2.0 - 1.0) * 0.98 + 0.01;
    float cover = textureLod(clouds, mix(_CloudArea.xy, _CloudArea.zw, sky), 0.0).a * _Air.a;
    surface = mix(surface, _Air.rgb * 0.5 + 0.5, cover) * tint.rgb;

    float day = smoothstep(-0.22, 0.98, dot(vec3(p, height), SUN));
    float rim = (1.0 - height) * (1.0 - height) * (1.0 - height);
    vec3 lit = surface * mix(_Air.rgb * 0.14 + 0.03, vec3(1.12), day) + _Air.rgb * tint.rgb * rim * (0.16 + 1.1 * day);
    // The edge is one and a half screen pixels wide.
    color = vec4(lit, 1.0) * (tint.a * clamp((1.0 - squared) / (1.5 * fwidth(squared)), 0.0, 1.0));
}
