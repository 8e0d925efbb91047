// Arcs that run over an electric car from nose to tail, once with each boost.
// With solid.vert.
in vec3 vPlace;
in vec2 vUv;
in vec4 vColour;
out vec4 oColour;

uniform vec4 uColour;
uniform vec4 _FlowTillingOffset;    // w goes from 0 to 1 while they run

void main() {
    float flow = _FlowTillingOffset.w;
    float front = smoothstep(0.0, 0.25, flow * 1.5 - vUv.y * 0.5) * smoothstep(1.0, 0.5, flow);
    float jag = texture(uNoise, vec2(vUv.x, vUv.y * 0.6 - flow * 1.7)).r * 0.7 + texture(uNoise, vec2(vUv.x * 2.0, vUv.y * 1.9 + flow * 2.3)).g * 0.3;
    float off = abs(jag - 0.47);
    float arc = smoothstep(0.018, 0.0, off) + 0.12 * smoothstep(0.09, 0.0, off);
    oColour = finish(fromScreen(uColour.rgb) * 3.5, clamp(arc * front, 0.0, 1.0) * (1.0 - haze(vPlace).a));
}
