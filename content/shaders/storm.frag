// The storm's wall: rolling dust that climbs and drifts, with a violet glow in it. It thins out where the viewer goes through it.
// With solid.vert.
in vec3 vPlace;
in vec3 vModel;
in vec3 vNormal;
in vec2 vUv;
in vec4 vColour;
out vec4 oColour;

// Clouds without a seam: seen along x and along z, mixed by where the wall faces.
vec2 clouds(vec3 p, vec3 n, float size, float drift) {
    vec2 move = vec2(drift, -0.35 * drift);
    vec2 x = texture(uNoise, p.zy / size + move).rg;
    vec2 z = texture(uNoise, p.xy / size + move).rg;
    return mix(z, x, smoothstep(0.3, 0.7, abs(n.x)));
}

void main() {
    vec3 n = normalize(vNormal);
    vec3 p = vPlace + uCamera.xyz;
    float t = uCamera.w;
    vec2 broad = clouds(p * vec3(1.0, 1.6, 1.0), n, 620.0, t * 0.016);
    vec2 fine = clouds(p + broad.xyx * 60.0, n, 170.0, t * 0.045);
    float mass = broad.x * 0.65 + fine.x * 0.35;

    // Ragged towards the top.
    float top = smoothstep(1.0, 0.35, vUv.y + (mass - 0.5) * 0.9);
    float relief = smoothstep(0.35, 0.68, mass + 0.25 * (fine.y - 0.5));
    vec3 dust = mix(fromScreen(vec3(0.30, 0.17, 0.24)), fromScreen(vec3(0.88, 0.58, 0.50)), relief);
    float facing = abs(dot(n.xz, uSun.xz)) * 0.5 + 0.5;
    vec3 light = dust * (uSunColour.rgb * 0.55 * facing + ambient(vec3(0.0, 0.4, 0.0)) * 1.1);

    // Lightning inside, far apart in time and place.
    float flash = smoothstep(0.985, 1.0, sin(t * 1.7 + floor(vUv.x * 12.0) * 2.4) * sin(t * 5.3 + floor(vUv.x * 12.0)));
    light += vec3(0.65, 0.25, 1.0) * (0.16 + 2.2 * flash) * smoothstep(0.45, 0.75, fine.x) * (1.0 - vUv.y);

    vec4 fog = haze(vPlace);
    light = mix(light, fog.rgb, fog.a * 0.55);
    float near = smoothstep(4.0, 90.0, length(vPlace.xz));

    // Seen from outside it ends in dust, not in a straight edge from the ground to the sky. The mesh has a radius of one metre.
    float radius = length(vec4(dFdx(vPlace.xz), dFdy(vPlace.xz))) / max(length(vec4(dFdx(vModel.xz), dFdy(vModel.xz))), 1e-7);
    float outside = smoothstep(1.0, 1.15, length(vPlace.xz / radius - vModel.xz));
    float across = dot(n.xz, normalize(vPlace.xz));
    float edge = mix(1.0, smoothstep(0.05, 0.65, across * across + 0.9 * (mass - 0.5)), outside);
    oColour = finish(light, clamp(top * (0.70 + 0.5 * relief), 0.0, 0.97) * mix(0.35, 1.0, near) * edge);
}
