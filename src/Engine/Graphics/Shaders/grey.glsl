#version 330
in vec2 uv;
in vec4 color;
flat in vec4 values; // x: how grey, 0 to 1
out vec4 pixel;
uniform sampler2D picture;

void main() {
  vec4 c = texture(picture, uv) * color;
  pixel = vec4(mix(c.rgb, vec3(dot(c.rgb, vec3(0.299, 0.587, 0.114))), values.x), c.a);
}
