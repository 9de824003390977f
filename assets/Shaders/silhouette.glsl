// Fills the sprite's shape with its tint.
void main() { color = tint * texture(mainTexture, uv).a; }
