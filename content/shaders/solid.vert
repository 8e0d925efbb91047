// Places an instance of a mesh in the world; every shader without a vertex file of its own uses it.
layout(location = 0) in vec3 aPosition;
layout(location = 1) in vec3 aNormal;
layout(location = 2) in vec2 aUv;
layout(location = 3) in vec4 aColour;
layout(location = 4) in vec4 aSurface;
layout(location = 5) in vec4 aRowX;
layout(location = 6) in vec4 aRowY;
layout(location = 7) in vec4 aRowZ;
layout(location = 8) in vec4 aTint;

out vec3 vPlace;    // relative to the camera
out vec3 vNormal;
out vec3 vModel;
out vec2 vUv;
out vec4 vColour;
out vec4 vSurface;
out vec4 vTint;
out float vAbove;   // metres above the object's own origin
out vec4 vHaze;

uniform float uFlutter; // metres that cloth moves one metre below the line it hangs from; its aUv.y is that line's height

void main() {
    vec4 p = vec4(aPosition, 1.0);
    if (uFlutter > 0.0 && aUv.y > 0.0) {
        p.z += (sin(uCamera.w * 0.414 * TURN + aPosition.x * 1.9 + aRowX.w) + 0.5 * sin(uCamera.w * 0.684 * TURN + aPosition.x * 3.1) + 0.6) * uFlutter * max(aUv.y - aPosition.y, 0.0);
    }
    vPlace = vec3(dot(aRowX.xyz, p.xyz) + (aRowX.w - uCamera.x),
                  dot(aRowY.xyz, p.xyz) + (aRowY.w - uCamera.y),
                  dot(aRowZ.xyz, p.xyz) + (aRowZ.w - uCamera.z));
    vNormal = vec3(dot(aRowX.xyz, aNormal), dot(aRowY.xyz, aNormal), dot(aRowZ.xyz, aNormal));
    vModel = aPosition;
    vUv = aUv;
    vColour = aColour;
    vSurface = aSurface;
    vTint = aTint;
    vAbove = dot(aRowY.xyz, p.xyz);
    vHaze = haze(vPlace);
    gl_Position = uView * vec4(vPlace, 1.0);
}
