// Makes the finished picture from light: glow, grading, darker corners and a grain that hides bands.
// With full.vert.
in vec2 vUv;
out vec4 oColour;

uniform sampler2D uPicture;
uniform sampler2D uGlow;
uniform vec4 uStep;     // one pixel of the source; unused; how much is sharpened

#ifndef SAME_SIZE
float brightness(vec2 offset) { return dot(texture(uPicture, vUv + offset * uStep.xy).rgb, vec3(0.30, 0.59, 0.11)); }
#endif

void main() {
#ifdef SAME_SIZE
    // SPEED: processors that draw would filter, and take the way through the sharpening too.
    vec3 c = texelFetch(uPicture, ivec2(gl_FragCoord.xy), 0).rgb;
#else
    vec3 c = texture(uPicture, vUv).rgb;
    if (uStep.w > 0.0) {
        float around = 0.25 * (brightness(vec2(-0.5, -0.5)) + brightness(vec2(0.5, -0.5)) + brightness(vec2(-0.5, 0.5)) + brightness(vec2(0.5, 0.5)));
        c *= 1.0 + clamp((dot(c, vec3(0.30, 0.59, 0.11)) - around) / (around + 0.1), -0.25, 0.25) * uStep.w * 2.0;
    }
#endif

    c = grade(c + texture(uGlow, vUv).rgb);
    vec2 q = vUv - 0.5;
    float corner = dot(q, q) * 1.7;
    c *= 1.0 - uGrade.z * corner * (0.45 + 0.59 * corner);
    c += (fract(52.98 * fract(dot(gl_FragCoord.xy, vec2(0.0671106, 0.00583715)))) - 0.5) / 255.0;
    oColour = vec4(c, 1.0);
}
