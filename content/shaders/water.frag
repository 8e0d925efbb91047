// Still water: the sky in small ripples; one sees into it where one looks straight down.
// With solid.vert.
in vec3 vPlace;
out vec4 oColour;

uniform vec4 uColour;   // of the depth

void main() {
    vec2 at = vPlace.xz + uCamera.xz;
    float distance = length(vPlace);
    vec3 view = vPlace / distance;

    // Ripples of five lengths from all sides. Far ones would only flicker.
    vec2 slope = vec2(0.0);
    for (int i = 0; i < 5; i++) {
        float size = exp2(float(i) * 0.7);
        vec2 way = vec2(cos(float(i) * 2.4 + 0.6), sin(float(i) * 2.4 + 0.6));
        slope += way * cos(dot(at, way) * size * 1.3 + uCamera.w * floor(sqrt(size) * 270.0) * 0.001 * TURN) * 0.022;
    }

    slope *= 1.0 / (1.0 + distance * 0.02);
    vec3 n = normalize(vec3(-slope.x, 1.0, -slope.y));
    vec3 mirrored = reflect(view, n);

    // Of waves too small to be drawn one sees the sides that face the eye: they show higher sky, and let more of the depth through.
    mirrored = normalize(vec3(mirrored.x, abs(mirrored.y) + 0.22, mirrored.z));
    float mirror = 0.03 + 0.55 * pow(1.0 - max(dot(-view, n), 0.0), 4.0);
    vec3 depth = fromScreen(uColour.rgb) * (ambient(n) + uSunColour.rgb * max(uSun.y, 0.0) * sunReach(vPlace, n) * 0.4);
    vec3 light = mix(depth, sky(mirrored), mirror) + uSunColour.rgb * pow(max(dot(mirrored, uSun.xyz), 0.0), 500.0) * 5.0;
    vec4 air = haze(vPlace);
    oColour = finish(mix(light, air.rgb, air.a), mix(0.80, 1.0, mirror));
}
