// Stands in front of every shader: what the frame looks like, sky, haze, sun shadow and grading.

layout(std140) uniform Frame {
    mat4 uView;         // from places relative to the camera to the picture
    mat4 uSunView;      // from places relative to the camera to the shadow map
    vec4 uCamera;       // position, seconds: they begin anew after 5000, so each speed times that is a whole number of turns or pictures
    vec4 uCameraRight;
    vec4 uCameraUp;
    vec4 uSun;          // direction towards it, strength of its shadows
    vec4 uSunColour;
    vec4 uAmbientUp;
    vec4 uAmbientDown;
    vec4 uShadow;       // a texel as a part of the near shadow map, in metres, half its side in metres, metres to the last shadow
    vec4 uFarShadow;    // from the near map to the far one: factor, offset x and y; 0 for none
    vec4 uFog;          // density everywhere, near the ground, 1 / metres of its fall, clear metres
    vec4 uGrade;        // exposure, saturation, vignette
    vec4 uScreen;       // width, height, 1 / width, 1 / height
    vec4 uLens;         // half the width and height of what is seen one metre ahead, nearest and farthest metres
    vec4 uAround;       // colour of what stands around here, sine of its height; 0 for nothing
    vec4 uStorm;        // middle of the free circle from the camera, its radius, how much a metre of the dust around it hides
    vec4 uSubject;      // from the camera to what it shows, metres around that in which nothing opens
    mat4 uSubjectShape; // from places relative to the camera into the subject's own space, in which it reaches from -1 to 1
};

const float TURN = 6.2831853;

uniform sampler2D uNoise;
uniform sampler2D uSkyTable;
uniform sampler2DShadow uShadowMap;

// The power of 2.2, to half a step of the screen's own.
vec3 fromScreen(vec3 colour) { return max(colour * (colour * (colour * 0.2368 + 0.7811) - 0.0179), vec3(0.0)); }

// Film-like curve, some more colour, a gentle contrast and a hint of violet in the darks.
vec3 grade(vec3 light) {
    vec3 x = max(light, vec3(0.0)) * 0.80 * uGrade.x;
    vec3 c = clamp((x * (2.51 * x + 0.03)) / (x * (2.43 * x + 0.59) + 0.14), 0.0, 1.0);
    c = sqrt(c);
    c *= (0.3502 + 0.9062 * c) / (0.2556 + c);     // all in all the power of 1 / 2.2, to half a step of the screen's own
    float grey = dot(c, vec3(0.30, 0.59, 0.11));
    c = mix(vec3(grey), c, 1.15 * uGrade.y);
    c = clamp(c, 0.0, 1.0);
    c = mix(c, c * c * (3.0 - 2.0 * c), 0.24);
    return c + vec3(0.012, 0.004, 0.022) * (1.0 - grey) * (1.0 - grey);
}

#if defined(OPENS) && defined(FRAGMENT)
// Leaves out what hides the camera's subject, where it hides it, with a border like a fine sieve.
void open() {
    vec2 at = gl_FragCoord.xy * uScreen.zw * 2.0 - 1.0;
    vec3 place = (cross(uCameraRight.xyz, uCameraUp.xyz) + uCameraRight.xyz * at.x * uLens.x + uCameraUp.xyz * at.y * uLens.y) / gl_FragCoord.w;
    vec3 eye = uSubjectShape[3].xyz;
    vec3 way = mat3(uSubjectShape) * place;
    vec3 passed = eye - way * (dot(eye, way) / dot(way, way));      // where the line of sight is nearest to the subject's middle
    passed *= passed;
    passed *= passed;
    float aside = sqrt(sqrt(sqrt(dot(passed, passed))));            // a box with round corners
    float away = length(uSubject.xyz);
    float kept = max(smoothstep(1.1, 1.25, aside), smoothstep(-0.3, 0.0, dot(place, uSubject.xyz) / away - away + uSubject.w));

    // A floor stays whole: what slopes gently, and has the subject above it or above its plane. 1 is where they touch; springs give way.
    vec3 face = cross(dFdx(way), dFdy(way));
    face *= sign(dot(face, way)) / dot(abs(face), vec3(1.0));
    float above = max(dot(face, eye + way), eye.y > -1.0 ? -eye.y - way.y : 0.0);
    kept = max(kept, abs(face.y) > 0.3 ? smoothstep(0.5, 0.62, above) : 0.0);
    if (kept <= fract(52.9829189 * fract(dot(gl_FragCoord.xy, vec2(0.06711056, 0.00583715))))) discard;
}
#endif

