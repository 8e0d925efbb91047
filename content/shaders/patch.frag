// A patch of the terrain with its painted page.
// With solid.vert.
in vec3 vPlace;
in vec3 vNormal;
in vec4 vTint;
out vec4 oColour;

uniform sampler2D _PhysicalTexture_0;
uniform sampler2D _PhysicalTexture_1;   // normals
uniform vec4 _PhysicalTextureST;    // one part of the page for a metre along x and z, and the page's corner

void main() {
    vec2 page = (vPlace.xz + uCamera.xz - _PhysicalTextureST.zw) * _PhysicalTextureST.xy;
    vec3 n = normalize(texture(_PhysicalTexture_1, page).xyz * 2.0 - 1.0);
    vec3 albedo = fromScreen(texture(_PhysicalTexture_0, page).rgb);
    vec3 light = albedo * (uSunColour.rgb * sunOn(vTint.a, vPlace, n) * max(dot(n, uSun.xyz), 0.0) + ambient(n));
    vec4 fog = haze(vPlace);
    oColour = finish(mix(light, fog.rgb, fog.a), 1.0);
}
