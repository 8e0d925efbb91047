// One rectangle of the interface per instance; positions are window pixels, y down.
layout(location = 0) in vec4 aOriginAcross;
layout(location = 1) in vec4 aDownSize;
layout(location = 2) in vec4 aAtlas;
layout(location = 3) in vec4 aShape;
layout(location = 4) in vec4 aClip;
layout(location = 5) in vec4 aColour;
layout(location = 6) in vec4 aColourBelow;
layout(location = 7) in vec4 aBorderColour;
layout(location = 8) in uvec4 aKind;
layout(location = 9) in vec4 aMore;
layout(location = 10) in vec4 aRound;
layout(location = 11) in float aRoundRadius;
uniform mat4 uProject;
#ifdef EFFECTS
uniform float uPixel;
// How far the light of a neon sign reaches around its letters, on a screen of 1080 lines.
uniform float _NeonReach;
#endif
out vec2 vPoint;
out vec2 vPixel;
flat out vec2 vSize;
flat out vec4 vAtlas, vShape, vClip, vColour, vColourBelow, vBorderColour, vMore, vRound;
flat out float vRoundRadius;
flat out uvec4 vKind;

const uint BOX = 2u, TRIANGLE = 4u;

void main() {
    vec2 corner = vec2(gl_VertexID & 1, gl_VertexID >> 1);
    vSize = aDownSize.zw;
    if (aKind.x == TRIANGLE) {
        // The fourth corner falls on the third: half of the strip has no area.
        corner = gl_VertexID == 3 ? vec2(0, 1) : corner;
        vPoint = corner;
    } else {
        float margin = aKind.x == BOX ? 1.0 + aMore.y : 0.0;
#ifdef EFFECTS
        margin += _NeonReach * (uPixel > 0.0 ? abs(2.0 / uProject[1][1]) / 1080.0 : 1.0);
#endif
        vPoint = mix(vec2(-margin), vSize + margin, corner);

        // SPEED: no pixels for what a mask hides. Maps and lists are many times larger than what is seen of them.
        vec2 across = aOriginAcross.zw, down = aDownSize.xy;
        vec4 seen = aRoundRadius > 0.0 ? vec4(max(aClip.xy, aRound.xy), min(aClip.zw, aRound.zw)) : aClip;
        vec2 middle = (seen.xy + seen.zw) * 0.5 - aOriginAcross.xy, reach = max((seen.zw - seen.xy) * 0.5, 0.0) + 1.0;
        float area = across.x * down.y - across.y * down.x;
        if (abs(area) > 1e-6) {
            vec4 back = vec4(down.y, -down.x, -across.y, across.x) / area;
            vec2 at = vec2(dot(back.xy, middle), dot(back.zw, middle));
            vec2 around = vec2(dot(abs(back.xy), reach), dot(abs(back.zw), reach));
            vPoint = clamp(vPoint, at - around, at + around);
        }
    }
    vPixel = aOriginAcross.xy + aOriginAcross.zw * vPoint.x + aDownSize.xy * vPoint.y;
    vAtlas = aAtlas;
    vShape = aShape;
    vClip = aClip;
    vColour = aColour;
    vColourBelow = aColourBelow;
    vBorderColour = aBorderColour;
    vKind = aKind;
    vMore = aMore;
    vRound = aRound;
    vRoundRadius = aRoundRadius;
    gl_Position = uProject * vec4(vPixel, 0.0, 1.0);
}