// The last word of every shader that draws the world.
vec4 finish(vec3 light, float alpha) {
#if defined(OPENS) && defined(FRAGMENT)
    open();
#endif
#ifdef GRADES_INSIDE
    return vec4(grade(light * 1.04), alpha);
#else
    return vec4(light, alpha);
#endif
}

// What a shadow leaves of the colours that are drawn already, for materials that shade.
vec4 darken(float part) {
#ifdef GRADES_INSIDE
    return vec4(mix(vec3(1.0), vec3(0.42, 0.35, 0.39), part), 1.0);
#else
    return vec4(mix(vec3(1.0), vec3(0.02, 0.01, 0.015), part), 1.0);
#endif
}

// The sky in a direction, from its table: across by the angle to the sun, upwards by height.
vec3 sky(vec3 direction) {
    float level = inversesqrt(dot(direction.xz, direction.xz) + 1e-8);
    float towardsSun = dot(direction.xz, normalize(uSun.xz + 1e-6)) * level;
    return texture(uSkyTable, vec2(sqrt(max(0.5 - 0.5 * towardsSun, 0.0)), sqrt(max(direction.y, 0.0)))).rgb;
}

vec3 ambient(vec3 normal) { return mix(uAmbientDown.rgb, uAmbientUp.rgb, normal.y * 0.5 + 0.5); }

// Haze of fair weather between the camera and a place: its colour, and how much of it. It lies in the hollows and has the sky's colour behind it.
vec4 fairHaze(vec3 place) {
    float distance = length(place);
    vec3 direction = place / max(distance, 1e-4);
    float rise = place.y * uFog.z;
    float thickness = abs(rise) < 1e-3 ? 1.0 : (1.0 - exp(-rise)) / rise;
    float depth = distance * (uFog.x + uFog.y * exp(-max(uCamera.y, -30.0) * uFog.z) * clamp(thickness, 0.0, 4.0));
    depth *= smoothstep(0.0, uFog.w, distance);
    vec3 colour = sky(normalize(vec3(direction.x, max(direction.y, 0.015), direction.z)));
    return vec4(colour * 0.94, min(1.0 - exp(-depth), 0.97));
}

// The storm's dust in a level direction, where it lets nothing else be seen.
vec3 stormLight(vec2 towards) {
    return vec3(0.165, 0.085, 0.072) * (uSunColour.rgb * (0.30 + 0.15 * dot(towards, uSun.xz)) + uAmbientUp.rgb * 0.9);
}

// Where a level line of sight enters the free circle and leaves it, in metres. It passes the circle by when both are equal.
vec2 freeAir(vec2 towards) {
    float along = dot(towards, uStorm.xy);
    float outside = dot(uStorm.xy, uStorm.xy) - uStorm.z * uStorm.z;
    float within = along * along - outside;
    if (outside > 0.0 && (within < 0.0 || along < 0.0)) return vec2(sqrt(outside));
    float half_ = sqrt(max(within, 0.0));
    return vec2(max(along - half_, 0.0), along + half_);
}

// How far the storm's front is away, from 0 for close by to 1.
float farFront(float metres) { return smoothstep(1200.0, 5000.0, metres); }

// The part of the fair haze that lies over the storm's front: close by it would take its threat.
float overFront(float metres) { return mix(0.6, 0.95, farFront(metres)); }

