// Everything that is drawn. The switches come from names.txt; VERTEX or not, and LETTERS for text, from the caller.

#ifdef VERTEX

uniform mat4 toView, toScreen;
uniform float steps;         // of depth: see below
uniform vec4 textureArea;    // scale, offset
uniform vec4 color;
uniform vec3 lampsTowards[4], lampsColor[4];

layout(location = 0) in vec3 place;
layout(location = 1) in vec2 textureAt;
layout(location = 2) in vec4 tint;
layout(location = 3) in vec3 normal;

out vec2 uv;
out vec2 inClip;
out vec4 paint;

void main() {
  gl_Position = toScreen * (toView * vec4(place, 1.0));
  // What stands in one plane must get one depth, whatever was rounded on its way here: then the later one covers.
  if (steps > 0.0) gl_Position.z = floor(gl_Position.z * steps + 0.5) / steps;
  paint = tint * color;
#ifdef LIT
  mat3 turn = mat3(toView);  // so that a normal stays upright on a stretched or flat object
  vec3 up = normalize(mat3(cross(turn[1], turn[2]), cross(turn[2], turn[0]), cross(turn[0], turn[1])) * normal);
  if (determinant(turn) < 0.0) up = -up;  // a mirrored one
  vec3 light = vec3(0.2);
  for (int i = 0; i < 4; ++i) light += lampsColor[i] * max(dot(up, lampsTowards[i]), 0.0);
  paint.rgb *= min(light, 1.0);
#endif
  inClip = place.xy * textureArea.xy + textureArea.zw;
#ifdef CLIP
  uv = textureAt;
#else
  uv = textureAt * textureArea.xy + textureArea.zw;
#endif
}

#else

uniform sampler2D mainTexture;
uniform vec4 _ClipSharpness;
uniform sampler2D _1stTex, _2ndTex;
uniform float _DissolvePow;

in vec2 uv;
in vec2 inClip;
in vec4 paint;
out vec4 result;

#ifdef DISSOLVE
float chance(vec2 cell) { return fract(sin(dot(cell, vec2(12.9898, 78.233))) * 43758.5453); }

float clouds(vec2 at) {
  vec2 cell = floor(at), part = smoothstep(0.0, 1.0, fract(at));
  return mix(mix(chance(cell), chance(cell + vec2(1, 0)), part.x),
             mix(chance(cell + vec2(0, 1)), chance(cell + vec2(1, 1)), part.x), part.y);
}
#endif

void main() {
#ifdef DISSOLVE
  float cloud = clouds(uv * 7.0) * 0.6 + clouds(uv * 17.0) * 0.25 + clouds(uv * 41.0) * 0.15;
  float share = clamp((_DissolvePow * 1.25 - cloud) * 4.0, 0.0, 1.0);
  vec4 c = mix(texture(_1stTex, uv), texture(_2ndTex, uv), share);
#else
  vec4 c = texture(mainTexture, uv, -0.5);  // of a picture with smaller copies, rather the sharper one
#endif
#ifdef LETTERS
  c.rgb = vec3(1.0);
#endif

  float edge = 1.0;
#ifdef CLIP
  vec2 inside = 1.0 - abs(inClip);
  if (min(inside.x, inside.y) < 0.0) discard;
#ifdef SOFT
  edge = min(min(inside.x * _ClipSharpness.x, inside.y * _ClipSharpness.y), 1.0);
#endif
#endif

#ifdef CUTOUT
  if (c.a * paint.a < 0.5) discard;
#endif

  result = c * paint;
#ifdef ADD
  result.rgb *= edge;
#ifdef LETTERS
  result.rgb *= c.a;
#endif
#else
  result.a *= edge;
#endif
#ifdef OPAQUE
  result.a = 1.0;
#endif
}

#endif
