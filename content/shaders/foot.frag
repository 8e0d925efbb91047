// The soft darkness where a thing stands on the ground.
in vec2 vAway;
flat in vec3 vSize;
flat in float vStrength;
out vec4 oColour;

void main() {
    float around = length(vAway) / vSize.x;
    float wide = smoothstep(0.4, 0.8, vSize.x);
    float dark = mix(0.6, 0.9, wide) * (1.0 - smoothstep(0.5, 1.7, around));
    if (vSize.z > vSize.x) {
        float shadow = smoothstep(-vSize.x, vSize.x, vAway.x) * (1.0 - smoothstep(0.0, 1.0, (vAway.x - vSize.x) / (vSize.z - vSize.x)));
        dark = max(dark, 0.66 * shadow * (1.0 - smoothstep(0.4, 1.2, abs(vAway.y) / vSize.y)));
    }
    // A rock hides the middle of its patch, which would else draw a line across its side.
    dark *= mix(1.0, smoothstep(0.65, 1.1, around), wide);
    oColour = darken(dark * vStrength);
}
