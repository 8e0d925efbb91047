// A strip around the camera from the horizon down to where a mirage ends; Mirage has the same sizes.
out vec3 vAlong;

const float SECTORS = 32.0;
const float STRIP_RISE = 0.06;

void main() {
    float angle = float(gl_VertexID >> 1) * (6.2831853 / SECTORS);
    vAlong = vec3(sin(angle), (gl_VertexID & 1) == 0 ? -STRIP_RISE : 0.004, cos(angle));
    gl_Position = uView * vec4(vAlong * (uLens.z * 4.0), 1.0);
}
