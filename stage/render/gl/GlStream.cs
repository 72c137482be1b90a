using System.Numerics;
using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Stage;

/// <summary>Memory that the graphics card reads while it is mapped here, for what is drawn once: vertices, indices, bones.</summary>
/// <remarks>Writing there costs no call. Three parts take turns, a frame each, so that nothing is overwritten before it was drawn.</remarks>
internal sealed unsafe class GlStream : IDisposable
{
    private const int Parts = 3;

    private readonly GL gl;
    private readonly bool canStayMapped, hasFences;
    private readonly nint[] fences = new nint[Parts];
    private byte* memory;
    private int partSize, part, used, sent;

    /// <param name="isSoftware">Whether the driver works out the vertices itself. It has read everything when it hands over a frame, and asking it costs more than the whole frame.</param>
    public GlStream(GL gl, bool isSoftware)
    {
        (this.gl, hasFences) = (gl, !isSoftware);
        canStayMapped = gl.IsExtensionPresent("GL_ARB_buffer_storage");
        MakeBuffer(1 << 19);
    }

    public uint Buffer { get; private set; }

    /// <summary>How often the buffer was replaced. Its number does not tell: a driver may give the new one that of the old.</summary>
    public int Generation { get; private set; }

    public void BeginFrame()
    {
        if (hasFences)
            fences[part] = gl.FenceSync(SyncCondition.SyncGpuCommandsComplete, SyncBehaviorFlags.None);
        part = (part + 1) % Parts;
        used = sent = part * partSize;
        if (fences[part] == 0)
            return;
        gl.ClientWaitSync(fences[part], SyncObjectMask.Bit, 1_000_000_000);
        gl.DeleteSync(fences[part]);
        fences[part] = 0;
    }

    /// <summary>Whether the bytes fit into what is left for this frame.</summary>
    public bool HasRoom(int bytes) => used + bytes <= (part + 1) * partSize;

    /// <summary>Makes sure that the bytes fit in, in a larger buffer if need be; not between planning draws and drawing them.</summary>
    public void Reserve(int bytes)
    {
        if (HasRoom(bytes))
            return;
        Free();
        MakeBuffer(Math.Max(partSize * 2, bytes * 2));
    }

    /// <summary>Room for some values. They have to be reserved, with up to an alignment for each call.</summary>
    /// <param name="alignment">What the offset is a multiple of.</param>
    public T* Take<T>(int count, int alignment, out int offset) where T : unmanaged
    {
        offset = (used + alignment - 1) / alignment * alignment;
        used = offset + count * sizeof(T);
        return (T*)(memory + offset);
    }

    /// <summary>Before drawing: brings what was written to the card if it cannot see it by itself.</summary>
    public void Send()
    {
        if (!canStayMapped && used > sent)
        {
            gl.BindBuffer(BufferTargetARB.ArrayBuffer, Buffer);
            gl.BufferSubData(BufferTargetARB.ArrayBuffer, sent, (nuint)(used - sent), memory + sent);
        }
        sent = used;
    }

    public void Dispose() => Free();

    private void MakeBuffer(int size)
    {
        partSize = size;
        used = sent = part * partSize;
        Buffer = gl.GenBuffer();
        Generation++;
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, Buffer);
        // Shaders see a whole block of bones behind the last one's place.
        var all = (nuint)(partSize * Parts + GlPrograms.MaxBones * sizeof(Matrix4x4));
        if (!canStayMapped)
        {
            gl.BufferData(BufferTargetARB.ArrayBuffer, all, null, BufferUsageARB.StreamDraw);
            memory = (byte*)NativeMemory.AllocZeroed(all);
            return;
        }
        const uint access = (uint)(MapBufferAccessMask.WriteBit | MapBufferAccessMask.PersistentBit | MapBufferAccessMask.CoherentBit);
        gl.BufferStorage(BufferStorageTarget.ArrayBuffer, all, null, access);
        memory = (byte*)gl.MapBufferRange(BufferTargetARB.ArrayBuffer, 0, all, access);
    }

    private void Free()
    {
        if (!canStayMapped)
            NativeMemory.Free(memory);
        // The card keeps the buffer until it has drawn what is there.
        gl.DeleteBuffer(Buffer);
    }
}
