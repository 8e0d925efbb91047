// Copies a picture, softens the stairs along its edges and sharpens the rest.
// With full.vert.
in vec2 vUv;
out vec4 oColour;

uniform sampler2D uPicture;
uniform vec4 uStep;     // one pixel of the source; whether edges are softened; how much the rest is sharpened

float brightness(vec2 offset) { return dot(texture(uPicture, vUv + offset * uStep.xy).rgb, vec3(0.30, 0.59, 0.11)); }

float sharpened(float here, float around, float strength) { return 1.0 + clamp((here - around) / (around + 0.1), -0.25, 0.25) * strength * 2.0; }

void main() {
    vec4 here = texture(uPicture, vUv);
    if (uStep.z + uStep.w == 0.0) {
        oColour = here;
        return;
    }

    float middle = dot(here.rgb, vec3(0.30, 0.59, 0.11));
    float a = brightness(vec2(-0.5, -0.5)), b = brightness(vec2(0.5, -0.5)), c = brightness(vec2(-0.5, 0.5)), d = brightness(vec2(0.5, 0.5));
    float least = min(middle, min(min(a, b), min(c, d))), most = max(middle, max(max(a, b), max(c, d)));
    bool isEdge = uStep.z > 0.0 && most - least >= max(0.04, most * 0.10);

    // Along the edge lies more of the same: an average in that direction fills the steps.
    vec2 along = vec2((c + d) - (a + b), (a + c) - (b + d));
    along = clamp(along / (min(abs(along.x), abs(along.y)) + 0.03 * (a + b + c + d) + 0.002), -6.0, 6.0) * uStep.xy;

    // SPEED: processors that draw take both ways of every "if", but leave a loop of unknown length as soon as no pixel goes on.
    vec4 close = vec4(0.0), wide = vec4(0.0);
    int looks = isEdge ? 4 : 0;
    for (int i = 0; i < looks; i++) {
        vec4 look = texture(uPicture, vUv + along * ((i < 2 ? 0.1667 : 0.5) * float((i & 1) * 2 - 1)));
        close += i < 2 ? look * 0.5 : vec4(0.0);
        wide += look * 0.25;
    }

    if (isEdge) {
        float wideBrightness = dot(wide.rgb, vec3(0.30, 0.59, 0.11));
        oColour = wideBrightness < least || wideBrightness > most ? close : wide;
    } else {
        oColour = vec4(here.rgb * sharpened(middle, (a + b + c + d) * 0.25, uStep.w), here.a);
    }
}
