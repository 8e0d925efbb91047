// Depth at half the size: in each place the farthest of what it covers, from -1 at the near plane to 1.
// With full.vert.
out vec4 oColour;

uniform sampler2D uDepth;
uniform vec4 uStep;     // pixels of the source for one of the target

void main() {
    vec2 size = vec2(textureSize(uDepth, 0)) - 1.0;
    vec2 corner = floor(gl_FragCoord.xy) * uStep.xy;
    float far = 0.0;
    for (int i = 0; i < 9; i++) {
        vec2 at = corner + vec2(i % 3, i / 3) * uStep.xy * 0.5;
        far = max(far, texelFetch(uDepth, ivec2(min(at, size)), 0).r);
    }
    oColour = vec4(far * 2.0 - 1.0);
}
