// The sky behind everything: its colours, the sun's disc and thin streaks of cloud.
// With full.vert.
in vec2 vUv;
out vec4 oColour;

uniform float uClouds;

void main() {
    vec3 direction = normalize(rayAt(vUv));
    vec3 c = sky(direction);
    c = mix(c, vec3(9.0, 6.0, 2.6), smoothstep(0.99968, 0.99977, dot(direction, uSun.xyz)));
    if (direction.y > 0.015) {
        vec2 q = direction.xz / (direction.y + 0.12);
        float cloud = texture(uNoise, q * vec2(0.045, 0.11) + 0.13 + uCamera.w * 0.0004).r * 0.55;
#ifdef GRADES_INSIDE
        cloud += texture(uNoise, q * vec2(0.14, 0.37) + 0.5).g * 0.45;
#else
        cloud += texture(uNoise, q * vec2(0.12, 0.33) + 0.5).g * 0.3 + texture(uNoise, q * vec2(0.4, 0.9)).b * 0.15;
#endif
        cloud = smoothstep(0.50, 0.74, cloud) * smoothstep(0.015, 0.12, direction.y) * (1.0 - smoothstep(0.5, 0.9, direction.y));
        float side = 0.5 + 0.5 * dot(normalize(direction.xz), normalize(uSun.xz + 1e-6));
        c = mix(c, mix(vec3(0.78, 0.50, 0.45), vec3(1.5, 0.86, 0.44), side * side), cloud * uClouds);
    }
    oColour = finish(c, 1.0);
}
