/*
 * Brings textures to the card when they are first bound or have changed, and makes the
 * framebuffers that draw into them. Bind uploads if the versions differ and then binds, with a
 * record of what each unit holds to leave out repeated calls. Target and SmoothTarget create their
 * framebuffers on first request and keep the ids on the texture; Resolve copies the smoothed
 * picture into the plain one. Free deletes all of it and cleans the record.
 */
using Silk.NET.OpenGL;

namespace Stage;

/// <summary>The textures and targets on the graphics card.</summary>
internal sealed unsafe class GlTextures(GL gl, GlStream stream)
{
    /// <summary>
    /// The id last bound at each unit, zero for none. A unit of 16 or more is out of range and
    /// throws.
    /// </summary>
    private readonly uint[] bound = new uint[16];
    /// <summary>
    /// At most 4 samples, fewer if the driver has fewer; with 1 or none there is nothing to smooth.
    /// </summary>
    private readonly uint samples = Math.Min(4, (uint)gl.GetInteger(GLEnum.MaxSamples));
    private int activeUnit = -1;

    public int Count { get; private set; }

    public long Bytes { get; private set; }

    public bool CanSmooth => samples > 1;

    /// <summary>Makes the texture visible to programs at the unit; brings it to the card first when it is new or has changed.</summary>
    public void Bind(int unit, Texture texture)
    {
        // A freed texture keeps its old GpuVersion, so the id has to be tested as well.
        if (texture.GpuId == 0 || texture.GpuVersion != texture.Version)
            Upload(unit, texture);
        BindId(unit, texture);
    }

