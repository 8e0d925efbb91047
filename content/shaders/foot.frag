// The soft darkness where a thing stands on the ground.
in vec2 vAway;
flat in vec3 vSize;
flat in float vStrength;
out vec4 oColour;

void main() {
    float around = length(vAway) / vSize.x;
    float dark = 0.7 * smoothstep(0.3, 1.0, around) * (1.0 - smoothstep(0.9, 1.7, around));
    if (vSize.z > vSize.x) {
        float shadow = smoothstep(-vSize.x, vSize.x, vAway.x) * (1.0 - smoothstep(0.0, 1.0, (vAway.x - vSize.x) / (vSize.z - vSize.x)));
        dark = max(dark, 0.66 * shadow * (1.0 - smoothstep(0.4, 1.2, abs(vAway.y) / vSize.y)));
    }
    oColour = darken(dark * vStrength);
}
