#version 330
// Letters from a distance field, in two passes over a text: first all outlines with their drop, then all fills,
// so that no outline covers the neighbouring letter.
in vec2 uv;
in vec4 color;
in vec2 place;       // y: height above the baseline, 1 = cap height
flat in vec4 values; // x: style, y: font size in screen pixels, z: 0 outline, 1 fill, w: 1 has no colour but its tint
out vec4 pixel;
uniform sampler2D picture;
uniform vec4 styles[64]; // four for each style: fill at the top, at the foot, edge, shape in em (outline, drop, bevel; w = split height)

const float RANGE = 24.0 / 64.0;             // the field's reach over the letter's em
const float EM = 64.0;

float distance_at(vec2 at) { return (texture(picture, at).r - 0.5) * RANGE; }
float cover(float inside, float size) { return clamp(inside * size * 1.6 + 0.5, 0.0, 1.0); }

void main() {
  int style = int(values.x) * 4;
  float size = values.y;
  vec2 texel = 1.0 / vec2(textureSize(picture, 0));
  vec4 shape = styles[style + 3];
  shape.xy = max(shape.xy, vec2(1.5, 1.0) / size); // never thinner than a pixel
  vec2 dx = dFdx(uv) * 0.25, dy = dFdy(uv) * 0.25;
  vec2 taps[4] = vec2[4](uv + dx + dy, uv - dx + dy, uv + dx - dy, uv - dx - dy);
  float a = 0.0;
  if (values.z < 0.5) {
    vec2 down = vec2(0.0, shape.y * EM * texel.y);
    for (int i = 0; i < 4; i++)
      a += cover(max(distance_at(taps[i]), max(distance_at(taps[i] - down * 0.5), distance_at(taps[i] - down))) + shape.x, size);
    pixel = vec4(styles[style + 2].rgb, 1.0) * (a * 0.25 * color.a);
    return;
  }
  for (int i = 0; i < 4; i++) a += cover(distance_at(taps[i]), size);
  a *= 0.25;
  vec3 top = styles[style].rgb, foot = styles[style + 1].rgb;
  if (values.w > 0.5) top = foot = vec3(1.0);
  float t = clamp(1.0 - place.y, 0.0, 1.0);
  vec3 c = shape.w > 0.0 ? mix(top, foot, clamp((t - shape.w) * size * 0.7 + 0.5, 0.0, 1.0)) : mix(top, foot, t);
  if (shape.z > 0.0 && size >= 30.0) { // hard bevel, light from the upper left
    vec2 o = shape.z * EM * texel;
    float lit = 1.0 - cover(distance_at(uv - o * vec2(0.6, 1.0)), size);
    float dark = 1.0 - cover(distance_at(uv + o * vec2(0.6, 1.0)), size);
    c = mix(c, c * vec3(0.96, 0.80, 0.66), dark);
    c = mix(c, vec3(1.0), 0.85 * lit);
  }
  pixel = vec4(c * color.rgb, color.a) * a;
}
