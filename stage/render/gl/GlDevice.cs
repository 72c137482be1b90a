using System.Numerics;
using Silk.NET.OpenGL;

namespace Stage;

/// <summary>Draws with OpenGL 3.3: queues of cameras, and pictures into pictures.</summary>
internal sealed unsafe class GlDevice : IDisposable
{
    private static readonly int maskTexture = ShaderProperty.Number("_MaskTex");

    private readonly GL gl;
    private readonly GlState state;
    private readonly GlStream stream;
    private readonly GlTextures textures;
    private readonly GlMeshes meshes;
    private readonly GlPrograms programs;
    private readonly GlValues values;
    private readonly GlBatcher batcher;
    private readonly uint cameraBuffer;
    private readonly Mesh fullPicture = Quads.FullPicture();
    private bool hasReportedError;

    public GlDevice(GL gl)
    {
        this.gl = gl;
        var name = gl.GetStringS(StringName.Renderer);
        IsSoftware = name.Contains("llvmpipe") || name.Contains("softpipe");
        // Without a graphics card, smooth edges take what some processors more can give.
        Rendering.SmoothsEdges = !IsSoftware || Environment.ProcessorCount >= 6;
        state = new GlState(gl);
        stream = new GlStream(gl, IsSoftware);
        textures = new GlTextures(gl, stream);
        meshes = new GlMeshes(gl, stream);
        programs = new GlPrograms(gl);
        values = new GlValues(gl, textures);
        batcher = new GlBatcher(gl, stream, meshes);
        cameraBuffer = gl.GenBuffer();
        gl.BindBufferBase(BufferTargetARB.UniformBuffer, GlPrograms.CameraBinding, cameraBuffer);
        Screen = new RenderTexture(1, 1, 24, "screen");
        Device.Graphics = new GraphicsFacts(name, gl.GetStringS(StringName.Version), "OpenGL 3.3", 0, gl.GetInteger(GetPName.MaxTextureSize)) { IsSoftware = IsSoftware };
    }

    /// <summary>The window's picture while it is drawn.</summary>
    public RenderTexture Screen { get; private set; }

    /// <summary>Whether the processor draws, for want of a graphics card.</summary>
    public bool IsSoftware { get; }

    /// <summary>Whether draws are only prepared: programs are made, pictures and meshes sent, but no pixel is filled.</summary>
    public bool IsDry { get; set; }

    public int DrawCalls { get; set; }

    public int Textures => textures.Count;

    public long TextureBytes => textures.Bytes;

    public int Meshes => meshes.Count;

    public int Programs => programs.Count;

    /// <summary>Frees what was destroyed, and fits the window's picture to its size.</summary>
    public void BeginFrame(int width, int height)
    {
        stream.BeginFrame();
        while (GpuBin.Textures.TryDequeue(out var texture))
            textures.Free(texture);
        while (GpuBin.Meshes.TryDequeue(out var mesh))
            meshes.Free(mesh);
        while (GpuBin.Programs.TryDequeue(out var program))
            programs.Free(program);
        // What comes next may get the numbers of what has gone.
        state.Forget();
        if (Screen.Width == width && Screen.Height == height || width <= 0 || height <= 0)
            return;
        textures.Free(Screen);
        Screen = new RenderTexture(width, height, 24, "screen");
    }

