// Blurs and dims a copy of the frame that lies behind a window of the interface.
// With full.vert.
in vec2 vUv;
out vec4 oColour;

uniform sampler2D uPicture;
uniform vec4 uStep;     // offset from one look to the next, and brightness

void main() {
    vec3 c = texture(uPicture, vUv).rgb * 0.227;
    c += (texture(uPicture, vUv + uStep.xy * 1.385).rgb + texture(uPicture, vUv - uStep.xy * 1.385).rgb) * 0.316;
    c += (texture(uPicture, vUv + uStep.xy * 3.231).rgb + texture(uPicture, vUv - uStep.xy * 3.231).rgb) * 0.0703;
    oColour = vec4(c * uStep.z, 1.0);
}
