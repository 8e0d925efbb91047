// Beams of light that come from the sun past whatever stands before it: the brightest parts of the sky, drawn out away from it.
// With full.vert.
in vec2 vUv;
out vec4 oColour;

uniform sampler2D uPicture;

const int LOOKS = 28;

void main() {
    float ahead = dot(uSun.xyz, cross(uCameraRight.xyz, uCameraUp.xyz));
    vec2 sun = vec2(dot(uSun.xyz, uCameraRight.xyz), dot(uSun.xyz, uCameraUp.xyz)) / (max(ahead, 0.05) * uLens.xy) * 0.5 + 0.5;
    float strength = smoothstep(0.1, 0.5, ahead) * (1.0 - smoothstep(0.5, 1.3, length(sun - 0.5)));
    vec3 light = vec3(0.0);
    if (strength > 0.0) {
        vec2 way = (sun - vUv) * (0.95 / float(LOOKS));
        vec2 at = vUv + way * fract(sin(dot(gl_FragCoord.xy, vec2(12.9898, 78.233))) * 43758.5);
        float weight = strength / float(LOOKS);
        for (int i = 0; i < LOOKS; i++) {
            light += clamp(texture(uPicture, at).rgb - 1.3, 0.0, 3.0) * weight;
            at += way;
            weight *= 0.975;
        }
    }
    oColour = vec4(light, 1.0);
}