    /// <summary>Clears the target as the camera asks and draws the queue into it.</summary>
    public void Draw(DrawQueue queue, Camera camera, RenderTexture target)
    {
        batcher.Plan(queue, camera.IsOrthographic);
        state.Forget();
        var isSmooth = IsSmooth(camera, target);
        var hasOldPicture = !isSmooth || target.IsSmoothNow;
        SetTarget(target, isSmooth);
        var (view, projection) = (camera.View, camera.Projection);
        SetCamera(new GlCameraBlock
        {
            View = view,
            Projection = projection,
            ViewProjection = view * projection,
            CameraPosition = new Vector4(camera.Transform.Position, 1),
            CameraForward = new Vector4(camera.Transform.Forward, 0),
        }, target);
        Clear(camera, target, hasOldPicture);
        // The sky comes after the solid things, so that only those of its pixels are filled that they leave free.
        var solid = camera.Clear == CameraClear.Sky && target.DepthBits > 0 ? CountSolid(queue) : 0;
        Draw(batcher.Batches[..solid], queue);
        if (camera.Clear == CameraClear.Sky)
            Fill(Texture.White, camera.Sky ?? StandardMaterials.Sky, -1);
        Draw(batcher.Batches[solid..], queue);
        // The last batch's clip would cut the finished picture too.
        state.SetScissor(null);
        if (isSmooth && !IsDry)
            textures.Resolve(target);
    }

    /// <summary>Draws a picture over the whole of another, through a material's pass or all of them.</summary>
    public void Copy(Texture source, RenderTexture target, Material material, int onlyPass)
    {
        SetTarget(target, isSmooth: false);
        SetCamera(new GlCameraBlock { View = Matrix4x4.Identity, Projection = Matrix4x4.Identity, ViewProjection = Matrix4x4.Identity }, target);
        Fill(source, material, onlyPass);
    }

    /// <summary>Draws a mesh whose vertices are pixels over what the target shows.</summary>
    public void DrawOver(RenderTexture target, Mesh mesh, Material material)
    {
        var fromPixels = Matrix4x4.CreateScale(2f / target.Width, 2f / target.Height, 0) * Matrix4x4.CreateTranslation(-1, -1, 0);
        SetTarget(target, isSmooth: false);
        SetCamera(new GlCameraBlock { View = Matrix4x4.Identity, Projection = fromPixels, ViewProjection = fromPixels }, target);
        DrawPlain(new DrawItem { Mesh = mesh, Material = material, World = Matrix4x4.Identity }, -1);
    }

    /// <summary>Lets the driver begin with what it was told.</summary>
    public void Flush() => gl.Flush();

