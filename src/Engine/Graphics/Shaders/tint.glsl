#version 330
in vec2 uv;
in vec4 color;
flat in vec4 values; // rgb: factors of the channels, w: how white before it is coloured; up to 0.5 dark outlines stay
out vec4 pixel;
uniform sampler2D picture;

void main() {
  vec4 c = texture(picture, uv);
  float light = smoothstep(0.34, 0.5, max(max(c.r, c.g), c.b) / max(c.a, 0.001));
  float white = clamp(2 * values.w - 1 + light, 0, 1);
  pixel = vec4(mix(min(c.rgb * values.rgb, vec3(c.a)), vec3(c.a), white), c.a) * color;
}
