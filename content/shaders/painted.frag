// Paint, glass, rubber and metal of cars and buildings, with sky reflections and dust on the lower parts.
// With solid.vert.
in vec3 vPlace;
in vec3 vNormal;
in vec3 vModel;
in vec2 vUv;
in vec4 vColour;
in vec4 vSurface;   // roughness, reflection, glow, openness
in vec4 vTint;
in float vAbove;
in vec4 vHaze;
out vec4 oColour;

uniform float uAxleHeight;      // metres of the object's origin above the ground: wheels turn about their middle
uniform float uCleanliness;     // 1 takes all dust away
uniform float _Alpha;           // 0 counts as 1: a material that never set it is solid
uniform vec4 _LightSwitcher;    // lamps: x dim, y lit
uniform vec4 _EmissionColor;

void main() {
    vec3 n = normalize(vNormal);
    if (!gl_FrontFacing) n = -n;
    vec3 view = -normalize(vPlace);
    float above = vAbove + uAxleHeight;
    vec3 albedo = fromScreen(vColour.rgb) * vTint.rgb;
    float roughness = vSurface.r;
    float reflection = vSurface.g;

    float reach = sunOn(vTint.a, vPlace, n);

    // The closer to the ground and the more it faces down, the less sky a part sees.
    float open = mix(0.25, 1.0, smoothstep(0.0, 0.75, clamp(above / 1.3, 0.0, 1.0) + 0.25 * n.y)) * vSurface.a;

    float dust = smoothstep(0.75, 0.15, above + 0.35 * (texture(uNoise, vModel.zy * 0.55 + vModel.xx * 0.3).r - 0.5)) * 0.55;
    dust *= roughness < 0.1 ? 0.3 : reflection < 0.05 ? 0.17 : reflection < 0.15 ? 0.34 : reflection > 0.5 ? 0.75 : 0.55;
    dust = (dust + smoothstep(0.6, 1.0, n.y) * 0.10) * (1.0 - uCleanliness);
    albedo = mix(albedo, fromScreen(vec3(0.80, 0.55, 0.35)), clamp(dust, 0.0, 0.7));
    roughness = mix(roughness, 0.9, dust * 0.8);
    reflection *= 1.0 - dust * 0.7;

    float facing = dot(n, uSun.xyz);
    float rim = 1.0 - max(dot(n, view), 0.0);
    float glancing = rim * rim * rim * rim * rim * 0.96 + 0.04;
    vec3 mirrored = reflect(-view, n);
    vec3 ground = fromScreen(vec3(0.80, 0.50, 0.30)) * 0.95;
    vec3 around = mix(ground, sky(normalize(vec3(mirrored.x, max(mirrored.y, 0.02), mirrored.z))),
        smoothstep(-0.06 - roughness * 0.5, 0.06 + roughness * 0.5, mirrored.y));
    if (uAround.a > 0.0) {
        float soft = 0.03 + roughness * 0.4;
        float hidden = smoothstep(-soft, soft, mirrored.y) * (1.0 - smoothstep(uAround.a - soft, uAround.a + soft, mirrored.y));
        around = mix(around, uAround.rgb * (uAmbientUp.rgb + uSunColour.rgb * 0.3), hidden);
    }

    vec3 halfway = normalize(view + uSun.xyz);
    float spread = roughness * roughness + 0.002;
    float alignment = max(dot(n, halfway), 0.0);
    float width = alignment * alignment * (spread * spread - 1.0) + 1.0;
    float lobe = spread * spread / (3.14 * width * width);
    float aside = 1.0 - max(dot(view, halfway), 0.0);
    float highlight = min(lobe * 0.25, 40.0) * (0.04 + 0.3 * aside * aside * aside * aside * aside) * max(facing, 0.0);

    vec3 light = albedo * (uSunColour.rgb * reach * max(facing, 0.0) + ambient(n) * open * 1.15
        + vec3(0.42, 0.22, 0.11) * max(0.5 - n.y * 0.5, 0.0) * 0.5 * open);
    float mirror = clamp(glancing * reflection * 1.6 + reflection * reflection * (roughness < 0.1 ? 0.05 : 0.16), 0.0, 0.9);
    light = mix(light, around * open, mirror);
    light += uSunColour.rgb * highlight * reach * (0.3 + reflection);
    light += fromScreen(vColour.rgb) * vSurface.b * (1.6 + 6.0 * _LightSwitcher.y) + _EmissionColor.rgb * vSurface.b;

    // Two soft streaks make flat panes read as glass.
    if (vSurface.r < 0.06) {
        float across = vModel.z * 0.9 - vModel.y * 0.8 + vModel.x * 0.7;
        float streak = smoothstep(0.02, 0.05, abs(fract(across * 0.9 + 0.3) - 0.5) - 0.30) * 0.6
            + smoothstep(0.02, 0.03, abs(fract(across * 0.9 + 0.06) - 0.5) - 0.44) * 0.5;
        light += vec3(0.55, 0.62, 0.66) * streak * 0.13;
    }

    // Sun from behind draws a bright rim.
    light += uSunColour.rgb * reach * rim * rim * rim * smoothstep(-0.1, 0.9, dot(-view, uSun.xyz)) * smoothstep(-0.25, 0.35, facing) * 0.38 * (albedo * 0.7 + 0.3);

    // The colour's own alpha only marks the parts that players paint.
    oColour = finish(mix(light, vHaze.rgb, vHaze.a), _Alpha > 0.0 ? _Alpha : 1.0);
}
