// Grass and bushes: thin leaves that let the sun shine through.
// With scattered.vert.
in vec3 vPlace;
in vec3 vNormal;
in vec4 vColour;
in vec4 vSurface;
in vec4 vTint;
in vec4 vHaze;
out vec4 oColour;

void main() {
    vec3 n = normalize(vNormal);
    vec3 view = -normalize(vPlace);
    vec3 albedo = fromScreen(vColour.rgb) * vTint.rgb;
    float reach = sunOn(vTint.a, vPlace, n);
    float facing = dot(n, uSun.xyz);
    float through = pow(max(dot(-view, uSun.xyz), 0.0), 3.0);
    vec3 light = albedo * (uSunColour.rgb * reach * (max(facing * 0.5 + 0.22, 0.0) * vSurface.a * 0.75 + through * 0.5) + ambient(n) * vSurface.a * 0.8);
    oColour = finish(mix(light, vHaze.rgb, vHaze.a), 1.0);
}
