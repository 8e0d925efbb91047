// Beams of light that come from the sun past whatever stands before it: the brightest parts of the sky, drawn out away from it.
// With full.vert.
in vec2 vUv;
out vec4 oColour;

uniform sampler2D uPicture;
uniform vec4 uSunAt;    // where in the picture the sun stands, or would; how strong its beams are

const int LOOKS = 28;

void main() {
    vec3 light = vec3(0.0);
    vec2 way = (uSunAt.xy - vUv) * (0.95 / float(LOOKS));
    vec2 at = vUv + way * fract(sin(dot(gl_FragCoord.xy, vec2(12.9898, 78.233))) * 43758.5);
    float weight = uSunAt.z / float(LOOKS);
    for (int i = 0; i < LOOKS; i++) {
        light += clamp(texture(uPicture, at).rgb - 1.3, 0.0, 3.0) * weight;
        at += way;
        weight *= 0.975;
    }
    oColour = vec4(light, 1.0);
}
