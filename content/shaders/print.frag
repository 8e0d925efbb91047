// Tyre prints in loose ground: darker, pressed, with a crumbled edge that the sun catches here and there.
in vec3 vPlace;
in vec3 vNormal;
in vec2 vUv;        // across 0 to 1, metres along
in vec4 vColour;    // sun over the dunes in red, strength in alpha
out vec4 oColour;

void main() {
    float side = vUv.x * 2.0 - 1.0;
    vec2 at = (vPlace + uCamera.xyz).xz;
    float crumbs = texture(uNoise, at * 0.9).r;
    float patches = texture(uNoise, at * 0.11).g;
    float edge = 1.0 - smoothstep(0.45 + 0.35 * crumbs, 0.75 + 0.25 * crumbs, abs(side));

    // The tread shows near by, where the ground holds it.
    float near = 1.0 - smoothstep(6.0, 22.0, length(vPlace));
    float tread = 1.0 - 0.45 * near * smoothstep(0.35, 0.7, patches) * smoothstep(0.25, 0.5, abs(fract(vUv.y * 6.3 + abs(side) * 0.6) - 0.5) * 1.5);
    vec3 n = normalize(vNormal);
    vec3 albedo = fromScreen(vec3(0.72, 0.50, 0.34));
    float reach = smoothstep(0.1, 0.9, vColour.r) * sunReach(vPlace, n);
    float lip = smoothstep(0.45, 0.7, abs(side)) * step(0.0, side) * crumbs;
    vec3 light = albedo * (uSunColour.rgb * reach * max(dot(n, uSun.xyz), 0.0) * (0.72 + 1.2 * lip) + ambient(n) * 0.85);
    vec4 fog = haze(vPlace);
    oColour = finish(mix(light, fog.rgb, fog.a), edge * tread * vColour.a * (0.45 + 0.45 * patches));
}
