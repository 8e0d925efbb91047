// White streaks that rush outwards at the edges of the picture, which grow darker.
// With full.vert.
in vec2 vUv;
out vec4 oColour;

uniform sampler2D uPicture;
uniform float _Strength;    // 0 to 1

void main() {
    vec2 q = (vUv - 0.5) * vec2(uScreen.x * uScreen.w, 1.0);
    float angle = atan(q.y, q.x) * 0.1592;
    float streak = texture(uNoise, vec2(angle * 28.0, length(q) * 0.05 - uCamera.w * 1.3)).r;
    float lines = smoothstep(0.66, 0.86, streak) * smoothstep(0.42, 0.85, length(q)) * _Strength;
    float shade = 1.0 - 0.45 * smoothstep(0.45, 1.05, length(q)) * _Strength;
    oColour = vec4(texelFetch(uPicture, ivec2(gl_FragCoord.xy), 0).rgb * shade + vec3(0.9, 0.85, 0.75) * lines * 0.4, 1.0);
}
