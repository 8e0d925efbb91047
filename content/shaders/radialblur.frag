// Smears the picture away from its middle, as speed does; what is near counts most.
// With full.vert.
in vec2 vUv;
out vec4 oColour;

uniform sampler2D uPicture;
uniform float _Intensity;   // 0 to 4
uniform float _Radius;      // part of the picture that the edge is smeared over at an intensity of 4
uniform vec4 _Center;

void main() {
    vec2 from = vUv - _Center.xy;
    vec2 away = from * _Intensity * 0.25 * _Radius * smoothstep(0.10, 0.60, length(from));

    // Each pixel begins a little later on its way than its neighbours: else a pole at the edge would be seen nine times side by side.
    float later = fract(52.98 * fract(dot(gl_FragCoord.xy, vec2(0.0671106, 0.00583715)))) - 0.5;
    vec3 sum = vec3(0.0);
    float weights = 0.0;
    for (int i = 0; i < 9; i++) {
        float weight = exp(-float(i * i) / 32.0);
        sum += texture(uPicture, vUv - away * ((float(i) + later) / 8.0)).rgb * weight;
        weights += weight;
    }
    oColour = vec4(sum / weights, 1.0);
}
