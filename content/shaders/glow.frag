// Light without a surface: beams, walls of light, trails; see-through and unshaded.
// With solid.vert.
in vec3 vPlace;
in vec2 vUv;
in vec4 vColour;
in vec4 vTint;
out vec4 oColour;

uniform sampler2D uPicture;
uniform vec4 uColour;               // 0 counts as white
uniform float _Alpha;               // 0 counts as 1
uniform vec4 _FlowTillingOffset;    // how often the picture repeats, and how far it has flowed

void main() {
    vec2 repeats = _FlowTillingOffset.xy + vec2(equal(_FlowTillingOffset.xy, vec2(0.0)));
    vec4 c = texture(uPicture, vec2(vUv.x, 1.0 - vUv.y) * repeats + _FlowTillingOffset.zw) * vColour;
    c.rgb *= vTint.rgb;
    if (dot(uColour, uColour) > 0.0) c *= uColour;
    c.a *= (_Alpha > 0.0 ? _Alpha : 1.0) * (1.0 - haze(vPlace).a);
    oColour = finish(fromScreen(c.rgb) * 2.2, c.a);
}
