#version 330
in vec2 uv;
in vec4 color;
flat in vec4 values; // x: how grey, 0 to 1
out vec4 pixel;
uniform sampler2D picture;

void main() {
  vec4 c = texture(picture, uv) * color;
  float light = dot(c.rgb, vec3(0.299, 0.587, 0.114)) / max(c.a, 0.001);
  vec3 grey = light + (1 - light * light) * vec3(0.035, -0.04, 0.19); // towards the plum of all outlines
  pixel = vec4(mix(c.rgb, max(grey, 0) * c.a, values.x), c.a);
}
