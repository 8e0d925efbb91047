// All that shines around lights, and the beams of the sun, in one small picture.
// With full.vert.
in vec2 vUv;
out vec4 oColour;

uniform sampler2D uGlowNear;
uniform sampler2D uGlowMiddle;
uniform sampler2D uGlowFar;
uniform sampler2D uShafts;
uniform float uShaftStrength;

void main() {
    vec3 c = texture(uGlowNear, vUv).rgb * 0.10 + texture(uGlowMiddle, vUv).rgb * 0.10 + texture(uGlowFar, vUv).rgb * 0.12;
    if (uShaftStrength > 0.0) c += texture(uShafts, vUv).rgb * uShaftStrength;
    oColour = vec4(c, 1.0);
}
