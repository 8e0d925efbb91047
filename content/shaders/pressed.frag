// How a tyre print bends the ground: its slope east and north around a half, metres from the camera, and how deep it is.
// With print.vert.
in vec3 vPlace;
in vec3 vNormal;
in vec2 vUv;        // across 0 to 1, metres along
in vec4 vColour;    // strength in alpha
out vec4 oColour;

void main() {
    vec3 right = dFdx(vPlace), up = dFdy(vPlace);
    vec2 toRight = dFdx(vUv), toUp = dFdy(vUv);
    vec3 across = normalize((right * toUp.y - up * toRight.y) * sign(toRight.x * toUp.y - toUp.x * toRight.y) + 1e-6);
    vec3 along = normalize(cross(vNormal, across) + 1e-6);

    // The walls lean towards the middle, and the tread stands in steps between them.
    float side = vUv.x * 2.0 - 1.0;
    float wall = smoothstep(0.45, 0.75, abs(side)) * smoothstep(1.0, 0.85, abs(side));
    float tread = sin((vUv.y * 6.3 + abs(side) * 0.6) * 6.2832) * (1.0 - wall) * (1.0 - smoothstep(6.0, 22.0, length(vPlace)));
    vec2 slope = across.xz * -sign(side) * wall * 0.7 + along.xz * tread * 0.35;
    oColour = vec4(slope * 0.5 + 0.5, length(vPlace), vColour.a * smoothstep(1.0, 0.8, abs(side)));
}
