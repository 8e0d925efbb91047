// Layered sandstone: boulders, pebbles and, with a large grain, whole buttes.
// With scattered.vert.
in vec3 vPlace;
in vec3 vNormal;
in vec3 vModel;
in vec4 vTint;
in vec4 vHaze;
out vec4 oColour;

uniform float uGrain;   // metres of one layer; 0 counts as a boulder's

void main() {
    vec3 n = normalize(vNormal);
    vec3 view = -normalize(vPlace);
    vec3 p = vPlace + uCamera.xyz;
    bool isButte = uGrain > 2.0;
    float reach = sunOn(vTint.a, vPlace, n);

    vec4 broad = texture(uNoise, vec2(p.x + p.z, p.y * 2.5) / (isButte ? 90.0 : 7.0));
    vec4 fine = texture(uNoise, (p.xz + p.yx * 0.7) / (isButte ? 31.0 : 2.1));
    float height = isButte ? p.y / uGrain + broad.r * 1.6 : p.y * 1.3 + broad.r * 2.0;
    float layer = texture(uNoise, vec2(0.37, height * 0.13)).r;
    vec3 albedo = mix(fromScreen(vec3(0.72, 0.46, 0.34)), fromScreen(vec3(0.86, 0.63, 0.47)), smoothstep(0.45, 0.75, layer));
    albedo = mix(albedo, fromScreen(vec3(0.54, 0.32, 0.26)), smoothstep(0.45, 0.2, layer) * 0.8);
    albedo *= (0.82 + 0.36 * fine.g) * vTint.rgb;

    // Sand lies on what is level.
    float top = smoothstep(0.72, 0.93, n.y + 0.15 * (fine.r - 0.5));
    albedo = mix(albedo, fromScreen(vec3(0.90, 0.69, 0.48)), top * 0.75);

    // Where it comes out of the ground the wind has heaped sand, and little light gets in.
    float foot = isButte ? 0.0 : 1.0 - smoothstep(-0.12, 0.22, vModel.y + 0.3 * (fine.r - 0.5));
    albedo = mix(albedo, fromScreen(vec3(0.80, 0.55, 0.38)), foot * 0.6);

    vec3 bumpy = normalize(n + (fine.rgb - 0.5) * 0.35);
    float facing = dot(bumpy, uSun.xyz);
    float open = isButte ? 1.0 : 1.0 - 0.45 * foot;
    vec3 light = albedo * (uSunColour.rgb * reach * max(facing, 0.0) + ambient(bumpy) * open + vec3(0.30, 0.14, 0.08) * 0.45 * (1.0 - abs(n.y)));

    float rim = 1.0 - max(dot(n, view), 0.0);
    light += uSunColour.rgb * reach * rim * rim * rim * smoothstep(-0.1, 0.9, dot(-view, uSun.xyz)) * smoothstep(-0.25, 0.35, facing) * 0.22 * (albedo * 0.7 + 0.3);
    oColour = finish(mix(light, vHaze.rgb, vHaze.a), 1.0);
}
