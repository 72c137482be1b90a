using System.Numerics;
using Silk.NET.OpenGL;

namespace Stage;

/// <summary>Draws with OpenGL 3.3: queues of cameras, and pictures into pictures.</summary>
internal sealed unsafe class GlDevice : IDisposable
{
    private static readonly int maskTexture = ShaderProperty.Number("_MaskTex");

    private readonly GL gl;
    private readonly GlTextures textures;
    private readonly GlMeshes meshes;
    private readonly GlPrograms programs;
    private readonly GlStream stream;
    private readonly GlBatcher batcher;
    private readonly uint cameraBuffer;
    private readonly Mesh fullPicture = Quads.FullPicture();

    // What the context is set to; calls that change nothing are left out.
    private GlProgram? program;
    private uint vertexArray;
    private BlendMode? blend;
    private CullMode? cull;
    private DepthMode? depth;
    private Rect? scissor;
    private bool writesColor = true, writesDepth = true, isMirrored;

    public GlDevice(GL gl)
    {
        this.gl = gl;
        stream = new GlStream(gl);
        textures = new GlTextures(gl, stream);
        meshes = new GlMeshes(gl, stream);
        programs = new GlPrograms(gl);
        batcher = new GlBatcher(gl, stream, meshes);
        cameraBuffer = gl.GenBuffer();
        gl.BindBufferBase(BufferTargetARB.UniformBuffer, GlPrograms.CameraBinding, cameraBuffer);
        gl.PixelStore(PixelStoreParameter.PackAlignment, 1);
        gl.DepthFunc(DepthFunction.Lequal);
        gl.FrontFace(FrontFaceDirection.CW);
        Screen = new RenderTexture(1, 1, 24, "screen");
        Device.Graphics = new GraphicsFacts(gl.GetStringS(StringName.Renderer), gl.GetStringS(StringName.Version), "OpenGL 3.3", 0, gl.GetInteger(GetPName.MaxTextureSize));
    }

    /// <summary>The window's picture while it is drawn.</summary>
    public RenderTexture Screen { get; private set; }

    public int DrawCalls { get; set; }

    public int Textures => textures.Count;

    public long TextureBytes => textures.Bytes;

    public int Meshes => meshes.Count;

    public int Programs => programs.Count;

    /// <summary>Frees what was destroyed, and fits the window's picture to its size.</summary>
    public void Begin(int width, int height)
    {
        stream.BeginFrame();
        while (GpuBin.Textures.TryDequeue(out var texture))
            textures.Free(texture);
        while (GpuBin.Meshes.TryDequeue(out var mesh))
            meshes.Free(mesh);
        if (Screen.Width == width && Screen.Height == height || width <= 0 || height <= 0)
            return;
        textures.Free(Screen);
        Screen = new RenderTexture(width, height, 24, "screen");
    }

    public void Clear(RenderTexture target, Color? color, bool clearsDepth)
    {
        SetTarget(target);
        var mask = clearsDepth ? ClearBufferMask.DepthBufferBit : 0;
        if (color is { } c)
        {
            gl.ClearColor(c.R * c.A, c.G * c.A, c.B * c.A, c.A);
            mask |= ClearBufferMask.ColorBufferBit;
        }
        SetScissor(null);
        SetWrites(color: true, depth: true);
        gl.Clear(mask);
    }

    public void Draw(DrawQueue queue, Camera camera, RenderTexture target)
    {
        batcher.Plan(queue, camera.IsOrthographic);
        vertexArray = 0;
        SetTarget(target);
        var (view, projection) = (camera.View, camera.Projection);
        SetCamera(new GlCameraBlock
        {
            View = view,
            Projection = projection,
            ViewProjection = view * projection,
            CameraPosition = new Vector4(camera.Transform.Position, 1),
            CameraForward = new Vector4(camera.Transform.Forward, 0),
        }, target);
        foreach (ref readonly var batch in batcher.Batches)
            Draw(batch, queue[batch.Item]);
    }

    /// <summary>Draws a picture over the whole of another, through a material's pass or all of them.</summary>
    public void Copy(Texture source, RenderTexture target, Material material, int onlyPass)
    {
        SetTarget(target);
        SetCamera(new GlCameraBlock { View = Matrix4x4.Identity, Projection = Matrix4x4.Identity, ViewProjection = Matrix4x4.Identity }, target);
        var item = new DrawItem { Mesh = fullPicture, Material = material, World = Matrix4x4.Identity, Texture = source };
        SetScissor(null);
        BindVertexArray(meshes.Get(fullPicture));
        var passes = material.Shader.Passes;
        for (var i = 0; i < passes.Count; i++)
        {
            if (onlyPass >= 0 && i != onlyPass)
                continue;
            SetPass(item, passes[i], material.KeywordMask(), isPlain: true, mirrored: false);
            gl.DrawElements(PrimitiveType.Triangles, 6, DrawElementsType.UnsignedInt, null);
            DrawCalls++;
        }
    }

