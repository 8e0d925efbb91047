// Copies a picture and softens the stairs along its edges, for levels that cannot afford more.
// With full.vert.
in vec2 vUv;
out vec4 oColour;

uniform sampler2D uPicture;
uniform vec4 uStep;     // one pixel of the source

float brightness(vec2 offset) { return dot(texture(uPicture, vUv + offset * uStep.xy).rgb, vec3(0.30, 0.59, 0.11)); }

void main() {
    vec4 here = texture(uPicture, vUv);
    float middle = dot(here.rgb, vec3(0.30, 0.59, 0.11));
    float a = brightness(vec2(-0.5, -0.5)), b = brightness(vec2(0.5, -0.5)), c = brightness(vec2(-0.5, 0.5)), d = brightness(vec2(0.5, 0.5));
    float least = min(middle, min(min(a, b), min(c, d))), most = max(middle, max(max(a, b), max(c, d)));
    if (most - least < max(0.04, most * 0.10)) {
        oColour = here;
        return;
    }

    // Along the edge lies more of the same: an average in that direction fills the steps.
    vec2 along = vec2((c + d) - (a + b), (a + c) - (b + d));
    along = clamp(along / (min(abs(along.x), abs(along.y)) + 0.03 * (a + b + c + d) + 0.002), -6.0, 6.0) * uStep.xy;
    vec4 close = 0.5 * (texture(uPicture, vUv + along * -0.1667) + texture(uPicture, vUv + along * 0.1667));
    vec4 wide = close * 0.5 + 0.25 * (texture(uPicture, vUv + along * -0.5) + texture(uPicture, vUv + along * 0.5));
    float wideBrightness = dot(wide.rgb, vec3(0.30, 0.59, 0.11));
    oColour = wideBrightness < least || wideBrightness > most ? close : wide;
}
