// Paints the sky's colours once into a small table that sky, haze and reflections read.
// With full.vert.
in vec2 vUv;
out vec4 oColour;

// Each for the side away from the sun and the side towards it, from the horizon up.
uniform vec4 uHorizonAway, uHorizonSun;
uniform vec4 uLowAway, uLowSun;
uniform vec4 uMiddleAway, uMiddleSun;
uniform vec4 uTopAway, uTopSun;
uniform vec4 uGlow;

void main() {
    float across = 1.0 - 2.0 * vUv.x * vUv.x;
    float up = vUv.y * vUv.y;
    float level = sqrt(max(1.0 - up * up, 0.0));
    vec2 sunwards = normalize(uSun.xz + 1e-6);
    vec2 around = sunwards * across + vec2(-sunwards.y, sunwards.x) * sqrt(max(1.0 - across * across, 0.0));
    vec3 direction = vec3(around.x * level, up, around.y * level);

    float side = pow(0.5 + 0.5 * across, 3.0);
    vec3 c = mix(mix(uHorizonAway, uHorizonSun, side), mix(uLowAway, uLowSun, side), smoothstep(0.0, 0.11, up)).rgb;
    c = mix(c, mix(uMiddleAway, uMiddleSun, side).rgb, smoothstep(0.06, 0.34, up));
    c = mix(c, mix(uTopAway, uTopSun, side).rgb, smoothstep(0.26, 0.80, up));
    float near = max(dot(direction, uSun.xyz), 0.0);
    c += uGlow.rgb * (0.22 * pow(near, 6.0) + 0.60 * pow(near, 40.0)) + vec3(1.0, 0.66, 0.28) * uGlow.a * pow(near, 300.0);
    oColour = vec4(c, 1.0);
}
