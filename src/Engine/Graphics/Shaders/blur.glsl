#version 330
in vec2 uv;
in vec4 color;
in vec2 place;
flat in vec4 values; // xy: size of the picture in its texture, z: how far round each pixel it looks, in pixels of the texture
out vec4 pixel;
uniform sampler2D picture;

const vec2 RING = vec2(0.924, 0.383); // an eighth of a turn off the axes

void main() {
  vec2 texel = 1.0 / vec2(textureSize(picture, 0));
  vec2 low = uv - place * values.xy + 0.5 * texel;
  vec2 high = uv + (1.0 - place) * values.xy - 0.5 * texel;
  vec2 far = RING * values.z;
  vec2 near = RING.yx * values.z * 0.5;
  vec2 ways[4] = vec2[4](far, far.yx * vec2(1, -1), near, near.yx * vec2(1, -1));
  vec4 c = texture(picture, uv) * 2.0;
  for (int i = 0; i < 4; i++) {
    vec2 way = ways[i];
    vec2 across = vec2(-way.y, way.x);
    c += texture(picture, clamp(uv + way * texel, low, high)) + texture(picture, clamp(uv - way * texel, low, high))
       + texture(picture, clamp(uv + across * texel, low, high)) + texture(picture, clamp(uv - across * texel, low, high));
  }
  pixel = c / 18.0 * color;
}
