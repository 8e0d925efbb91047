in vec2 vPoint;
in vec2 vPixel;
flat in vec2 vSize;
flat in vec4 vAtlas, vShape, vClip, vColour, vColourBelow, vBorderColour, vMore, vRound;
flat in float vRoundRadius;
flat in uvec4 vKind;
uniform sampler2DArray uPictures;
uniform sampler2DArray uLetters;
uniform sampler2D uTexture;
// 1 where a unit is a pixel; 0 in the world, where the distance decides.
uniform float uPixel;
// 1 where the picture is made of light, which is graded later.
uniform float uLight;
out vec4 oColour;

#ifdef EFFECTS
// Effects look at more than one point: what follows draws the one that they ask for.
vec2 seen;
#define vPoint seen
#define main draw
#endif

const uint LETTER = 0u, PICTURE = 1u, BOX = 2u, ROUND_PICTURE = 3u, TRIANGLE = 4u, TEXTURE = 5u;
// SPEED: processors that draw take both ways of every "if": large rectangles have a shader for their kind alone.
#ifdef ONLY_KIND
const uint kind = uint(ONLY_KIND);
#else
#define kind vKind.x
#endif

float slice(float x, float width, float texels, float first, float last) {
    return x < first ? x : x > width - last ? texels - (width - x) : first + (x - first) / max(width - first - last, 0.001) * (texels - first - last);
}

// Distance to the edge of a rounded rectangle, negative inside.
float edge() {
    float radius = vPoint.x < vSize.x * 0.5 ? (vPoint.y < vSize.y * 0.5 ? vShape.x : vShape.w) : (vPoint.y < vSize.y * 0.5 ? vShape.y : vShape.z);
    vec2 q = abs(vPoint - vSize * 0.5) - vSize * 0.5 + radius;
    return length(max(q, 0.0)) + min(max(q.x, q.y), 0.0) - radius;
}

vec4 premultiplied(vec4 c) { return vec4(c.rgb * c.a, c.a); }

vec4 triangle(out float cover) {
    vec3 part = vec3(1.0 - vPoint.x - vPoint.y, vPoint.x, vPoint.y);
    vec3 away = part / max(fwidth(part), 1e-6) + 0.5;
    // Only outer edges are softened: the inner ones touch the next triangle.
    cover = 1.0;
    if (vShape.x > 0.0) cover = min(cover, away.x);
    if (vShape.y > 0.0) cover = min(cover, away.y);
    if (vShape.z > 0.0) cover = min(cover, away.z);
    cover = clamp(cover, 0.0, 1.0);
    return premultiplied(vColour * part.x + vColourBelow * part.y + vBorderColour * part.z);
}

float filled(float pixel) {
    uint how = vKind.w & 15u;
    if (how == 0u) return 1.0;
    float amount = vMore.z;
    if (how == 1u) return clamp((amount * vSize.x - vPoint.x) / pixel + 0.5, 0.0, 1.0);
    if (how == 2u) return clamp((vPoint.x - (1.0 - amount) * vSize.x) / pixel + 0.5, 0.0, 1.0);
    if (how == 3u) return clamp((vPoint.y - (1.0 - amount) * vSize.y) / pixel + 0.5, 0.0, 1.0);
    if (how == 4u) return clamp((amount * vSize.y - vPoint.y) / pixel + 0.5, 0.0, 1.0);
    if (amount >= 1.0) return 1.0;
    // Radial: clockwise from the angle given, or the other way round.
    vec2 q = vPoint - vSize * 0.5;
    float at = fract(atan(q.x, -q.y) / TURN - vMore.w + 1.0);
    at = how == 6u ? 1.0 - at : at;
    float around = length(q) * TURN / pixel;
    return clamp((amount - at) * around + 0.5, 0.0, 1.0) * clamp(at * around + 0.5, 0.0, 1.0);
}

