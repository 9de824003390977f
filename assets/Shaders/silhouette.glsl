// The picture's shape in one plain colour.
void main() { color = tint * texture(picture, uv).a; }
