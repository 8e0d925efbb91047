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
    vec2 part = cell / uCells;
    vec2 heights = texelFetch(uHeights, ivec3(ivec2(cell), int(aSquare.w)), 0).rg;
    vec2 flat_ = (aSquare.xy - uCamera.xz) + part * aSquare.z;
    float end = uDetail * aSquare.z * 2.0;
    float height = mix(heights.r, heights.g, smoothstep(0.70, 0.97, length(flat_) / end));
    if (cell != aCell) height -= aSquare.z * 0.02 + 0.2;
    vPlace = vec3(flat_.x, height - uCamera.y, flat_.y);
    vTable = vec3(part, aSquare.w);
    vHaze = haze(vPlace);
    gl_Position = uView * vec4(vPlace, 1.0);
}
