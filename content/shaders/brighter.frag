// Shrinks the picture by four and keeps what is bright: the stuff of the glow around lights.
// With full.vert.
in vec2 vUv;
out vec4 oColour;

uniform sampler2D uPicture;
uniform vec4 uStep;     // one pixel of the source, and the brightness that starts to glow

void main() {
    vec3 c = vec3(0.0);
    for (int i = 0; i < 4; i++) {
        vec2 offset = vec2((i & 1) * 2 - 1, (i >> 1) * 2 - 1);
        // A pixel that lies outside what its triangle was made for can be negative; a power of it would be no number.
        c += clamp(texture(uPicture, vUv + offset * uStep.xy).rgb, vec3(0.0), vec3(12.0));
    }
    c *= 0.25;
    oColour = vec4(c * smoothstep(uStep.z, uStep.z * 2.0 + 0.001, max(c.r, max(c.g, c.b))), 1.0);
}
