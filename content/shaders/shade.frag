// The soft dark patch on the ground under a car.
// With print.vert.
in vec3 vPlace;
in vec3 vNormal;    // x and z: from here to the end of the shadow that the sun throws, as parts of the patch
in vec2 vUv;
in vec4 vColour;    // strength: in alpha of the dark below the car, in red of the shadow that the sun throws
out vec4 oColour;

uniform sampler2D uOutline;
uniform float uHasOutline;

float outline(vec2 uv) {
    vec2 q = uv * 2.0 - 1.0;
    float border = 1.0 - smoothstep(0.75, 1.0, max(abs(q.x), abs(q.y)));
    return uHasOutline > 0.0 ? texture(uOutline, uv).a * step(0.001, border) : exp(-pow(dot(q, q) * 1.25, 2.0) * 1.2) * border;
}

void main() {
    float dark = outline(vUv) * vColour.a;
#if SHADOW_TAPS == 0
    // The sun casts no shadow: the outline, drawn out away from it, takes its place.
    float thrown = 0.0;
    for (float i = 1.0; i < 4.5; i++) thrown = max(thrown, outline(vUv - vNormal.xz * i * 0.25) * (1.0 - 0.07 * i));
    dark = max(dark * 1.3, thrown * vColour.r * 1.15);
#endif
    oColour = darken(min(dark, 1.0) * (1.0 - haze(vPlace).a));
}
