// What stands above the horizon, upside down in air that shimmers over hot ground.
in vec3 vAlong;
out vec4 oColour;

uniform sampler2D uPicture;

const float MIRRORED_RISE = 0.3;

void main() {
    vec3 along = vAlong / length(vAlong.xz);
    float below = max(-along.y, 0.0);
    float t = uCamera.w;
    vec2 air = texture(uNoise, vec2(dot(along.xz, vec2(3.1, 4.7)) * 2.0, below * 14.0 - t * 0.22)).rg - 0.5;
    // What stands there is small, and the blue sky soon comes down to the feet: that is what looks like water.
    float rise = clamp(below * (2.5 + 190.0 * below) + air.r * (0.012 + 2.0 * below), 0.001, MIRRORED_RISE);
    vec2 aside = vec2(along.z, -along.x) * air.g * 0.010;
    vec4 seen = uView * vec4(along.x + aside.x, rise, along.z + aside.y, 1.0);
    vec3 water = vec3(0.80, 0.91, 1.01);
#ifndef GRADES_INSIDE
    water = pow(water, vec3(3.2));   // light this bright loses half of it in the grading
#endif
    oColour = vec4(texture(uPicture, seen.xy / seen.w * 0.5 + 0.5).rgb * water, 1.0);
}
