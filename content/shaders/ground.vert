// Lays one square of the land: heights from a table, melting into the next coarser square with distance.
layout(location = 0) in vec2 aCell;     // column and row, the outermost ring hangs down as a skirt
layout(location = 1) in vec4 aSquare;   // west and south edge, side in metres, layer of its tables

out vec3 vPlace;
out vec3 vTable;    // where in the surface tables
out vec4 vHaze;

uniform sampler2DArray uHeights;    // own height, height of the coarser square
uniform float uCells;
uniform float uDetail;              // how many times its own side a square is seen undivided

void main() {
    vec2 cell = clamp(aCell, vec2(0.0), vec2(uCells));
    bool isSkirt = cell != aCell;
    vec2 heights = texelFetch(uHeights, ivec3(ivec2(cell), int(aSquare.w)), 0).rg;
    vec2 flat_ = (aSquare.xy - uCamera.xz) + cell / uCells * aSquare.z;

    // SPEED: far triangles are lower than a pixel, and processors that draw work on four by four at least.
    // Corners that would not be missed slide to the next, so slowly that nobody sees it.
    float away = length(flat_) * uCells / aSquare.z;
    float unseen = smoothstep(10.0, 16.0, away) * smoothstep(0.0008, 0.0004, abs(heights.r - heights.g) / length(flat_));
    vec2 aside = mod(cell, 2.0) * unseen;
    if (unseen > 0.0 && aside != vec2(0.0)) {
        ivec2 next = ivec2(cell) - (ivec2(cell) & 1);
        heights = mix(heights, texelFetch(uHeights, ivec3(next, int(aSquare.w)), 0).rg, unseen);
        cell -= aside;
        flat_ -= aside / uCells * aSquare.z;
    }
    vec2 part = cell / uCells;
    float end = uDetail * aSquare.z * 2.0;
    float height = mix(heights.r, heights.g, smoothstep(0.70, 0.97, length(flat_) / end));
    if (isSkirt) height -= aSquare.z * 0.02 + 0.2;
    vPlace = vec3(flat_.x, height - uCamera.y, flat_.y);
    vTable = vec3(part, aSquare.w);
    vHaze = haze(vPlace);
    gl_Position = uView * vec4(vPlace, 1.0);
}
