#version 440

layout(location = 0) in vec2 vertexPlace;
layout(location = 1) in vec2 vertexArea;
layout(location = 2) in vec4 vertexTint;
layout(location = 3) in vec4 vertexWhiteness;

// Older shader languages match these by their names.
layout(location = 0) out vec2 area;
layout(location = 1) out vec4 tint;
layout(location = 2) out float whiteness;

layout(std140, binding = 0) uniform Values {
    mat4 matrix;
    float opacity;
};

out gl_PerVertex { vec4 gl_Position; };

void main() {
    area = vertexArea;
    tint = vertexTint * opacity;
    whiteness = vertexWhiteness.r;
    gl_Position = matrix * vec4(vertexPlace, 0.0, 1.0);
}
