#version 440

layout(location = 0) in vec2 area;
layout(location = 1) in vec4 tint;
layout(location = 2) in float whiteness;

layout(location = 0) out vec4 color;

layout(binding = 1) uniform sampler2D atlas;

// Colours are premultiplied: white is as bright as the pixel covers.
void main() {
    color = texture(atlas, area) * tint;
    color.rgb = mix(color.rgb, vec3(color.a), whiteness);
}
