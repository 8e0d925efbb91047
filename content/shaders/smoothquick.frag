// Softens the stairs along edges with as few looks as can be: for machines whose processor draws. Source and target have the same size.
// With full.vert.
in vec2 vUv;
out vec4 oColour;

uniform sampler2D uPicture;

void main() {
    ivec2 at = ivec2(vUv * vec2(textureSize(uPicture, 0)));
    vec3 here = texelFetch(uPicture, at, 0).rgb;
    vec3 left = texelFetch(uPicture, at + ivec2(-1, 0), 0).rgb, right = texelFetch(uPicture, at + ivec2(1, 0), 0).rgb;
    vec3 below = texelFetch(uPicture, at + ivec2(0, -1), 0).rgb, above = texelFetch(uPicture, at + ivec2(0, 1), 0).rgb;

    // Along the edge lies more of the same. Green stands for brightness.
    float across = abs(right.g - left.g), up = abs(above.g - below.g);
    vec3 along = (up > across ? left + right : below + above) * 0.5;
    oColour = vec4(mix(here, along, clamp((max(up, across) - 0.05) * 5.0, 0.0, 0.5)), 1.0);
}
