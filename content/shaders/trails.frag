// Lets the frames before shine through, so that what moves leaves a trail.
// With full.vert.
in vec2 vUv;
out vec4 oColour;

uniform sampler2D uPicture;
uniform sampler2D uBefore;
uniform float _BlurAmount;  // weight of the new frame

void main() {
    oColour = vec4(mix(texture(uBefore, vUv).rgb, texture(uPicture, vUv).rgb, _BlurAmount), 1.0);
}
