// What every shader finds ready. Positions are in the world: x right, y up, z forward.

layout(std140) uniform CameraBlock
{
    mat4 View;             // from the world into the camera's space, looking down -z
    mat4 Projection;
    mat4 ViewProjection;
    vec4 CameraPosition;
    vec4 CameraForward;
    vec4 PictureSize;      // width, height, 1 / width, 1 / height in pixels
    vec4 Time;             // game time, its sine, its cosine, unscaled time
};

#ifdef VERTEX

layout(location = 0) in vec3 meshPosition;
layout(location = 1) in vec3 meshNormal;
layout(location = 2) in vec2 meshUv;
layout(location = 3) in vec2 meshUv2;
layout(location = 4) in vec4 meshColor;

// The object's place; for batched meshes the vertices stand in the world already and this changes nothing.
uniform mat4 World;
// The renderer's own tint.
uniform vec4 Tint;

#ifdef SKINNED
layout(location = 5) in uvec4 meshBones;
layout(location = 6) in vec4 meshWeights;
layout(std140) uniform BoneBlock { mat4 Bones[256]; };

#ifdef TWO_BONES
mat4 place()
{
    vec2 share = meshWeights.xy / (meshWeights.x + meshWeights.y);
    return Bones[meshBones.x] * share.x + Bones[meshBones.y] * share.y;
}
#else
mat4 place()
{
    return Bones[meshBones.x] * meshWeights.x + Bones[meshBones.y] * meshWeights.y
        + Bones[meshBones.z] * meshWeights.z + Bones[meshBones.w] * meshWeights.w;
}
#endif
#else
mat4 place() { return World; }
#endif

vec4 worldPosition() { return place() * vec4(meshPosition, 1.0); }

// Stays upright on its surface, however unevenly that is stretched.
vec3 worldNormal()
{
    mat3 axes = mat3(place());
    mat3 across = mat3(cross(axes[1], axes[2]), cross(axes[2], axes[0]), cross(axes[0], axes[1]));
    vec3 normal = normalize(across * meshNormal);
    return dot(axes[0], across[0]) < 0.0 ? -normal : normal;
}

// The mesh's uv under a texture's scale and offset, which a shader has as the property "_NameTiling = 1 1 0 0".
vec2 tiledUv(vec4 tiling) { return meshUv * tiling.xy + tiling.zw; }

uniform vec4 _LightmapScaleOffset;

vec2 lightmapUv() { return meshUv2 * _LightmapScaleOffset.xy + _LightmapScaleOffset.zw; }

vec4 vertexColor() { return meshColor * Tint; }

#endif

#ifdef FRAGMENT
out vec4 pixel;
#endif

// The renderer's painted light, to be read at lightmapUv(); white without one.
uniform sampler2D _Lightmap;

// A texel, whose colour is multiplied by its alpha, in a colour that is not.
vec4 tinted(vec4 texel, vec4 color) { return texel * vec4(color.rgb * color.a, color.a); }

#ifdef MASKED
// The shape that a mask above a graphic leaves of it: a sprite over a rectangle, its borders unstretched.
uniform sampler2D _MaskTex;
uniform mat4 _MaskFromWorld; // to shares of the rectangle
uniform vec4 _MaskUv;        // the sprite's part of the texture: left, bottom, right, top
uniform vec4 _MaskEdges;     // the borders as shares of the rectangle: left, bottom, right, top
uniform vec4 _MaskUvEdges;   // and of the sprite

float inMask(vec4 world)
{
    vec2 at = (_MaskFromWorld * world).xy;
    vec2 low = _MaskEdges.xy, high = 1.0 - _MaskEdges.zw;
    vec2 uvLow = _MaskUvEdges.xy, uvHigh = 1.0 - _MaskUvEdges.zw;
    vec2 share = mix(uvLow, uvHigh, (at - low) / max(high - low, 1e-5));
    share = mix(share, at / max(low, 1e-5) * uvLow, lessThan(at, low));
    share = mix(share, 1.0 - (1.0 - at) / max(1.0 - high, 1e-5) * (1.0 - uvHigh), greaterThan(at, high));
    vec2 inside = step(0.0, at) * step(at, vec2(1.0));
    return texture(_MaskTex, mix(_MaskUv.xy, _MaskUv.zw, clamp(share, 0.0, 1.0))).a * inside.x * inside.y;
}
#else
float inMask(vec4 world) { return 1.0; }
#endif

// One sun and a soft light from all around: warm from above, cool from below.
uniform vec3 _LightDirection;
uniform vec3 _LightColor;
uniform vec3 _SkyLight;
uniform vec3 _GroundLight;

vec3 lightOn(vec3 normal)
{
    // Light wraps a little around the edge, which keeps rounded shapes soft.
    float sun = clamp((dot(normal, -_LightDirection) + 0.25) / 1.25, 0.0, 1.0);
    return _LightColor * sun + mix(_GroundLight, _SkyLight, normal.y * 0.5 + 0.5);
}

#ifdef FOG
uniform vec4 _FogColor;
uniform vec2 _FogRange; // where it begins and where it hides everything, as distances from the camera
vec3 inFog(vec3 color, float alpha, float distance)
{
    return mix(color, _FogColor.rgb * alpha, _FogColor.a * clamp((distance - _FogRange.x) / (_FogRange.y - _FogRange.x), 0.0, 1.0));
}
#else
vec3 inFog(vec3 color, float alpha, float distance) { return color; }
#endif
