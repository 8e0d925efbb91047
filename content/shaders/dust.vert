// A cloud of dust turned towards the camera, or a line along the way of a spark; light, shadow and haze are the same all over it.
layout(location = 0) in vec2 aCorner;
layout(location = 5) in vec4 aPlace;    // position, radius
layout(location = 6) in vec4 aState;    // height of the ground, opacity, turn, chance
layout(location = 7) in vec4 aTint;     // colour, glow
layout(location = 8) in vec4 aAlong;    // half the line in metres; 0 for a cloud

out vec2 vCorner;
out float vAboveGround;
out vec4 vState;
out vec4 vHaze;
out vec3 vSunlit;
out vec3 vShaded;
flat out float vGlow;
flat out vec2 vPiece;
flat out vec2 vSunwards;

void main() {
    float c = cos(aState.z), s = sin(aState.z);
    vec2 corner = vec2(c * aCorner.x - s * aCorner.y, s * aCorner.x + c * aCorner.y);
    vec3 centre = aPlace.xyz - uCamera.xyz;
    vec3 place = centre + (uCameraRight.xyz * corner.x + uCameraUp.xyz * corner.y) * aPlace.w;
    if (dot(aAlong.xyz, aAlong.xyz) > 0.0) {
        // At least a pixel wide, or it would flicker.
        float wide = max(aPlace.w, uLens.y * uScreen.w * length(centre));
        place = centre + aAlong.xyz * aCorner.y + normalize(cross(aAlong.xyz, centre) + 1e-6) * aCorner.x * wide;
    }
    vCorner = aCorner;
    vAboveGround = place.y + uCamera.y - aState.x;
    vState = vec4(aState.yzw, aPlace.w);
    float against = 0.75 + 0.9 * pow(max(dot(normalize(place), uSun.xyz), 0.0), 4.0);
    float reach = 1.0;
#if SHADOW_TAPS > 0
    vec4 seen = uSunView * vec4(centre + vec3(0.0, 0.2, 0.0), 1.0);
    if (all(lessThan(abs(seen.xyz), vec3(0.99)))) reach = mix(0.4, 1.0, textureLod(uShadowMap, (seen.xyz * 0.5 + 0.5) * vec3(0.5, 1.0, 1.0), 0.0));
#endif
    vec3 albedo = fromScreen(aTint.rgb);
    vSunlit = albedo * uSunColour.rgb * 0.80 * against * reach;
    vShaded = albedo * (ambient(vec3(0.0, 1.0, 0.0)) * 0.75 + aTint.a * 4.0);
    vGlow = aTint.a;
    vPiece = vec2(aState.z * 7.13 + aState.w * 3.7);
    vSunwards = vec2(dot(uSun.xyz, uCameraRight.xyz), dot(uSun.xyz, uCameraUp.xyz));
    vHaze = haze(place);
#ifdef GRADES_INSIDE
    // SPEED: graded once for each cloud. Many of them lie over each other, and over much of the picture.
    if (vGlow <= 0.0) {
        vec3 lit = vSunlit * 1.15 + vShaded;
        vShaded = grade(mix(vSunlit * 0.4 + vShaded, vHaze.rgb, vHaze.a) * 1.04);
        vSunlit = grade(mix(lit, vHaze.rgb, vHaze.a) * 1.04);
    }
#endif
    gl_Position = uView * vec4(place, 1.0);
}
