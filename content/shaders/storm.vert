// A band around the camera, where the dust's front stands in each direction: what is nearer stays before the clouds.
out vec3 vPlace;

const float SECTORS = 96.0;
const float DEEP = 130.0;        // metres behind the front
const float NEAREST = 300.0;
const float TALLEST = 285.0;     // as far up as storm.frag lets towers reach

// How steep a look from within the circle must be to find less dust than one sees. A far storm is low, and most of the sky is left alone.
float clear(float away) {
    const float LEAST = 0.003;
    float rise = 8.0 / away;
    for (int i = 0; i < 3; i++) rise = max(log(uStorm.w / (LEAST * rise)), 0.1) / away;
    return rise * TALLEST;
}

void main() {
    float angle = float(gl_VertexID >> 1) * (6.2831853 / SECTORS);
    vec2 towards = vec2(sin(angle), cos(angle));
    vec2 free = freeAir(towards);
    float away = clamp(free.y + DEEP, NEAREST, uLens.w * 0.6);
    float top = 1.2 * away + 500.0;
    if (free.x <= 0.0) top = min(top, clear(max(free.y, 1.0)) * away);
    vPlace = vec3(towards * away, (gl_VertexID & 1) == 0 ? -0.12 * away - 100.0 : top).xzy;
    gl_Position = uView * vec4(vPlace, 1.0);
}