void main() {
    float pixel = uPixel > 0.0 ? uPixel : max(max(fwidth(vPoint.x), fwidth(vPoint.y)), 1e-4);
    // Bit 4: the colours run from left to right.
    vec4 colour = mix(vColour, vColourBelow, clamp((vKind.w & 16u) != 0u ? vPoint.x / vSize.x : vPoint.y / vSize.y, 0.0, 1.0));
    float cover = 1.0;
    if (kind == LETTER) {
        // Kept off the edge, beyond which other letters begin: turned and far ones are read between the texels.
        vec2 texel = clamp(vPoint, vec2(0.5), vSize - 0.5);
        cover = texture(uLetters, vec3((vAtlas.xy + texel) / vec2(textureSize(uLetters, 0).xy), float(vKind.y))).r;
        colour = premultiplied(colour);
    } else if (kind == PICTURE || kind == ROUND_PICTURE) {
        vec2 texel = kind == ROUND_PICTURE || vShape == vec4(0.0)
            ? vPoint / vSize * vAtlas.zw
            : vec2(slice(vPoint.x, vSize.x, vAtlas.z, vShape.x, vShape.z), slice(vPoint.y, vSize.y, vAtlas.w, vShape.y, vShape.w));
        vec4 picture = texture(uPictures, vec3((vAtlas.xy + texel) / vec2(textureSize(uPictures, 0).xy), float(vKind.y)));
        colour = vec4(picture.rgb * colour.rgb * colour.a, picture.a * colour.a);
        if (kind == ROUND_PICTURE) cover = clamp(0.5 - edge() / pixel, 0.0, 1.0);
    } else if (kind == TEXTURE) {
        vec2 at = vAtlas.xy + vPoint / vSize * vAtlas.zw;
        vec4 picture = texture(uTexture, at);
        // Layer 1: the colours are already multiplied by their alpha. Layer 2: the alpha means nothing.
        picture = vKind.y == 1u ? picture : vKind.y == 2u ? vec4(picture.rgb, 1.0) : premultiplied(picture);
        colour = vec4(picture.rgb * colour.rgb * colour.a, picture.a * colour.a);
        cover = clamp(0.5 - edge() / pixel, 0.0, 1.0);
    } else if (kind == TRIANGLE) {
        colour = triangle(cover);
    } else {
        float away = edge();
        float softness = vMore.y;
        cover = softness > 0.0 ? smoothstep(softness, -softness, away) : clamp(0.5 - away / pixel, 0.0, 1.0);
        colour = premultiplied(colour);
        if (vMore.x > 0.0) {
            float border = clamp(0.5 + (away + vMore.x) / pixel, 0.0, 1.0);
            colour = mix(colour, premultiplied(vBorderColour) + colour * (1.0 - vBorderColour.a), border);
        }
    }
#ifndef ONLY_KIND
    cover *= filled(pixel);
#endif
    vec2 inside = clamp(min(vPixel - vClip.xy, vClip.zw - vPixel) / pixel + 0.5, 0.0, 1.0);
    cover *= inside.x * inside.y;
#ifndef ONLY_KIND
    if (vRoundRadius > 0.0) {
        vec2 corner = abs(vPixel - (vRound.xy + vRound.zw) * 0.5) - (vRound.zw - vRound.xy) * 0.5 + vRoundRadius;
        float away = length(max(corner, 0.0)) + min(max(corner.x, corner.y), 0.0) - vRoundRadius;
        cover *= clamp(0.5 - away / pixel, 0.0, 1.0);
    }
    colour.rgb = mix(colour.rgb, vec3(dot(colour.rgb, vec3(0.299, 0.587, 0.114))), float(vKind.z) / 255.0);
#endif
    colour *= cover;
    if (uLight > 0.0 && colour.a > 0.0) colour.rgb = fromScreen(colour.rgb / colour.a) * colour.a;
    oColour = colour;
}

