// Lies on the land: drawn a little nearer than it is, so that the ground never cuts through it.
layout(location = 0) in vec3 aPosition;
layout(location = 1) in vec3 aNormal;
layout(location = 2) in vec2 aUv;
layout(location = 3) in vec4 aColour;
layout(location = 5) in vec4 aRowX;
layout(location = 6) in vec4 aRowY;
layout(location = 7) in vec4 aRowZ;

out vec3 vPlace;
out vec3 vNormal;
out vec2 vUv;
out vec4 vColour;

void main() {
    vPlace = vec3(dot(aRowX.xyz, aPosition) + (aRowX.w - uCamera.x),
                  dot(aRowY.xyz, aPosition) + (aRowY.w - uCamera.y),
                  dot(aRowZ.xyz, aPosition) + (aRowZ.w - uCamera.z));
    vNormal = vec3(dot(aRowX.xyz, aNormal), dot(aRowY.xyz, aNormal), dot(aRowZ.xyz, aNormal));
    vUv = aUv;
    vColour = aColour;
    gl_Position = uView * vec4(vPlace * 0.994, 1.0);
}
