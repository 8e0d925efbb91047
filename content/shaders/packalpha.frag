// Packs sixteen pixels into 128 bits: two alphas and two colours, and for each pixel how far it lies between them.
// With full.vert.
out uvec4 oBlock;

uniform sampler2D uPicture;

uint to565(vec3 colour) {
    uvec3 parts = uvec3(colour * vec3(31.0, 63.0, 31.0) + 0.5);
    return parts.r << 11 | parts.g << 5 | parts.b;
}

void main() {
    ivec2 corner = ivec2(gl_FragCoord.xy) * 4;
    vec4 low = vec4(1.0);
    vec4 high = vec4(0.0);
    for (int i = 0; i < 16; i++) {
        vec4 pixel = texelFetch(uPicture, corner + ivec2(i % 4, i / 4), 0);
        low = min(low, pixel);
        high = max(high, pixel);
    }

    vec3 way = high.rgb - low.rgb;
    uint places = 0u;
    uint sevenths[2] = uint[2](0u, 0u);     // of the first and the last eight pixels
    for (int i = 0; i < 16; i++) {
        vec4 pixel = texelFetch(uPicture, corner + ivec2(i % 4, i / 4), 0);
        int third = int(dot(high.rgb - pixel.rgb, way) / max(dot(way, way), 1e-6) * 3.0 + 0.5);
        places |= (third == 0 ? 0u : third == 3 ? 1u : uint(third + 1)) << (2 * i);
        int seventh = int((high.a - pixel.a) / max(high.a - low.a, 1e-6) * 7.0 + 0.5);
        sevenths[i / 8] |= (seventh == 0 ? 0u : seventh == 7 ? 1u : uint(seventh + 1)) << (3 * (i % 8));
    }

    // Two equal colours would make the last place black.
    uint first = to565(high.rgb);
    uint last = to565(low.rgb);
    uvec2 alphas = uvec2(vec2(high.a, low.a) * 255.0 + 0.5);
    uint between = alphas.x == alphas.y ? 0u : sevenths[0];
    uint beyond = alphas.x == alphas.y ? 0u : sevenths[1];
    oBlock = uvec4(alphas.x | alphas.y << 8 | between << 16, between >> 16 | beyond << 8, first | last << 16, first == last ? 0u : places);
}
