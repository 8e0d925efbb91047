// Lays one patch of the land: heights from its page, melting into the next coarser ones with distance.
layout(location = 0) in vec3 aPosition; // column and row in x and z, the outermost ring hangs down as a skirt
layout(location = 5) in vec4 aPatch;    // west and south edge, side in metres, cells along it
layout(location = 6) in vec4 aOnPage;   // layer of its page, first column and row there, layer of the painted colours
layout(location = 7) in vec4 aCoarser;  // -1 or 1 where the neighbour to the west or east, south or north is coarser, and its corner in the painted colours

out vec3 vPlace;
out vec3 vTable;    // where in the surface tables
out vec4 vHaze;
out vec3 vPicture;  // where in the painted colours
flat out float vStep;   // metres from one place of the surface tables to the next

uniform sampler2DArray uHeights;    // own height, height of the coarser page
uniform float uCells;               // of a page
uniform float uTableSize;
uniform float uDetail;              // how many times its own side a page is seen undivided
uniform float uHasSkirts;           // 0 for an eye below the land: it sees no ground, and skirts would hang before it like walls

void main() {
    vec2 cell = clamp(aPosition.xz, vec2(0.0), vec2(aPatch.w));
    bool isSkirt = cell != aPosition.xz;
    float metres = aPatch.z / aPatch.w;
    ivec2 first = ivec2(aOnPage.yz);
    vec2 heights = texelFetch(uHeights, ivec3(first + ivec2(cell), int(aOnPage.x)), 0).rg;
    vec2 flat_ = (aPatch.xy - uCamera.xz) + cell * metres;
#ifndef GROUND_PAINTING
    // Along a coarser neighbour there is no other height than its own.
    bool isEdge = (aCoarser.x != 0.0 && cell.x == step(0.0, aCoarser.x) * aPatch.w) || (aCoarser.y != 0.0 && cell.y == step(0.0, aCoarser.y) * aPatch.w);

    // SPEED: far triangles are lower than a pixel, and processors that draw work on four by four at least.
    // Corners that would not be missed slide to the next, so slowly that nobody sees it.
    float away = length(flat_) / metres;
    float unseen = smoothstep(10.0, 16.0, away) * smoothstep(0.0008, 0.0004, abs(heights.r - heights.g) / length(flat_));
    vec2 aside = mod(cell, 2.0) * unseen;
    if (unseen > 0.0 && aside != vec2(0.0)) {
        ivec2 next = ivec2(cell) - (ivec2(cell) & 1);
        heights = mix(heights, texelFetch(uHeights, ivec3(first + next, int(aOnPage.x)), 0).rg, unseen);
        cell -= aside;
        flat_ -= aside * metres;
    }
    float end = uDetail * uCells * metres * 2.0;
    float height = mix(heights.r, heights.g, isEdge ? 1.0 : smoothstep(0.70, 0.97, length(flat_) / end));
    if (isSkirt) height -= uHasSkirts * (uCells * metres * 0.02 + 0.2);
#else
    float height = heights.r;
#endif
    vec2 part = (aOnPage.yz + cell) / uCells;
    vPlace = vec3(flat_.x, height - uCamera.y, flat_.y);
    vTable = vec3(part, aOnPage.x);
    vStep = metres * uCells / (uTableSize - 1.0);
    vPicture = vec3(aCoarser.zw + cell / aPatch.w * 0.5, aOnPage.w);
#ifdef GROUND_PAINTING
    vHaze = vec4(0.0);
    gl_Position = vec4(vPicture.xy * 2.0 - 1.0, 0.0, 1.0);
#else
    vHaze = haze(vPlace);
    gl_Position = uView * vec4(vPlace, 1.0);
#endif
}
