// Tyre prints: pressed sand with a tread, a bright lip where the sun catches the edge.
in vec3 vPlace;
in vec3 vNormal;
in vec2 vUv;        // across 0 to 1, metres along
in vec4 vColour;    // sun over the dunes in red, strength in alpha
out vec4 oColour;

void main() {
    float side = vUv.x * 2.0 - 1.0;
    float edge = 1.0 - smoothstep(0.75, 1.0, abs(side));
    float tread = 0.62 + 0.38 * smoothstep(0.3, 0.5, abs(fract(vUv.y * 7.1 + abs(side) * 0.5) - 0.5) * 1.6);
    vec3 n = normalize(vNormal);
    vec3 albedo = fromScreen(vec3(0.70, 0.47, 0.31));
    float reach = smoothstep(0.1, 0.9, vColour.r) * sunReach(vPlace, n);
    float lip = smoothstep(0.55, 0.8, abs(side)) * (1.0 - smoothstep(0.85, 1.0, abs(side)));
    vec3 light = albedo * (uSunColour.rgb * reach * max(dot(n, uSun.xyz), 0.0) * (0.8 + 0.9 * lip * step(0.0, side)) + ambient(n) * 0.8);
    vec4 fog = haze(vPlace);
    oColour = finish(mix(light, fog.rgb, fog.a), edge * tread * vColour.a * 0.85);
}