// Haze of any weather: the fair one's lies between the dust around the camera and the storm's front.
vec4 haze(vec3 place) {
    vec4 fair = fairHaze(place);
    if (uStorm.w <= 0.0) return fair;
    float away = length(place.xz) + 1e-4;
    vec2 towards = place.xz / away;
    vec2 free = min(freeAir(towards), away);
    float behind = 1.0 - exp((free.y - free.x - away) * uStorm.w);
    // Only as much as the free way has: else a rock in the dust would stand out pale against the clouds.
    fair.a = (1.0 - pow(1.0 - fair.a, (free.y - free.x) / away)) * exp(-free.x * uStorm.w) * mix(1.0, overFront(free.y), behind);
    float dusty = (1.0 - fair.a) * behind;
    float all = fair.a + dusty;
    return vec4(mix(fair.rgb, stormLight(towards), dusty / max(all, 1e-4)), all);
}

// Where the camera sees a part of the picture, one metre ahead.
vec3 rayAt(vec2 uv) {
    vec2 at = (uv * 2.0 - 1.0) * uLens.xy;
    return cross(uCameraRight.xyz, uCameraUp.xyz) + uCameraRight.xyz * at.x + uCameraUp.xyz * at.y;
}

// Metres along the view from what a depth picture holds.
float metresAhead(float depth) {
    return 2.0 * uLens.z * uLens.w / (uLens.w + uLens.z - (depth * 2.0 - 1.0) * (uLens.w - uLens.z));
}

#ifdef FRAGMENT
// 1 in full sun. Beyond the maps everything counts as lit: the ground knows its far shadows itself.
float sunReach(vec3 place, vec3 normal) {
#if SHADOW_TAPS == 0
    return 1.0;
#else
    if (dot(place, place) > uShadow.w * uShadow.w) return 1.0;
    vec3 here = (uSunView * vec4(place, 1.0)).xyz;
    vec3 aside = mat3(uSunView) * normal * (uShadow.y * (3.2 - 2.0 * clamp(dot(normal, uSun.xyz), 0.0, 1.0)));
    vec3 seen = here + aside;
    float edge = max(abs(seen.x), abs(seen.y));
    float far = 1.0;
    if (uFarShadow.x > 0.0 && edge > 0.80) {
        vec3 wide = here + aside / uFarShadow.x;
        wide.xy = wide.xy * uFarShadow.x + uFarShadow.yz;
        float end = max(abs(wide.x), abs(wide.y));
        if (end < 0.99) far = mix(texture(uShadowMap, (wide * 0.5 + 0.5) * vec3(0.5, 1.0, 1.0) + vec3(0.5, 0.0, 0.0)), 1.0, smoothstep(0.85, 0.99, end));
    }
    float reach = far;
    if (edge < 0.99) {
#if SHADOW_TAPS == 1
        reach = texture(uShadowMap, (seen * 0.5 + 0.5) * vec3(0.5, 1.0, 1.0));
#else
        // SPEED: four looks between texels, each with the weights of the four around it, see as much as sixteen.
        vec2 texel = (seen.xy * 0.5 + 0.5) / uShadow.x + 0.5;
        vec2 part = fract(texel);
        vec2 less = 3.0 - 2.0 * part, more = 1.0 + 2.0 * part;
        vec2 size = vec2(0.5, 1.0) * uShadow.x;
        vec2 a = (texel - part - 1.5 + (2.0 - part) / less) * size, b = (texel - part + 0.5 + part / more) * size;
        float depth = seen.z * 0.5 + 0.5;
        reach = (less.y * (less.x * texture(uShadowMap, vec3(a, depth)) + more.x * texture(uShadowMap, vec3(b.x, a.y, depth)))
            + more.y * (less.x * texture(uShadowMap, vec3(a.x, b.y, depth)) + more.x * texture(uShadowMap, vec3(b, depth)))) / 16.0;
#endif
        reach = mix(reach, far, smoothstep(0.80, 0.98, edge));
    }
    return mix(1.0, reach, uSun.w);
#endif
}

// The sun on a thing: what the dunes leave of it, less the shadows of other things. Above 1 the thing is never shaded.
float sunOn(float overDunes, vec3 place, vec3 normal) { return overDunes > 1.0 ? 1.0 : overDunes * sunReach(place, normal); }
#endif