#ifdef EFFECTS
#undef main
#undef vPoint
uniform mat4 uProject;
uniform float _BlurDistance;
uniform sampler2D _OverlayTex;
// 0 off, 1 lies on top, 2 adds light, 3 brightens.
uniform float _OverlayColorMode, _HighlightColorMode, _ShadowColorMode;
uniform float _OverlayShift;
uniform vec4 _HighlightColor, _ShadowColor, _HighlightOffset;
// A tint: 1 multiplies, 2 adds light.
uniform vec4 _Color;
uniform float _ColorMode;
// A neon sign: its gas, how far its light reaches, and where the whole text lies (lower left corner and size, window pixels, y up).
uniform vec4 _NeonColor;
uniform float _NeonReach;
uniform vec4 _CenterScale;

vec4 look(vec2 at) {
    bool isBeside = vKind.x != BOX && (any(lessThan(at, vec2(0.0))) || any(greaterThan(at, vSize)));
    seen = at;
    draw();
    return isBeside ? vec4(0.0) : oColour;
}

vec4 laid(vec4 below, vec4 above, float mode) {
    vec3 light = above.rgb * above.a * below.a;
    if (mode < 0.5) return below;
    if (mode < 1.5) return vec4(mix(below.rgb, above.rgb * below.a, above.a), below.a);
    if (mode < 2.5) return vec4(min(below.rgb + light, below.a), below.a);
    return vec4(below.rgb + light - below.rgb * above.rgb * above.a, below.a);
}

// White-hot tubes with light around them, brightest in the middle of the text.
vec4 neon(vec4 letter, float lines) {
    vec2 place = (vec2(vPixel.x, lines - vPixel.y) - _CenterScale.xy) / max(_CenterScale.zw, 1.0) * 2.0 - 1.0;
    float power = mix(1.0, 0.35, smoothstep(0.0, 1.2, length(place * vec2(1.0, 0.4))));
    float near = 0.0, around = 0.0;
    for (int i = 0; i < 32; i++) {
        vec2 way = vec2(cos(float(i) * 2.39996), sin(float(i) * 2.39996)) * (float(i) + 0.5) / 32.0;
        float lit = look(vPoint + way * _NeonReach * lines / 1080.0).a;
        around += lit * (1.0 - float(i) / 32.0);
        near += i < 8 ? lit / 8.0 : 0.0;
    }
    vec3 tube = mix(_NeonColor.rgb, vec3(1.0), near * near * power) * mix(0.6, 1.0, power) * letter.a;
    // Light covers nothing: where those of two letters meet, they add up.
    return vec4(tube + _NeonColor.rgb * _NeonColor.a * power * around / 16.0 * (1.0 - letter.a), letter.a);
}

void main() {
    if (vKind.x == TRIANGLE) {
        oColour = look(vPoint);
        return;
    }
    // Distances are given for a screen of 1080 lines.
    float unit = uPixel > 0.0 ? abs(2.0 / uProject[1][1]) / 1080.0 : 1.0;
    vec4 colour = look(vPoint);
    if (_NeonReach > 0.0) colour = neon(colour, unit * 1080.0);
    if (_BlurDistance > 0.0) {
        for (int i = 1; i < 24; i++) {
            float turn = float(i) * 2.39996;
            colour += look(vPoint + vec2(cos(turn), sin(turn)) * sqrt(float(i) / 24.0) * _BlurDistance * unit);
        }
        colour /= 24.0;
    }
    vec2 at = fract(vPoint / vSize + vec2(_OverlayShift, 0.0));
    colour = laid(colour, _OverlayColorMode > 0.0 ? texture(_OverlayTex, at) : vec4(0.0), _OverlayColorMode);
    if (_HighlightColorMode > 0.0) {
        vec2 light = vec2(_HighlightOffset.x, -_HighlightOffset.y) * unit;
        float lit = 1.0 - look(vPoint + light).a;
        float dark = 1.0 - look(vPoint - light).a;
        colour = laid(colour, vec4(_HighlightColor.rgb, _HighlightColor.a * lit), _HighlightColorMode);
        colour = laid(colour, vec4(_ShadowColor.rgb, _ShadowColor.a * dark), _ShadowColorMode);
    }
    if (_ColorMode > 1.5) colour = laid(colour, _Color, 2.0);
    else if (_ColorMode > 0.5) colour *= vec4(_Color.rgb, 1.0) * _Color.a;
    oColour = colour;
}
#endif
