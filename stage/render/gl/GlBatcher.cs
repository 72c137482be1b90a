using System.Numerics;
using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Stage;

/// <summary>Turns a sorted queue into few calls: neighbours that differ only in their mesh and place are joined, their vertices worked out here.</summary>
internal sealed unsafe class GlBatcher
{
    /// <summary>Meshes with more vertices are cheaper to draw by themselves.</summary>
    private const int SmallMesh = 160;

    private readonly GL gl;
    private readonly int boneAlignment;
    private readonly uint vertexBuffer, indexBuffer;
    private GlVertex[] vertices = new GlVertex[4096];
    private uint[] indices = new uint[8192];
    private Matrix4x4[] bones = new Matrix4x4[1024];
    private GlBatch[] batches = new GlBatch[256];
    private int vertexCount, indexCount, boneCount, batchCount;

    public GlBatcher(GL gl)
    {
        this.gl = gl;
        boneAlignment = Math.Max(1, gl.GetInteger(GetPName.UniformBufferOffsetAlignment) / sizeof(Matrix4x4));
        VertexArray = gl.GenVertexArray();
        vertexBuffer = gl.GenBuffer();
        indexBuffer = gl.GenBuffer();
        BoneBuffer = gl.GenBuffer();
        gl.BindVertexArray(VertexArray);
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, vertexBuffer);
        gl.BindBuffer(BufferTargetARB.ElementArrayBuffer, indexBuffer);
        GlMeshes.DescribeVertices(gl);
    }

    /// <summary>The vertex array of joined draws.</summary>
    public uint VertexArray { get; }

    public uint BoneBuffer { get; }

    public ReadOnlySpan<GlBatch> Batches => batches.AsSpan(0, batchCount);

    /// <summary>Plans the calls for a sorted queue and brings vertices and bones to the card.</summary>
    /// <param name="ordersAreSheets">Whether every sorting order lies on the lower ones like a sheet, whatever the depths are.</param>
    public void Plan(DrawQueue queue, bool ordersAreSheets)
    {
        vertexCount = indexCount = boneCount = batchCount = 0;
        var hidesOthers = false;
        for (var i = 0; i < queue.Count; i++)
        {
            ref readonly var item = ref queue[i];
            var clearsDepth = ordersAreSheets && hidesOthers && !IsSameSheet(item, queue[i - 1]);
            hidesOthers = !clearsDepth && hidesOthers || WritesDepth(item.Material.Shader);
            if (!CanJoin(item))
                Add(new GlBatch { Item = i, ClearsDepth = clearsDepth, Bones = item.Bones is null ? 0 : AddBones(item.Bones) });
            else
            {
                if (clearsDepth || batchCount == 0 || !batches[batchCount - 1].IsJoined || !IsAlike(item, queue[batches[batchCount - 1].Item]))
                    Add(new GlBatch { Item = i, IsJoined = true, Start = indexCount, ClearsDepth = clearsDepth });
                Append(item);
                batches[batchCount - 1].Count = indexCount - batches[batchCount - 1].Start;
            }
        }
        Upload();
    }

    public void Dispose()
    {
        gl.DeleteVertexArray(VertexArray);
        gl.DeleteBuffer(vertexBuffer);
        gl.DeleteBuffer(indexBuffer);
        gl.DeleteBuffer(BoneBuffer);
    }

    private static bool CanJoin(in DrawItem item) => item.Bones is null && item.Mesh.Count <= SmallMesh && item.Material.Shader.Batches;

    private static bool IsAlike(in DrawItem a, in DrawItem b) =>
        a.Material == b.Material && a.Texture == b.Texture && a.Values == b.Values && a.Scissor == b.Scissor;

    private static bool IsSameSheet(in DrawItem a, in DrawItem b) => a.SortingOrder == b.SortingOrder && a.SortingLayer == b.SortingLayer;

    private static bool WritesDepth(Shader shader)
    {
        foreach (var pass in shader.Passes)
            if (pass.Depth == DepthMode.Write)
                return true;
        return false;
    }

    private void Add(in GlBatch batch)
    {
        if (batchCount == batches.Length)
            Array.Resize(ref batches, batchCount * 2);
        batches[batchCount++] = batch;
    }

    private int AddBones(Matrix4x4[] pose)
    {
        var start = (boneCount + boneAlignment - 1) / boneAlignment * boneAlignment;
        boneCount = start + pose.Length;
        if (boneCount > bones.Length)
            Array.Resize(ref bones, boneCount * 2);
        pose.CopyTo(bones, start);
        return start * sizeof(Matrix4x4);
    }

    private void Append(in DrawItem item)
    {
        var mesh = item.Mesh;
        var count = mesh.Count;
        if (vertexCount + count > vertices.Length)
            Array.Resize(ref vertices, vertices.Length * 2);
        var part = item.Part.Count > 0 ? item.Part : new MeshPart(0, mesh.Indices.Length);
        while (indexCount + part.Count > indices.Length)
            Array.Resize(ref indices, indices.Length * 2);

        var world = item.World;
        var tint = item.Tint is { } color ? (Vector4)color : Vector4.One;
        var isTinted = item.Tint is not null;
        var isMirrored = world.GetDeterminant() < 0;
        var (positions, normals, uvs, uvs2, colors) = (mesh.Vertices, mesh.Normals, mesh.Uv, mesh.Uv2, mesh.Colors);
        for (var i = 0; i < count; i++)
        {
            ref var vertex = ref vertices[vertexCount + i];
            vertex.Position = Vector3.Transform(positions[i], world);
            vertex.Normal = Vector3.TransformNormal(i < normals.Length ? normals[i] : -Vector3.UnitZ, world);
            vertex.Uv = i < uvs.Length ? uvs[i] : default;
            vertex.Uv2 = i < uvs2.Length ? uvs2[i] : default;
            var own = i < colors.Length ? colors[i] : Color32.White;
            vertex.Color = isTinted ? Times(own, tint) : own;
        }
        var source = mesh.Indices.AsSpan(part.Start, part.Count);
        var target = indices.AsSpan(indexCount, part.Count);
        for (var i = 0; i < source.Length; i++)
            target[i] = (uint)(source[i] + vertexCount);
        if (isMirrored)
            // Mirrored triangles turn their backs; the other way round they face the camera again.
            for (var i = 0; i + 2 < target.Length; i += 3)
                (target[i + 1], target[i + 2]) = (target[i + 2], target[i + 1]);
        vertexCount += count;
        indexCount += part.Count;
    }

    private static Color32 Times(Color32 color, Vector4 tint)
    {
        var product = Vector4.Clamp(new Vector4(color.R, color.G, color.B, color.A) * tint + new Vector4(0.5f), Vector4.Zero, new Vector4(255));
        return new Color32((byte)product.X, (byte)product.Y, (byte)product.Z, (byte)product.W);
    }

    private void Upload()
    {
        if (vertexCount > 0)
        {
            gl.BindVertexArray(VertexArray);
            gl.BindBuffer(BufferTargetARB.ArrayBuffer, vertexBuffer);
            gl.BufferData(BufferTargetARB.ArrayBuffer, (ReadOnlySpan<GlVertex>)vertices.AsSpan(0, vertexCount), BufferUsageARB.StreamDraw);
            gl.BufferData(BufferTargetARB.ElementArrayBuffer, (ReadOnlySpan<uint>)indices.AsSpan(0, indexCount), BufferUsageARB.StreamDraw);
        }
        if (boneCount > 0)
        {
            // The block in the shader is always 256 bones long: the buffer has to reach that far behind the last pose.
            var needed = boneCount + GlPrograms.MaxBones;
            if (needed > bones.Length)
                Array.Resize(ref bones, needed * 2);
            gl.BindBuffer(BufferTargetARB.UniformBuffer, BoneBuffer);
            gl.BufferData(BufferTargetARB.UniformBuffer, (nuint)(needed * sizeof(Matrix4x4)), null, BufferUsageARB.StreamDraw);
            gl.BufferSubData(BufferTargetARB.UniformBuffer, 0, (ReadOnlySpan<Matrix4x4>)bones.AsSpan(0, boneCount));
        }
    }
}
