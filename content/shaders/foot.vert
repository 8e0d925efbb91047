// A patch on the ground around the foot of a thing. Without a shadow map it reaches away from the sun, as a shadow would.
layout(location = 0) in vec3 aPosition;
layout(location = 5) in vec4 aRowX;     // slope, half the bend, and place of the ground: along x
layout(location = 6) in vec4 aRowY;     // height of the ground in the last column
layout(location = 7) in vec4 aRowZ;     // as for x
layout(location = 8) in vec4 aTint;     // radius at the foot, radius of all, length of the shadow, sun over the dunes

out vec2 vAway;             // metres from the foot, away from the sun and to the side
flat out vec3 vSize;        // radius at the foot, radius of all, length of the shadow
flat out float vStrength;

// What is smaller on the picture has none; ScatterFeet has the same rule.
const float LEAST_PIXELS = 6.0;

void main() {
    vec3 place = vec3(aRowX.w, aRowY.w, aRowZ.w) - uCamera.xyz;
    vec2 away = -normalize(uSun.xz + 1e-6);
    vSize = vec3(aTint.xy, 0.0);
#if SHADOW_TAPS == 0
    vSize.z = aTint.z * smoothstep(0.1, 0.9, aTint.w);
#endif
    float round = aTint.x * 1.7;
    vAway = vec2(mix(-round, max(round, vSize.z), aPosition.x), aPosition.z * max(round, aTint.y * 1.2));
    float distance = max(length(place), 0.1);
    vStrength = smoothstep(1.0, 2.0, max(aTint.y, aTint.z * 0.2) * uScreen.y / (2.0 * uLens.y * distance * LEAST_PIXELS)) * (1.0 - haze(place).a);
    vec2 flat_ = away * vAway.x + vec2(-away.y, away.x) * vAway.y;
    place.xz += flat_;
    place.y += 0.06 + 0.02 * length(flat_) + dot(flat_, vec2(aRowX.x, aRowZ.x)) + dot(flat_ * flat_, vec2(aRowX.y, aRowZ.y));
    gl_Position = uView * vec4(place * 0.992, 1.0);
}
