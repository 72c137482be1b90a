using Silk.NET.OpenGL;

namespace Stage;

/// <summary>The textures and targets on the graphics card.</summary>
internal sealed unsafe class GlTextures(GL gl, GlStream stream)
{
    private readonly uint[] bound = new uint[16];
    private int activeUnit = -1;

    public int Count { get; private set; }

    public long Bytes { get; private set; }

    /// <summary>Makes the texture visible to programs at the unit; brings it to the card first when it is new or has changed.</summary>
    public void Bind(int unit, Texture texture)
    {
        if (texture.GpuId == 0 || texture.GpuVersion != texture.Version)
            Upload(unit, texture);
        BindId(unit, texture.GpuId);
    }

    /// <summary>The framebuffer that draws into the texture.</summary>
    public uint Target(RenderTexture texture)
    {
        if (texture.GpuTarget != 0)
            return texture.GpuTarget;
        Bind(0, texture);
        texture.GpuTarget = gl.GenFramebuffer();
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, texture.GpuTarget);
        gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, FramebufferAttachment.ColorAttachment0, TextureTarget.Texture2D, texture.GpuId, 0);
        if (texture.DepthBits > 0)
        {
            texture.GpuDepth = gl.GenRenderbuffer();
            gl.BindRenderbuffer(RenderbufferTarget.Renderbuffer, texture.GpuDepth);
            gl.RenderbufferStorage(RenderbufferTarget.Renderbuffer, InternalFormat.DepthComponent24, (uint)texture.Width, (uint)texture.Height);
            gl.FramebufferRenderbuffer(FramebufferTarget.Framebuffer, FramebufferAttachment.DepthAttachment, RenderbufferTarget.Renderbuffer, texture.GpuDepth);
        }
        return texture.GpuTarget;
    }

    public void Free(Texture texture)
    {
        if (texture.GpuId == 0)
            return;
        if (texture is RenderTexture target)
        {
            gl.DeleteFramebuffer(target.GpuTarget);
            gl.DeleteRenderbuffer(target.GpuDepth);
            target.GpuTarget = target.GpuDepth = 0;
        }
        gl.DeleteTexture(texture.GpuId);
        for (var unit = 0; unit < bound.Length; unit++)
            if (bound[unit] == texture.GpuId)
                bound[unit] = 0;
        texture.GpuId = 0;
        Count--;
        Bytes -= Size(texture);
    }

    private void BindId(int unit, uint id)
    {
        if (bound[unit] == id)
            return;
        if (activeUnit != unit)
            gl.ActiveTexture(TextureUnit.Texture0 + unit);
        activeUnit = unit;
        gl.BindTexture(TextureTarget.Texture2D, id);
        bound[unit] = id;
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
        BindId(unit, texture.GpuId);
        if (isNew)
            fixed (byte* pixels = texture.Pixels)
                gl.TexImage2D(TextureTarget.Texture2D, 0, InternalFormat.Rgba8, (uint)texture.Width, (uint)texture.Height, 0, PixelFormat.Rgba, PixelType.UnsignedByte, pixels);
        else if (texture.Pixels is { } changed)
            UploadRows(texture, changed);
        texture.ChangedRows = default;
        if (texture.HasMipmaps)
            gl.GenerateMipmap(TextureTarget.Texture2D);
        texture.GpuVersion = texture.Version;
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

    private void UploadRows(Texture texture, byte[] pixels)
    {
        var (first, end) = texture.ChangedRows;
        var rows = pixels.AsSpan(first * texture.Width * 4, (end - first) * texture.Width * 4);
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
        Send((void*)offset);
        gl.BindBuffer(BufferTargetARB.PixelUnpackBuffer, 0);

        void Send(void* from) =>
            gl.TexSubImage2D(TextureTarget.Texture2D, 0, 0, first, (uint)texture.Width, (uint)(end - first), PixelFormat.Rgba, PixelType.UnsignedByte, from);
    }

    private static long Size(Texture texture) => (long)texture.Width * texture.Height * 4;
}
