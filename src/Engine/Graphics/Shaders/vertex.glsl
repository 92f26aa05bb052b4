#version 330
layout(location = 0) in vec2 position;   // of the screen, -1 to 1
layout(location = 1) in vec2 texturePlace;
layout(location = 2) in vec4 tint;       // premultiplied
layout(location = 3) in vec2 localPlace; // 0 to 1 of the picture; for letters, see text.glsl
layout(location = 4) in vec4 parameters; // of the material
out vec2 uv;
out vec4 color;
out vec2 place;
flat out vec4 values;

void main() {
  uv = texturePlace;
  color = tint;
  place = localPlace;
  values = parameters;
  gl_Position = vec4(position, 0.0, 1.0);
}
