// Places scattered things; each shrinks away at a distance of its own, so that none ever pops.
layout(location = 0) in vec3 aPosition;
layout(location = 1) in vec3 aNormal;
layout(location = 3) in vec4 aColour;
layout(location = 4) in vec4 aSurface;
layout(location = 5) in vec4 aRowX;
layout(location = 6) in vec4 aRowY;
layout(location = 7) in vec4 aRowZ;
layout(location = 8) in vec4 aTint;     // brightness, warmth, rank, sun

out vec3 vPlace;
out vec3 vNormal;
out vec3 vModel;
out vec4 vColour;
out vec4 vSurface;
out vec4 vTint;
out vec4 vHaze;

uniform float uSway;    // metres at the top of something one metre high
uniform float uReach;   // metres at which the thing of the highest rank is gone; 0 is never

void main() {
    vec3 p = aPosition;
    vec3 origin = vec3(aRowX.w, aRowY.w, aRowZ.w) - uCamera.xyz;
    if (uReach > 0.0) {
        float end = uReach * (0.12 + 0.88 * aTint.z * aTint.z);
        p *= 1.0 - smoothstep(0.8, 1.0, length(origin) / end);
    }
    if (uSway > 0.0 && uSubject.w > 0.0 && dot(uSubject.xyz - origin, uSubject.xyz - origin) < 16.0) {
        // Below the car it lies flat, or its blades would stick out of the doors.
        vec2 beside = abs((uSubjectShape * vec4(origin, 1.0)).xz);
        p.y *= mix(0.12, 1.0, smoothstep(0.95, 1.5, max(beside.x, beside.y)));
    }
    if (uSway > 0.0) p.x += sin(uCamera.w * 0.27 * TURN + aRowX.w * 0.7 + aRowZ.w) * uSway * aPosition.y;
    vPlace = vec3(dot(aRowX.xyz, p), dot(aRowY.xyz, p), dot(aRowZ.xyz, p)) + origin;
    vNormal = vec3(dot(aRowX.xyz, aNormal), dot(aRowY.xyz, aNormal), dot(aRowZ.xyz, aNormal));
    vModel = aPosition;
    vColour = aColour;
    vSurface = aSurface;
    vTint = vec4(aTint.x * vec3(1.0 + 0.12 * (aTint.y - 0.5), 1.0, 1.0 - 0.12 * (aTint.y - 0.5)), aTint.w);
    vHaze = haze(vPlace);
    gl_Position = uView * vec4(vPlace, 1.0);
}
