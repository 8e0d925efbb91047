// A band around the camera, where the dust's front stands in each direction: what is nearer stays before the clouds.
out vec3 vPlace;

const float SECTORS = 96.0;
const float DEEP = 130.0;        // metres behind the front
const float NEAREST = 300.0;

void main() {
    float angle = float(gl_VertexID >> 1) * (6.2831853 / SECTORS);
    vec2 towards = vec2(sin(angle), cos(angle));
    float away = clamp(freeAir(towards).y + DEEP, NEAREST, uLens.w * 0.6);
    vPlace = vec3(towards * away, (gl_VertexID & 1) == 0 ? -0.12 * away - 100.0 : 1.2 * away + 500.0).xzy;
    gl_Position = uView * vec4(vPlace, 1.0);
}