    /// <summary>Lets the driver begin with what it was told.</summary>
    public void Flush() => gl.Flush();

    /// <summary>Puts the finished picture into the window.</summary>
    public void ShowScreen(int width, int height)
    {
        gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, textures.Target(Screen));
        gl.BindFramebuffer(FramebufferTarget.DrawFramebuffer, 0);
        SetScissor(null);
        gl.BlitFramebuffer(0, 0, Screen.Width, Screen.Height, 0, 0, width, height, ClearBufferMask.ColorBufferBit, BlitFramebufferFilter.Nearest);
    }

    /// <summary>The pixels of a target, rows from the bottom up.</summary>
    public byte[] Read(RenderTexture source)
    {
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, textures.Target(source));
        var pixels = new byte[source.Width * source.Height * 4];
        fixed (byte* to = pixels)
            gl.ReadPixels(0, 0, (uint)source.Width, (uint)source.Height, PixelFormat.Rgba, PixelType.UnsignedByte, to);
        return pixels;
    }

    public void Dispose()
    {
        batcher.Dispose();
        stream.Dispose();
        programs.Dispose();
        gl.DeleteBuffer(cameraBuffer);
    }

    private void Draw(in GlBatch batch, in DrawItem item)
    {
        if (batch.ClearsDepth)
        {
            SetScissor(null);
            SetWrites(writesColor, depth: true);
            gl.Clear(ClearBufferMask.DepthBufferBit);
        }
        SetScissor(item.Scissor);
        var part = item.Part.Count > 0 ? item.Part : new MeshPart(0, item.Mesh.Indices.Length);
        var (start, count) = batch.IsJoined ? (batch.Start, batch.Count) : (part.Start, part.Count);
        var keywords = item.Material.KeywordMask();
        if (item.Values?.Has(maskTexture) == true)
            keywords |= GlPrograms.Masked;
        if (item.Bones is not null)
        {
            keywords |= GlPrograms.Skinned;
            gl.BindBufferRange(BufferTargetARB.UniformBuffer, GlPrograms.BoneBinding, stream.Buffer, batch.Bones, (nuint)(GlPrograms.MaxBones * sizeof(Matrix4x4)));
        }
        BindVertexArray(batch.IsJoined ? batcher.VertexArray : meshes.Get(item.Mesh));
        var mirrored = !batch.IsJoined && item.World.GetDeterminant() < 0;
        foreach (var pass in item.Material.Shader.Passes)
        {
            SetPass(item, pass, keywords, batch.IsJoined, mirrored);
            gl.DrawElements(PrimitiveType.Triangles, (uint)count, DrawElementsType.UnsignedInt, (void*)(start * sizeof(int)));
            DrawCalls++;
        }
    }

    private void SetPass(in DrawItem item, ShaderPass pass, int keywords, bool isPlain, bool mirrored)
    {
        var next = programs.Get(item.Material.Shader, pass, keywords);
        if (next != program)
            gl.UseProgram(next.Id);
        program = next;
        SetState(pass, mirrored);
        SetPlace(next, item, isPlain);
        var uniforms = next.Uniforms;
        for (var i = 0; i < uniforms.Length; i++)
            SetUniform(ref uniforms[i], item);
    }

    private void SetPlace(GlProgram next, in DrawItem item, bool isPlain)
    {
        if (isPlain && next.IsPlain)
            return;
        var world = isPlain ? Matrix4x4.Identity : item.World;
        var tint = isPlain || item.Tint is not { } color ? Vector4.One : color;
        if (next.World >= 0)
            gl.UniformMatrix4(next.World, 1, false, (float*)&world);
        if (next.Tint >= 0)
            gl.Uniform4(next.Tint, 1, (float*)&tint);
        next.IsPlain = isPlain;
    }

    private void SetUniform(ref GlUniform uniform, in DrawItem item)
    {
        var (property, material) = (uniform.Property, item.Material);
        if (GlProgram.IsTexture(uniform.Type))
        {
            var texture = property == ShaderProperty.MainTex && item.Texture is { } own ? own
                : item.Values is { } values && values.TryGet(property, out Texture? found)
                || material.Values.TryGet(property, out found)
                || Shader.Globals.TryGet(property, out found)
                || material.Shader.Defaults.TryGet(property, out found) ? found : null;
            textures.Bind(uniform.Unit, texture ? texture! : Texture.White);
            return;
        }
        if (uniform.Type == UniformType.FloatMat4)
        {
            if (item.Values is not { } values || !values.TryGet(property, out Matrix4x4 matrix))
                if (!material.Values.TryGet(property, out matrix) && !Shader.Globals.TryGet(property, out matrix))
                    matrix = Matrix4x4.Identity;
            gl.UniformMatrix4(uniform.Location, 1, false, (float*)&matrix);
            return;
        }
        Vector4 vector;
        if (item.Values is not { } own2 || !own2.TryGet(property, out vector))
            if (!material.Values.TryGet(property, out vector) && !Shader.Globals.TryGet(property, out vector))
                material.Shader.Defaults.TryGet(property, out vector);
        if (vector == uniform.Last)
            return;
        uniform.Last = vector;
        switch (uniform.Type)
        {
            case UniformType.Float:
                gl.Uniform1(uniform.Location, vector.X);
                break;
            case UniformType.FloatVec2:
                gl.Uniform2(uniform.Location, 1, (float*)&vector);
                break;
            case UniformType.FloatVec3:
                gl.Uniform3(uniform.Location, 1, (float*)&vector);
                break;
            case UniformType.FloatVec4:
                gl.Uniform4(uniform.Location, 1, (float*)&vector);
                break;
            default:
                gl.Uniform1(uniform.Location, (int)vector.X);
                break;
        }
    }

    private void SetCamera(GlCameraBlock block, RenderTexture target)
    {
        block.PictureSize = new Vector4(target.Width, target.Height, 1f / target.Width, 1f / target.Height);
        var now = Time.Now;
        block.Time = new Vector4((float)now, (float)Math.Sin(now), (float)Math.Cos(now), (float)Time.UnscaledNow);
        gl.BindBuffer(BufferTargetARB.UniformBuffer, cameraBuffer);
        gl.BufferData(BufferTargetARB.UniformBuffer, (nuint)sizeof(GlCameraBlock), &block, BufferUsageARB.StreamDraw);
    }

    private void SetTarget(RenderTexture target)
    {
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, textures.Target(target));
        gl.Viewport(0, 0, (uint)target.Width, (uint)target.Height);
    }

    private void BindVertexArray(uint id)
    {
        if (vertexArray != id)
            gl.BindVertexArray(id);
        vertexArray = id;
    }

    private void SetState(ShaderPass pass, bool mirrored)
    {
        if (blend != pass.Blend)
            SetBlend(pass.Blend);
        if (cull != pass.Cull)
        {
            if (pass.Cull == CullMode.None)
                gl.Disable(EnableCap.CullFace);
            else
            {
                gl.Enable(EnableCap.CullFace);
                gl.CullFace(pass.Cull == CullMode.Back ? TriangleFace.Back : TriangleFace.Front);
            }
            cull = pass.Cull;
        }
        if (isMirrored != mirrored)
            gl.FrontFace(mirrored ? FrontFaceDirection.Ccw : FrontFaceDirection.CW);
        isMirrored = mirrored;
        SetWrites(pass.WritesColor, pass.Depth == DepthMode.Write);
        if (depth == pass.Depth)
            return;
        if (pass.Depth == DepthMode.Off)
            gl.Disable(EnableCap.DepthTest);
        else
            gl.Enable(EnableCap.DepthTest);
        depth = pass.Depth;
    }

    private void SetBlend(BlendMode mode)
    {
        if (mode == BlendMode.None)
            gl.Disable(EnableCap.Blend);
        else
            gl.Enable(EnableCap.Blend);
        var (source, target) = mode switch
        {
            BlendMode.Add => (BlendingFactor.One, BlendingFactor.One),
            BlendMode.Multiply => (BlendingFactor.DstColor, BlendingFactor.OneMinusSrcAlpha),
            BlendMode.Screen => (BlendingFactor.One, BlendingFactor.OneMinusSrcColor),
            _ => (BlendingFactor.One, BlendingFactor.OneMinusSrcAlpha),
        };
        gl.BlendFunc(source, target);
        blend = mode;
    }

    private void SetWrites(bool color, bool depth)
    {
        if (writesColor != color)
            gl.ColorMask(color, color, color, color);
        if (writesDepth != depth)
            gl.DepthMask(depth);
        (writesColor, writesDepth) = (color, depth);
    }

    private void SetScissor(Rect? area)
    {
        if (scissor == area)
            return;
        if (area is { } a)
        {
            gl.Enable(EnableCap.ScissorTest);
            var (x, y) = ((int)MathF.Round(a.MinX), (int)MathF.Round(a.MinY));
            gl.Scissor(x, y, (uint)Math.Max(0, MathF.Round(a.MaxX) - x), (uint)Math.Max(0, MathF.Round(a.MaxY) - y));
        }
        else
            gl.Disable(EnableCap.ScissorTest);
        scissor = area;
    }
}
