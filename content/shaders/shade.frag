// The soft dark patch on the ground under a car.
// With print.vert.
in vec3 vPlace;
in vec2 vUv;
in vec4 vColour;
out vec4 oColour;

uniform sampler2D uOutline;
uniform float uHasOutline;

void main() {
    vec2 q = vUv * 2.0 - 1.0;
    float border = 1.0 - smoothstep(0.75, 1.0, max(abs(q.x), abs(q.y)));
    float dark = vColour.a * exp(-pow(dot(q, q) * 1.25, 2.0) * 1.2) * border * (1.0 - haze(vPlace).a);
    if (uHasOutline > 0.0) dark = max(dark * 0.6, texture(uOutline, vUv).a * vColour.a * (1.0 - haze(vPlace).a));
#if SHADOW_TAPS == 0
    // The sun casts no shadow: this patch alone holds the car to the ground.
    dark = min(1.0, dark * 1.8);
#endif
    oColour = darken(dark);
}
