// Clouds of the storm: the longer a line of sight runs through the dust, the less is seen behind it.
in vec3 vPlace;
out vec4 oColour;

const float HEIGHT = 150.0;     // metres over which the dust thins out
const float AROUND = 300.0;     // metres to the clouds around a camera in the dust

// Clouds on the storm's front, seen along x and along z and mixed by where one looks: no seam.
vec2 clouds(vec3 place, float side, vec2 size, vec2 drift) {
    return mix(texture(uNoise, place.xy / size + drift).rg, texture(uNoise, place.zy / size + drift).rg, side);
}

void main() {
    float level = length(vPlace.xz);
    vec2 towards = vPlace.xz / level;
    float slope = vPlace.y / level;
    vec2 free = freeAir(towards);
    float through = exp(-free.x * uStorm.w);
    float front = mix(AROUND, max(free.y, 0.5 * AROUND), through);

    vec3 place = vec3(towards * front, slope * front).xzy + uCamera.xyz;
    float t = uCamera.w;
    float side = smoothstep(0.3, 0.7, abs(towards.x));
    vec2 broad = clouds(place, side, vec2(900.0, 620.0), vec2(t * 0.010, -t * 0.006));
    vec2 fine = clouds(place + broad.xyx * 90.0, side, vec2(230.0, 200.0), vec2(t * 0.03, -t * 0.02));
    float mass = broad.x * 0.62 + fine.x * 0.38;

    // From afar the clouds would be as small and as many as stitches: one long, slow skyline takes their place.
    float far = farFront(front);
    if (far > 0.0) mass = mix(mass, texture(uNoise, towards * 0.8 + vec2(t * 0.001, 0.3 * slope)).r, far);

    // Towers of cloud reach higher than the gaps between them. Up to a height the dust amounts to the same as a level way of another length.
    float rise = max(slope, 0.0) / (HEIGHT * mix(0.45, 1.9, smoothstep(0.32, 0.66, mass))) + 1e-5;
    float dust = (1.0 - exp(-free.x * rise) + exp(-free.y * rise)) / rise;
    float hidden = 1.0 - exp(-dust * uStorm.w);

    // Dark in its folds, lit where it swells and towards its top.
    float above = smoothstep(0.0, 350.0, slope * front);
    float relief = smoothstep(0.34, 0.66, mass + 0.5 * (fine.y - 0.5) + 0.10 * above);
    vec3 light = stormLight(towards) * mix(vec3(1.0), mix(vec3(0.36, 0.34, 0.58), vec3(2.6, 2.4, 2.1), relief), 0.3 + 0.7 * above);

    // Lightning somewhere inside, now and then.
    float beat = floor(t * 0.7);
    float flash = max(1.0 - 5.0 * fract(t * 0.7), 0.0) * step(0.55, fract(sin(beat * 12.9898) * 43758.5));
    light += vec3(1.0, 0.78, 1.05) * flash * pow(max(dot(towards, vec2(sin(beat * 2.4), cos(beat * 2.4))), 0.0), 40.0) * smoothstep(0.4, 0.7, fine.x);

    vec4 fog = fairHaze(vec3(towards * front, 0.0).xzy);
    oColour = finish(mix(light, fog.rgb, fog.a * overFront(front) * through), hidden);
}
