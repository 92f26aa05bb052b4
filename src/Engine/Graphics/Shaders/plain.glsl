#version 330
in vec2 uv;
in vec4 color;
out vec4 pixel;
uniform sampler2D picture;

void main() {
  pixel = texture(picture, uv) * color;
}
