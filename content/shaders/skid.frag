// Rubber on the road: streaks that begin and end softly.
// With print.vert.
in vec3 vPlace;
in vec2 vUv;        // across 0 to 1, metres along
in vec4 vColour;    // strength in alpha
out vec4 oColour;

void main() {
    float side = abs(vUv.x * 2.0 - 1.0);
    float streaks = texture(uNoise, vec2(vUv.x * 0.9, vUv.y * 0.03)).r;
    float dark = vColour.a * (1.0 - smoothstep(0.6, 1.0, side)) * (0.35 + 0.65 * streaks) * (1.0 - haze(vPlace).a);
    oColour = darken(dark * 0.75);
}
