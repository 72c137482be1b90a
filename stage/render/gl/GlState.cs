/*
 * Remembers the GL settings last made and calls the driver only for those that differ. Set applies
 * all that a pass asks for, while Clear and SetScissor serve the steps between draws. The fields
 * are right only as long as changes go through here; after arrays or programs were bound
 * elsewhere, Forget makes the next binding take place again.
 */
using Silk.NET.OpenGL;

namespace Stage;

/// <summary>What the context is set to; calls that would change nothing are left out.</summary>
internal sealed class GlState
{
    private readonly GL gl;
    private uint vertexArray, program;
    private BlendMode blend;
    private CullMode cull;
    /// <summary>
    /// The starting values describe a fresh context, where depth testing is off and all writes are
    /// on.
    /// </summary>
    private DepthMode depth = DepthMode.Off;
    private Rect? scissor;
    private bool isMirrored, writesColor = true, writesDepth = true;

    public GlState(GL gl)
    {
        this.gl = gl;
        gl.DepthFunc(DepthFunction.Lequal);
        gl.FrontFace(FrontFaceDirection.CW);
        // Rows of pixels read back follow each other without padding to 4 bytes.
        gl.PixelStore(PixelStoreParameter.PackAlignment, 1);
    }

    public void Use(GlProgram next)
    {
        if (program != next.Id)
            gl.UseProgram(next.Id);
        program = next.Id;
    }

    public void BindVertexArray(uint id)
    {
        if (vertexArray != id)
            gl.BindVertexArray(id);
        vertexArray = id;
    }

    /// <summary>Others have bound arrays and programs of their own.</summary>
    public void Forget() => vertexArray = program = 0;

    /// <param name="mirrored">Whether the object's place turns its triangles inside out.</param>
    public void Set(ShaderPass pass, bool mirrored)
    {
        SetBlend(pass.Blend);
        SetCull(pass.Cull);
        if (isMirrored != mirrored)
            gl.FrontFace(mirrored ? FrontFaceDirection.Ccw : FrontFaceDirection.CW);
        isMirrored = mirrored;
        // This relies on the order of DepthMode: Write and whatever follows it write depth.
        SetWrites(pass.WritesColor, pass.Depth >= DepthMode.Write);
        if (depth == DepthMode.Off != (pass.Depth == DepthMode.Off))
            Switch(EnableCap.DepthTest, pass.Depth != DepthMode.Off);
        // With Less, a pixel at the depth already written fails, where Lequal would draw it again.
        // The field is updated only after both comparisons, which need the old mode.
        if (depth == DepthMode.Once != (pass.Depth == DepthMode.Once))
            gl.DepthFunc(pass.Depth == DepthMode.Once ? DepthFunction.Less : DepthFunction.Lequal);
        depth = pass.Depth;
    }

    public void Clear(Color? color, bool clearsDepth)
    {
        // GL's clear obeys the scissor and the write masks, so the scissor goes and the needed
        // masks open. Both stay that way until the next call changes them.
        SetScissor(null);
        SetWrites(color: color is not null || writesColor, depth: clearsDepth || writesDepth);
        // Colours are premultiplied: red at alpha 0.5 clears to (0.5, 0, 0, 0.5).
        if (color is { } c)
            gl.ClearColor(c.R * c.A, c.G * c.A, c.B * c.A, c.A);
        gl.Clear((color is null ? 0 : ClearBufferMask.ColorBufferBit) | (clearsDepth ? ClearBufferMask.DepthBufferBit : 0));
    }

    public void SetScissor(Rect? area)
    {
        if (scissor == area)
            return;
        if (scissor is null != area is null)
            Switch(EnableCap.ScissorTest, area is not null);
        scissor = area;
        if (area is not { } a)
            return;
        // Edges are rounded, not the width, so areas that share an edge still meet: 10.4 to 20.6
        // gives x 10 and width 11. A reversed area becomes empty, as GL rejects negative sizes.
        var (x, y) = ((int)MathF.Round(a.MinX), (int)MathF.Round(a.MinY));
        gl.Scissor(x, y, (uint)Math.Max(0, MathF.Round(a.MaxX) - x), (uint)Math.Max(0, MathF.Round(a.MaxY) - y));
    }

    private void SetBlend(BlendMode mode)
    {
        if (blend == mode)
            return;
        if (blend == BlendMode.None || mode == BlendMode.None)
            Switch(EnableCap.Blend, mode != BlendMode.None);
        blend = mode;
        // The factors expect premultiplied colours. Screen of 0.5 over 0.5 gives 0.5 + 0.5 * 0.5 =
        // 0.75; Multiply of an opaque 0.5 over 0.8 gives 0.4.
        var (source, target) = mode switch
        {
            BlendMode.Add => (BlendingFactor.One, BlendingFactor.One),
            BlendMode.Multiply => (BlendingFactor.DstColor, BlendingFactor.OneMinusSrcAlpha),
            BlendMode.Screen => (BlendingFactor.One, BlendingFactor.OneMinusSrcColor),
            _ => (BlendingFactor.One, BlendingFactor.OneMinusSrcAlpha),
        };
        gl.BlendFunc(source, target);
    }

    private void SetCull(CullMode mode)
    {
        if (cull == mode)
            return;
        if (cull == CullMode.None || mode == CullMode.None)
            Switch(EnableCap.CullFace, mode != CullMode.None);
        cull = mode;
        if (mode != CullMode.None)
            gl.CullFace(mode == CullMode.Back ? TriangleFace.Back : TriangleFace.Front);
    }

    /// <summary>
    /// Inside this method depth is the parameter, which hides the field of that name.
    /// </summary>
    private void SetWrites(bool color, bool depth)
    {
        if (writesColor != color)
            gl.ColorMask(color, color, color, color);
        if (writesDepth != depth)
            gl.DepthMask(depth);
        (writesColor, writesDepth) = (color, depth);
    }

    private void Switch(EnableCap what, bool on)
    {
        if (on)
            gl.Enable(what);
        else
            gl.Disable(what);
    }
}
