// Smears the picture away from its middle, as speed does.
// With full.vert.
in vec2 vUv;
out vec4 oColour;

uniform sampler2D uPicture;
uniform float _Strength;    // part of the picture that the edge is smeared over

void main() {
    vec2 away = (vUv - 0.5) * _Strength * smoothstep(0.05, 0.5, length(vUv - 0.5));
    vec3 c = vec3(0.0);
    for (int i = 0; i < 8; i++) c += texture(uPicture, vUv - away * (float(i) / 8.0)).rgb;
    oColour = vec4(c / 8.0, 1.0);
}