    /// <summary>Puts the finished picture into the window.</summary>
    public void Show(RenderTexture picture, int width, int height)
    {
        state.SetScissor(null);
        gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, textures.Target(picture));
        gl.BindFramebuffer(FramebufferTarget.DrawFramebuffer, 0);
        gl.BlitFramebuffer(0, 0, picture.Width, picture.Height, 0, 0, width, height, ClearBufferMask.ColorBufferBit, BlitFramebufferFilter.Nearest);
    }

    /// <summary>Waits until the driver has taken in the whole frame: its vertices may be overwritten from now on.</summary>
    public void EndFrame()
    {
        var error = gl.GetError();
        if (error == GLEnum.NoError || hasReportedError)
            return;
        hasReportedError = true;
        Log.Error($"the graphics driver refused a call: {error}");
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

    /// <summary>Whether edges are smoothed: that costs, and only models gain by it.</summary>
    private bool IsSmooth(Camera camera, RenderTexture target) =>
        // A camera that goes on with another one's depths has to draw where they are.
        camera.Clear == CameraClear.Nothing
            ? target.IsSmoothNow
            : Rendering.SmoothsEdges && textures.CanSmooth && target.DepthBits > 0 && batcher.HasModels;

    private void Clear(Camera camera, RenderTexture target, bool hasOldPicture)
    {
        if (camera.Clear != CameraClear.Nothing && !IsDry)
            state.Clear(camera.Clear == CameraClear.Color ? camera.Background : null, clearsDepth: true);
        if (camera.Clear == CameraClear.Depth && !hasOldPicture)
            Fill(target, StandardMaterials.Copy, -1);
    }

    /// <summary>How many of the first batches hide all that lies behind them.</summary>
    private int CountSolid(DrawQueue queue)
    {
        var count = 0;
        foreach (ref readonly var batch in batcher.Batches)
        {
            if (batch.ClearsDepth || queue[batch.Item].Material.Shader.Passes is not [{ Blend: BlendMode.None, Depth: DepthMode.Write, WritesColor: true }])
                break;
            count++;
        }
        return count;
    }

    private void Draw(ReadOnlySpan<GlBatch> batches, DrawQueue queue)
    {
        foreach (ref readonly var batch in batches)
            Draw(batch, queue[batch.Item]);
    }

    private void Fill(Texture source, Material material, int onlyPass) =>
        DrawPlain(new DrawItem { Mesh = fullPicture, Material = material, World = Matrix4x4.Identity, Texture = source }, onlyPass);

    private void DrawPlain(in DrawItem item, int onlyPass)
    {
        state.SetScissor(null);
        state.BindVertexArray(meshes.Get(item.Mesh));
        var passes = item.Material.Shader.Passes;
        for (var i = 0; i < passes.Count; i++)
            if (onlyPass < 0 || i == onlyPass)
                Draw(item, passes[i], item.Material.KeywordMask(), isPlain: true, isMirrored: false, 0, item.Mesh.Indices.Length);
    }

    private void Draw(in GlBatch batch, in DrawItem item)
    {
        if (batch.ClearsDepth && !IsDry)
            state.Clear(null, clearsDepth: true);
        state.SetScissor(item.Scissor);
        var part = item.Part.Count > 0 ? item.Part : new MeshPart(0, item.Mesh.Indices.Length);
        var (start, count) = batch.IsJoined ? (batch.Start, batch.Count) : (part.Start, part.Count);
        var keywords = item.Material.KeywordMask();
        if (item.Values?.Has(maskTexture) == true)
            keywords |= GlPrograms.Masked;
        if (item.Bones is not null)
        {
            keywords |= GlPrograms.Skinned;
            if (Rendering.BonesPerVertex <= 2 || !item.Mesh.NeedsFourBones)
                keywords |= GlPrograms.TwoBones;
            gl.BindBufferRange(BufferTargetARB.UniformBuffer, GlPrograms.BoneBinding, stream.Buffer, batch.Bones, (nuint)(GlPrograms.MaxBones * sizeof(Matrix4x4)));
        }
        state.BindVertexArray(batch.IsJoined ? batcher.VertexArray : meshes.Get(item.Mesh));
        var isMirrored = !batch.IsJoined && item.World.GetDeterminant() < 0;
        foreach (var pass in item.Material.Shader.Passes)
            Draw(item, pass, keywords, batch.IsJoined, isMirrored, start, count);
    }

    private void Draw(in DrawItem item, ShaderPass pass, int keywords, bool isPlain, bool isMirrored, int start, int count)
    {
        var program = programs.Get(item.Material.Shader, pass, keywords);
        state.Use(program);
        state.Set(pass, isMirrored);
        values.Set(program, item, isPlain);
        if (!IsDry)
            gl.DrawElements(PrimitiveType.Triangles, (uint)count, DrawElementsType.UnsignedInt, (void*)(start * sizeof(int)));
        DrawCalls++;
    }

    private void SetTarget(RenderTexture target, bool isSmooth)
    {
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, isSmooth ? textures.SmoothTarget(target) : textures.Target(target));
        gl.Viewport(0, 0, (uint)target.Width, (uint)target.Height);
        target.IsSmoothNow = isSmooth;
    }

    private void SetCamera(GlCameraBlock block, RenderTexture target)
    {
        block.PictureSize = new Vector4(target.Width, target.Height, 1f / target.Width, 1f / target.Height);
        var now = Time.Now;
        block.Time = new Vector4((float)now, (float)Math.Sin(now), (float)Math.Cos(now), (float)Time.UnscaledNow);
        gl.BindBuffer(BufferTargetARB.UniformBuffer, cameraBuffer);
        gl.BufferData(BufferTargetARB.UniformBuffer, (nuint)sizeof(GlCameraBlock), &block, BufferUsageARB.StreamDraw);
    }
}
