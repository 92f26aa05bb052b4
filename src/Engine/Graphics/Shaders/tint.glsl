#version 330
in vec2 uv;
in vec4 color;
flat in vec4 values; // rgb: factors of the channels, w: how white before it is coloured, 0 to 1
out vec4 pixel;
uniform sampler2D picture;

void main() {
  vec4 c = texture(picture, uv);
  pixel = vec4(mix(min(c.rgb * values.rgb, vec3(c.a)), vec3(c.a), values.w), c.a) * color;
}
