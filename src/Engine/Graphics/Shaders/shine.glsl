#version 330
in vec2 uv;
in vec4 color;
in vec2 place;
flat in vec4 values; // x: where the bright band stands, 0 to 1 from the lower left to the upper right, y: its width
out vec4 pixel;
uniform sampler2D picture;

void main() {
  vec4 c = texture(picture, uv) * color;
  float away = abs((place.x + place.y) * 0.5 - values.x);
  float light = clamp((values.y - away) / max(values.y, 0.001) * 3.0, 0.0, 1.0) * 0.6;
  pixel = vec4(mix(c.rgb, vec3(c.a), light), c.a);
}
