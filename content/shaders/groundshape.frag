// The shape of the land: the steeper the redder, with a line for every five metres of height.
// With ground.vert.
in vec3 vPlace;
in vec3 vTable;
in vec4 vHaze;
out vec4 oColour;

uniform sampler2DArray uSurface;    // normal x and z
uniform float uTableSize;

void main() {
    vec2 slope = texture(uSurface, vec3((vTable.xy * (uTableSize - 1.0) + 0.5) / uTableSize, vTable.z)).xy;
    float steep = length(slope);
    vec3 colour = mix(vec3(0.30, 0.55, 0.30), vec3(0.80, 0.25, 0.15), smoothstep(0.05, 0.6, steep));
    float height = (vPlace.y + uCamera.y) / 5.0;
    float line = smoothstep(1.5, 0.5, abs(fract(height + 0.5) - 0.5) / max(fwidth(height), 1e-4));
    vec3 light = colour * (0.6 + 0.8 * max(dot(vec3(slope.x, 1.0 - steep, slope.y), uSun.xyz), 0.0)) * (1.0 - 0.7 * line);
    oColour = finish(mix(light, vHaze.rgb, vHaze.a), 1.0);
}
