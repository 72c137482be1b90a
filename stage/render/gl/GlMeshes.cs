/*
 * Gives each mesh that is asked for a vertex array and buffers on the card, and refreshes them
 * when the mesh's version moves on. Get interleaves the separate vertex data in a shared array,
 * uploads vertices and indices, and adds another buffer for bone weights if there are some. Static
 * data goes straight into its buffer, while dynamic data passes through the GlStream and is copied
 * on the card. The ids are kept on the mesh itself until Free deletes them.
 */
using System.Numerics;
using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Stage;

/// <summary>The meshes that have buffers of their own on the graphics card.</summary>
internal sealed unsafe class GlMeshes(GL gl, GlStream stream)
{
    private GlVertex[] buffer = new GlVertex[1024];

    public int Count { get; private set; }

    /// <summary>Brings the mesh to the card when it is new or has changed, and answers its vertex array.</summary>
    /// <remarks>Changed meshes are brought while draws are planned, see <see cref="GlStream.Reserve"/>.</remarks>
    public uint Get(Mesh mesh)
    {
        if (mesh.GpuId == 0)
        {
            mesh.GpuId = gl.GenVertexArray();
            mesh.GpuVertices = gl.GenBuffer();
            mesh.GpuIndices = gl.GenBuffer();
            Count++;
        }
        else if (mesh.GpuVersion == mesh.Version)
            return mesh.GpuId;

        // The vertex array records the attribute layout and the index buffer's binding, so it has
        // to be bound before the uploads.
        gl.BindVertexArray(mesh.GpuId);
        // Vertices come before DescribeVertices because the attribute pointers take whatever
        // buffer is bound to ArrayBuffer at that moment.
        Upload(BufferTargetARB.ArrayBuffer, mesh.GpuVertices, Interleave(mesh), mesh.IsDynamic);
        DescribeVertices(gl);
        Upload(BufferTargetARB.ElementArrayBuffer, mesh.GpuIndices, (ReadOnlySpan<int>)mesh.Indices, mesh.IsDynamic);
        if (mesh.Weights.Length > 0)
            UploadWeights(mesh);
        mesh.GpuVersion = mesh.Version;
        return mesh.GpuId;
    }

    public void Free(Mesh mesh)
    {
        // A second call ends here, so Count goes down once for each mesh.
        if (mesh.GpuId == 0)
            return;
        gl.DeleteVertexArray(mesh.GpuId);
        gl.DeleteBuffer(mesh.GpuVertices);
        gl.DeleteBuffer(mesh.GpuIndices);
        gl.DeleteBuffer(mesh.GpuWeights);
        mesh.GpuId = mesh.GpuVertices = mesh.GpuIndices = mesh.GpuWeights = 0;
        mesh.GpuVersion = -1;
        Count--;
    }

    /// <summary>Tells the bound vertex array how the bound buffer's vertices lie.</summary>
    public static void DescribeVertices(GL gl)
    {
        // Floats and byte offsets: 3 floats fill bytes 0 to 11, the next 3 fill 12 to 23, then two
        // pairs reach 39, and the colour starts at 40. This must match GlVertex.
        ReadOnlySpan<(int Size, int Offset)> parts = [(3, 0), (3, 12), (2, 24), (2, 32)];
        for (var i = 0; i < parts.Length; i++)
        {
            gl.EnableVertexAttribArray((uint)i);
            gl.VertexAttribPointer((uint)i, parts[i].Size, VertexAttribPointerType.Float, false, GlVertex.Size, (void*)parts[i].Offset);
        }
        gl.EnableVertexAttribArray(4);
        gl.VertexAttribPointer(4, 4, VertexAttribPointerType.UnsignedByte, true, GlVertex.Size, (void*)40);
    }

    /// <summary>Fills a buffer, and leaves it bound.</summary>
    private void Upload<T>(BufferTargetARB target, uint id, ReadOnlySpan<T> data, bool isDynamic) where T : unmanaged
    {
        if (!isDynamic)
        {
            gl.BindBuffer(target, id);
            gl.BufferData(target, data, BufferUsageARB.StaticDraw);
            return;
        }
        // Through the shared memory the driver needs not wait for what it still has to draw.
        var bytes = data.Length * sizeof(T);
        // Take rounds the offset up to a multiple of 4, which wastes at most 3 bytes; the extra 4
        // cover that.
        stream.Reserve(bytes + 4);
        data.CopyTo(new Span<T>(stream.Take<T>(data.Length, 4, out var offset), data.Length));
        stream.Send();
        // Only now: a stream that grows or sends binds its own buffer.
        gl.BindBuffer(target, id);
        // Fresh storage without data lets the driver keep the old contents for draws still
        // pending; the copy below fills it.
        gl.BufferData(target, (nuint)bytes, null, BufferUsageARB.DynamicDraw);
        gl.BindBuffer(BufferTargetARB.CopyReadBuffer, stream.Buffer);
        gl.CopyBufferSubData(CopyBufferSubDataTarget.CopyReadBuffer, (CopyBufferSubDataTarget)target, offset, 0, (nuint)bytes);
    }

    private void UploadWeights(Mesh mesh)
    {
        if (mesh.GpuWeights == 0)
            mesh.GpuWeights = gl.GenBuffer();
        // Only the third weight is tested, so a fourth must not be set without it.
        mesh.NeedsFourBones = Array.Exists(mesh.Weights, static w => w.Weight2 > 0);
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, mesh.GpuWeights);
        gl.BufferData(BufferTargetARB.ArrayBuffer, (ReadOnlySpan<BoneWeights>)mesh.Weights, BufferUsageARB.StaticDraw);
        var size = (uint)sizeof(BoneWeights);
        gl.EnableVertexAttribArray(5);
        // The integer variant hands bone numbers to the shader unconverted.
        gl.VertexAttribIPointer(5, 4, VertexAttribIType.UnsignedByte, size, (void*)Marshal.OffsetOf<BoneWeights>("<Bone0>k__BackingField"));
        gl.EnableVertexAttribArray(6);
        gl.VertexAttribPointer(6, 4, VertexAttribPointerType.Float, false, size, (void*)Marshal.OffsetOf<BoneWeights>("<Weight0>k__BackingField"));
    }

    private ReadOnlySpan<GlVertex> Interleave(Mesh mesh)
    {
        var count = mesh.Count;
        // Growth at least doubles: from 1024, a mesh of 1500 vertices makes it 2048, one of 5000
        // makes it 5000.
        if (buffer.Length < count)
            buffer = new GlVertex[Math.Max(count, buffer.Length * 2)];
        for (var i = 0; i < count; i++)
            buffer[i] = new GlVertex
            {
                Position = mesh.Vertices[i],
                Normal = i < mesh.Normals.Length ? mesh.Normals[i] : -Vector3.UnitZ,
                Uv = i < mesh.Uv.Length ? mesh.Uv[i] : default,
                Uv2 = i < mesh.Uv2.Length ? mesh.Uv2[i] : default,
                Color = i < mesh.Colors.Length ? mesh.Colors[i] : Color32.White,
            };
        // This is a view of the shared array, valid until the next call overwrites it.
        return buffer.AsSpan(0, count);
    }
}
