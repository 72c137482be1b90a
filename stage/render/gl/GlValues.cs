/*
 * Uploads uniforms for one draw through glUniform calls, which reach the program in use, so the
 * caller must make this program current first. World and tint go first, then the program's uniform
 * list, where each type picks its own lookup. The lookups try the item's own values, the
 * material's and the globals in that order, and the first hit wins. What was sent last is
 * remembered in the program, so repeated draws can skip uploads.
 */
using System.Numerics;
using Silk.NET.OpenGL;

namespace Stage;

/// <summary>Gives programs the values they ask for: those of the renderer first, then of the material, of all shaders, and the shader's own.</summary>
internal sealed unsafe class GlValues(GL gl, GlTextures textures)
{
    /// <param name="isPlain">Whether the vertices stand in the world already, in their final colours.</param>
    public void Set(GlProgram program, in DrawItem item, bool isPlain)
    {
        SetPlace(program, item, isPlain);
        var uniforms = program.Uniforms;
        for (var i = 0; i < uniforms.Length; i++)
        {
            // By reference, because SetVector writes Last back; in a copy the memory would be
            // lost.
            ref var uniform = ref uniforms[i];
            // A cube sampler cannot read a flat texture, so a find of any other kind gives way to
            // grey.
            if (uniform.Type == UniformType.SamplerCube)
                textures.Bind(uniform.Unit, FindTexture(uniform.Property, item) as CubeTexture ?? CubeTexture.Grey);
            else if (GlProgram.IsTexture(uniform.Type))
                textures.Bind(uniform.Unit, FindTexture(uniform.Property, item));
            else if (uniform.Type == UniformType.FloatMat4)
                SetMatrix(uniform, item);
            else
                SetVector(ref uniform, item);
        }
    }

    private void SetPlace(GlProgram program, in DrawItem item, bool isPlain)
    {
        // Identity and white are still in the program from its last plain draw. A draw that is not
        // plain clears the flag, so the next plain one uploads again.
        if (isPlain && program.IsPlain)
            return;
        var world = isPlain ? Matrix4x4.Identity : item.World;
        var tint = isPlain || item.Tint is not { } color ? Vector4.One : color;
        if (program.World >= 0)
            gl.UniformMatrix4(program.World, 1, false, (float*)&world);
        if (program.Tint >= 0)
            gl.Uniform4(program.Tint, 1, (float*)&tint);
        program.IsPlain = isPlain;
    }

    private static Texture FindTexture(int property, in DrawItem item)
    {
        if (property == ShaderProperty.MainTex && item.Texture)
            return item.Texture!;
        if (property == ShaderProperty.Lightmap)
            return item.Lightmap ?? Texture.White;
        // A hit ends the search even when its texture then counts as false: white is bound, not
        // the next level's texture.
        var found = (item.Values is { } own && own.TryGet(property, out Texture? texture))
            || item.Material.Values.TryGet(property, out texture)
            || Shader.Globals.TryGet(property, out texture)
            || item.Material.Shader.Defaults.TryGet(property, out texture);
        return found && texture ? texture! : Texture.White;
    }

    private void SetMatrix(in GlUniform uniform, in DrawItem item)
    {
        var found = (item.Values is { } own && own.TryGet(uniform.Property, out Matrix4x4 matrix))
            || item.Material.Values.TryGet(uniform.Property, out matrix)
            || Shader.Globals.TryGet(uniform.Property, out matrix);
        if (!found)
            matrix = Matrix4x4.Identity;
        // No transposing: the row-major memory of Matrix4x4, with its translation last, is what GL
        // reads as columns.
        gl.UniformMatrix4(uniform.Location, 1, false, (float*)&matrix);
    }

    private void SetVector(ref GlUniform uniform, in DrawItem item)
    {
        var found = (item.Values is { } own && own.TryGet(uniform.Property, out Vector4 value))
            || item.Material.Values.TryGet(uniform.Property, out value)
            || Shader.Globals.TryGet(uniform.Property, out value)
            || item.Material.Shader.Defaults.TryGet(uniform.Property, out value);
        if (!found)
            value = uniform.Property == ShaderProperty.LightmapScaleOffset ? item.LightmapScaleOffset : default;
        // All four parts are compared, even for a float that sends X alone.
        if (value == uniform.Last)
            return;
        uniform.Last = value;
        switch (uniform.Type)
        {
            case UniformType.Float:
                gl.Uniform1(uniform.Location, value.X);
                break;
            case UniformType.FloatVec2:
                gl.Uniform2(uniform.Location, 1, (float*)&value);
                break;
            case UniformType.FloatVec3:
                gl.Uniform3(uniform.Location, 1, (float*)&value);
                break;
            case UniformType.FloatVec4:
                gl.Uniform4(uniform.Location, 1, (float*)&value);
                break;
            default:
                // Other types get a whole number, cut towards zero: 2.9 arrives as 2.
                gl.Uniform1(uniform.Location, (int)value.X);
                break;
        }
    }
}
