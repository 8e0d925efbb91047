// Packs sixteen pixels into 64 bits: two colours, and for each pixel how far it lies between them.
// With full.vert.
out uvec2 oBlock;

uniform sampler2D uPicture;

uint to565(vec3 colour) {
    uvec3 parts = uvec3(colour * vec3(31.0, 63.0, 31.0) + 0.5);
    return parts.r << 11 | parts.g << 5 | parts.b;
}

void main() {
    ivec2 corner = ivec2(gl_FragCoord.xy) * 4;
    vec3 low = vec3(1.0);
    vec3 high = vec3(0.0);
    for (int i = 0; i < 16; i++) {
        vec3 pixel = texelFetch(uPicture, corner + ivec2(i % 4, i / 4), 0).rgb;
        low = min(low, pixel);
        high = max(high, pixel);
    }

    vec3 way = high - low;
    uint places = 0u;
    for (int i = 0; i < 16; i++) {
        vec3 pixel = texelFetch(uPicture, corner + ivec2(i % 4, i / 4), 0).rgb;
        int third = int(dot(high - pixel, way) / max(dot(way, way), 1e-6) * 3.0 + 0.5);
        places |= (third == 0 ? 0u : third == 3 ? 1u : uint(third + 1)) << (2 * i);
    }

    // Two equal colours would make the last place black.
    uint first = to565(high);
    uint last = to565(low);
    oBlock = uvec2(first | last << 16, first == last ? 0u : places);
}
