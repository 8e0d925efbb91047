// Copies a picture as it is, into whatever size.
// With full.vert.
in vec2 vUv;
out vec4 oColour;

uniform sampler2D uPicture;

void main() { oColour = texture(uPicture, vUv); }
