// The ground from two layers that lie on all of it: the first where it is level, the second where it is steep.
// With solid.vert.
in vec3 vPlace;
in vec3 vNormal;
in vec4 vTint;
in vec4 vHaze;
out vec4 oColour;

uniform sampler2D _Terrain_RgbsArray;           // layers one above the other
uniform vec4 _Terrain_LayerProperties[16];      // repetitions a metre along x and z, softness of the border

vec3 layer(int number, vec2 place) {
    vec2 size = vec2(textureSize(_Terrain_RgbsArray, 0));
    vec2 at = clamp(fract(place * _Terrain_LayerProperties[number].xy), 0.5 / size.x, 1.0 - 0.5 / size.x);
    return fromScreen(textureLod(_Terrain_RgbsArray, vec2(at.x, (float(number) + at.y) * size.x / size.y), 0.0).rgb);
}

void main() {
    vec3 n = normalize(vNormal);
    vec2 place = vPlace.xz + uCamera.xz;
    float soft = 0.02 + 0.15 * _Terrain_LayerProperties[1].z;
    vec3 albedo = mix(layer(0, place), layer(1, place), smoothstep(0.90 + soft, 0.90 - soft, n.y));
    vec3 light = albedo * (uSunColour.rgb * sunOn(vTint.a, vPlace, n) * max(dot(n, uSun.xyz), 0.0) + ambient(n));
    oColour = finish(mix(light, vHaze.rgb, vHaze.a), 1.0);
}
