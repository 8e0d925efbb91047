// The image of a thing that is not there yet: bright outlines, thin lines that run over it.
// With solid.vert.
in vec3 vPlace;
in vec3 vNormal;
in vec3 vModel;
in vec4 vColour;
in vec4 vTint;
out vec4 oColour;

uniform vec4 uColour;

void main() {
    vec3 n = normalize(vNormal);
    vec3 view = -normalize(vPlace);
    float rim = 1.0 - abs(dot(n, view));
    float lines = 0.75 + 0.25 * sin(vModel.y * 60.0 - uCamera.w * 1.432 * TURN);
    float shade = 0.35 + 0.65 * max(dot(n, uSun.xyz) * 0.5 + 0.5, 0.0);
    vec3 light = fromScreen(uColour.rgb) * vTint.rgb;
    vec3 body = light * mix(0.5, 1.5, dot(vColour.rgb, vec3(0.33))) * shade;
    float seen = smoothstep(1.5, 6.0, length(vPlace));      // whoever drives through it still sees the road
    oColour = finish((body + light * rim * rim * 2.5) * lines, (0.62 + 0.38 * rim) * uColour.a * seen);
}