    /// <summary>The framebuffer that draws into the texture.</summary>
    public uint Target(RenderTexture texture)
    {
        if (texture.GpuTarget != 0)
            return texture.GpuTarget;
        // The texture needs its id and storage before it can be attached. This takes over unit 0.
        Bind(0, texture);
        texture.GpuTarget = gl.GenFramebuffer();
        // The new framebuffer stays bound, but later calls return early and bind nothing, so
        // callers must bind the result themselves.
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, texture.GpuTarget);
        gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, FramebufferAttachment.ColorAttachment0, TextureTarget.Texture2D, texture.GpuId, 0);
        // Any number of depth bits gets a 24-bit buffer, which is only ever attached and never
        // sampled.
        if (texture.DepthBits > 0)
        {
            texture.GpuDepth = gl.GenRenderbuffer();
            gl.BindRenderbuffer(RenderbufferTarget.Renderbuffer, texture.GpuDepth);
            gl.RenderbufferStorage(RenderbufferTarget.Renderbuffer, InternalFormat.DepthComponent24, (uint)texture.Width, (uint)texture.Height);
            gl.FramebufferRenderbuffer(FramebufferTarget.Framebuffer, FramebufferAttachment.DepthAttachment, RenderbufferTarget.Renderbuffer, texture.GpuDepth);
        }
        return texture.GpuTarget;
    }

    /// <summary>A framebuffer that smooths the edges of triangles; <see cref="Resolve"/> brings its picture into the texture.</summary>
    public uint SmoothTarget(RenderTexture texture)
    {
        if (texture.GpuSmooth != 0)
            return texture.GpuSmooth;
        texture.GpuSmooth = gl.GenFramebuffer();
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, texture.GpuSmooth);
        // Both attachments get the same number of samples, without which the framebuffer would be
        // incomplete. Depth is always added here, whatever DepthBits says.
        texture.GpuSmoothColor = AddSamples(texture, Format(texture), FramebufferAttachment.ColorAttachment0);
        texture.GpuSmoothDepth = AddSamples(texture, InternalFormat.DepthComponent24, FramebufferAttachment.DepthAttachment);
        return texture.GpuSmooth;
    }

    public void Resolve(RenderTexture texture)
    {
        var (width, height) = (texture.Width, texture.Height);
        // Target may create its framebuffer and bind it for reading and drawing alike, so the
        // reading side is set after it. SmoothTarget must have been called before.
        gl.BindFramebuffer(FramebufferTarget.DrawFramebuffer, Target(texture));
        gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, texture.GpuSmooth);
        // Resolving samples demands rectangles of equal size, so nothing is scaled.
        gl.BlitFramebuffer(0, 0, width, height, 0, 0, width, height, ClearBufferMask.ColorBufferBit, BlitFramebufferFilter.Nearest);
    }

    public void Free(Texture texture)
    {
        if (texture.GpuId == 0)
            return;
        if (texture is RenderTexture target)
        {
            // Ids that were never made are zero, which GL ignores.
            gl.DeleteFramebuffer(target.GpuTarget);
            gl.DeleteRenderbuffer(target.GpuDepth);
            gl.DeleteFramebuffer(target.GpuSmooth);
            gl.DeleteRenderbuffer(target.GpuSmoothColor);
            gl.DeleteRenderbuffer(target.GpuSmoothDepth);
            target.GpuTarget = target.GpuDepth = target.GpuSmooth = target.GpuSmoothColor = target.GpuSmoothDepth = 0;
            target.IsSmoothNow = false;
        }
        gl.DeleteTexture(texture.GpuId);
        // GL may give the id to the next new texture. A stale entry would make BindId take that
        // one for bound and skip it.
        for (var unit = 0; unit < bound.Length; unit++)
            if (bound[unit] == texture.GpuId)
                bound[unit] = 0;
        texture.GpuId = 0;
        Count--;
        // The size is worked out anew, so width, height and format must be what they were at the
        // upload.
        Bytes -= Size(texture);
    }

    /// <summary>
    /// Attaches to the framebuffer that is bound, so the caller binds it first.
    /// </summary>
    private uint AddSamples(RenderTexture texture, InternalFormat format, FramebufferAttachment attachment)
    {
        var id = gl.GenRenderbuffer();
        gl.BindRenderbuffer(RenderbufferTarget.Renderbuffer, id);
        gl.RenderbufferStorageMultisample(RenderbufferTarget.Renderbuffer, samples, format, (uint)texture.Width, (uint)texture.Height);
        gl.FramebufferRenderbuffer(FramebufferTarget.Framebuffer, attachment, RenderbufferTarget.Renderbuffer, id);
        return id;
    }

    private void BindId(int unit, Texture texture)
    {
        if (bound[unit] == texture.GpuId)
            return;
        Activate(unit);
        gl.BindTexture(texture is CubeTexture ? TextureTarget.TextureCubeMap : TextureTarget.Texture2D, texture.GpuId);
        bound[unit] = texture.GpuId;
    }

    private void Activate(int unit)
    {
        if (activeUnit != unit)
            gl.ActiveTexture(TextureUnit.Texture0 + unit);
        activeUnit = unit;
    }

    private void Upload(int unit, Texture texture)
    {
        var isNew = texture.GpuId == 0;
        if (isNew)
        {
            texture.GpuId = gl.GenTexture();
            Count++;
            Bytes += Size(texture);
        }
        // Pixels go to the active unit, which may be another one if the texture is still bound.
        Activate(unit);
        BindId(unit, texture);
        if (texture is CubeTexture cube)
        {
            UploadSides(cube);
            return;
        }
        // The first upload fixes the size; later ones only replace rows. Without pixels the
        // pointer is null, and GL reserves the storage with undefined contents.
        if (isNew)
            fixed (byte* pixels = texture.Pixels)
                gl.TexImage2D(TextureTarget.Texture2D, 0, Format(texture), (uint)texture.Width, (uint)texture.Height, 0, PixelFormat.Rgba, PixelType.UnsignedByte, pixels);
        else if (texture.Pixels is { } changed && texture.ChangedRows != default)
            UploadRows(texture, changed);
        // Cleared in both cases, since the first upload has sent every row. A new version without
        // changed rows still gets its mipmaps and settings below.
        texture.ChangedRows = default;
        if (texture.HasMipmaps)
            gl.GenerateMipmap(TextureTarget.Texture2D);
        texture.GpuVersion = texture.Version;
        // Enlarging has no mipmap modes, so only the first of each pair depends on them. Asking
        // for mipmaps that do not exist would leave the texture incomplete.
        var (small, large) = texture.Filter switch
        {
            TextureFilter.Point => (TextureMinFilter.Nearest, TextureMagFilter.Nearest),
            TextureFilter.Bilinear => (texture.HasMipmaps ? TextureMinFilter.LinearMipmapNearest : TextureMinFilter.Linear, TextureMagFilter.Linear),
            _ => (texture.HasMipmaps ? TextureMinFilter.LinearMipmapLinear : TextureMinFilter.Linear, TextureMagFilter.Linear),
        };
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMinFilter, (int)small);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMagFilter, (int)large);
        var wrap = (int)(texture.Repeats ? TextureWrapMode.Repeat : TextureWrapMode.ClampToEdge);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapS, wrap);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapT, wrap);
    }

    private void UploadSides(CubeTexture cube)
    {
        var size = (uint)cube.Width;
        // The sides lie one after the other in GL's order, starting with positive X. At size 64 a
        // side takes 16384 bytes, so side 2 starts at 32768.
        fixed (byte* pixels = cube.Pixels)
            for (var side = 0; side < CubeTexture.Sides; side++)
                gl.TexImage2D(
                    TextureTarget.TextureCubeMapPositiveX + side, 0, InternalFormat.Rgba8, size, size, 0,
                    PixelFormat.Rgba, PixelType.UnsignedByte, pixels + side * size * size * 4);
        // GL's default for shrinking needs mipmaps, which are not made here.
        gl.TexParameter(TextureTarget.TextureCubeMap, TextureParameterName.TextureMinFilter, (int)TextureMinFilter.Linear);
        gl.TexParameter(TextureTarget.TextureCubeMap, TextureParameterName.TextureWrapS, (int)TextureWrapMode.ClampToEdge);
        gl.TexParameter(TextureTarget.TextureCubeMap, TextureParameterName.TextureWrapT, (int)TextureWrapMode.ClampToEdge);
        cube.GpuVersion = cube.Version;
    }

    private void UploadRows(Texture texture, byte[] pixels)
    {
        var (first, end) = texture.ChangedRows;
        // The end is exclusive: rows 10 to 14 at width 256 are 4 rows, 4096 bytes from byte 10240.
        var rows = pixels.AsSpan(first * texture.Width * 4, (end - first) * texture.Width * 4);
        // A texture can be bound while planned draws already point into the stream, so it must not
        // be replaced by Reserve. What does not fit is sent from the array itself.
        if (!stream.HasRoom(rows.Length + 4))
        {
            fixed (byte* from = rows)
                Send(from);
            return;
        }
        // Through the shared memory the driver needs not wait for what it still has to draw.
        rows.CopyTo(new Span<byte>(stream.Take<byte>(rows.Length, 4, out var offset), rows.Length));
        stream.Send();
        gl.BindBuffer(BufferTargetARB.PixelUnpackBuffer, stream.Buffer);
        // While an unpack buffer is bound, GL reads the pointer as an offset into it. It is
        // unbound right after, or later uploads from memory would be misread.
        Send((void*)offset);
        gl.BindBuffer(BufferTargetARB.PixelUnpackBuffer, 0);

        void Send(void* from) =>
            gl.TexSubImage2D(TextureTarget.Texture2D, 0, 0, first, (uint)texture.Width, (uint)(end - first), PixelFormat.Rgba, PixelType.UnsignedByte, from);
    }

    private static InternalFormat Format(Texture texture) => texture is RenderTexture { IsCoarse: true } ? InternalFormat.Rgba4 : InternalFormat.Rgba8;

    /// <summary>
    /// The cast comes first so that large sizes do not overflow an int. At 1024 by 1024 this gives
    /// 4194304 bytes, or half with 4 bits a channel; mipmaps, depth and sample buffers are not
    /// counted.
    /// </summary>
    private static long Size(Texture texture) => (long)texture.Width * texture.Height * (Format(texture) == InternalFormat.Rgba4 ? 2 : 4);
}
