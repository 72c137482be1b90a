/*
 * Plan takes a sorted queue through two passes. The first adds up the room that vertices, indices
 * and bones need and takes it from the stream. The second walks the draws in order and either
 * gives a draw its own batch or writes its mesh, already placed in the world, into the open joined
 * run. GlDevice then draws the batches, taking the state of each from its first item, so queue and
 * batches must stay unchanged until that is done. Both passes rely on CanJoin giving the same
 * answer, since Append writes without checking the room.
 */
using System.Numerics;
using Silk.NET.OpenGL;

namespace Stage;

/// <summary>Turns a sorted queue into few calls: neighbours that differ only in their mesh and place are joined, their vertices worked out here.</summary>
internal sealed unsafe class GlBatcher : IDisposable
{
    /// <summary>Meshes with more vertices are cheaper to draw by themselves, unless they change often.</summary>
    private const int SmallMesh = 160;

    private readonly GL gl;
    private readonly GlStream stream;
    private readonly GlMeshes meshes;
    /// <summary>
    /// Bone offsets must be multiples of this, because GlDevice binds them as a range of a uniform
    /// buffer.
    /// </summary>
    private readonly int boneAlignment;
    private GlBatch[] batches = new GlBatch[256];
    private int batchCount;
    /// <summary>
    /// The stream's generation for which VertexArray was last described.
    /// </summary>
    private int describedGeneration;
    private GlVertex* vertices;
    private uint* indices;
    /// <summary>
    /// The counts cover what this plan has written; the firsts say where its runs begin in the
    /// stream, in whole vertices and indices, not bytes.
    /// </summary>
    private int vertexCount, indexCount, firstVertex, firstIndex;

    public GlBatcher(GL gl, GlStream stream, GlMeshes meshes)
    {
        (this.gl, this.stream, this.meshes) = (gl, stream, meshes);
        boneAlignment = Math.Max(sizeof(Matrix4x4), gl.GetInteger(GetPName.UniformBufferOffsetAlignment));
        VertexArray = gl.GenVertexArray();
        DescribeStream();
    }

    /// <summary>The vertex array of joined draws.</summary>
    public uint VertexArray { get; }

    /// <summary>Whether anything in the plan hides what lies behind it.</summary>
    public bool HasModels { get; private set; }

    public ReadOnlySpan<GlBatch> Batches => batches.AsSpan(0, batchCount);

    /// <summary>Plans the calls for a sorted queue and writes vertices and bones where the card reads them.</summary>
    /// <param name="ordersAreSheets">Whether every sorting order lies on the lower ones like a sheet, whatever the depths are.</param>
    public void Plan(DrawQueue queue, bool ordersAreSheets)
    {
        MakeRoom(queue);
        batchCount = 0;
        HasModels = false;
        var hidesOthers = false;
        for (var i = 0; i < queue.Count; i++)
        {
            ref readonly var item = ref queue[i];
            // For the first draw hidesOthers is still false, so the queue is never asked for place
            // -1.
            var clearsDepth = ordersAreSheets && hidesOthers && !IsSameSheet(item, queue[i - 1]);
            // After a clear only this draw's own depths count: with a solid draw in order 0 and
            // flat ones in orders 1 and 2, order 1 clears and order 2 need not.
            hidesOthers = !clearsDepth && hidesOthers || item.Material.Shader.WritesDepth;
            HasModels |= item.Material.Shader.WritesDepth;
            if (!CanJoin(item))
            {
                Add(new GlBatch { Item = i, ClearsDepth = clearsDepth, Bones = item.Bones is null ? 0 : AddBones(item.Bones) });
                continue;
            }
            // A clear comes before a whole call, so it has to open a new batch. Likeness is
            // checked against the batch's first draw, whose state is used for all.
            if (clearsDepth || batchCount == 0 || !batches[batchCount - 1].IsJoined || !IsAlike(item, queue[batches[batchCount - 1].Item]))
                Add(new GlBatch { Item = i, IsJoined = true, Start = firstIndex + indexCount, ClearsDepth = clearsDepth });
            var before = indexCount;
            Append(item);
            batches[batchCount - 1].Count += indexCount - before;
        }
        stream.Send();
    }

    public void Dispose() => gl.DeleteVertexArray(VertexArray);

    /// <summary>
    /// A large dynamic mesh joins only with a single part, because Append copies all vertices for
    /// each draw: 1000 vertices in 3 parts would be written as 3000.
    /// </summary>
    private static bool CanJoin(in DrawItem item) =>
        item.Bones is null && item.Material.Shader.Batches
        && (item.Mesh.Count <= SmallMesh || item.Mesh.IsDynamic && item.Mesh.Parts.Length == 1);

    /// <summary>
    /// Mesh, place and tint are not compared, since Append works them into the vertices. Anything
    /// else that changes how a draw looks has to be compared here.
    /// </summary>
    private static bool IsAlike(in DrawItem a, in DrawItem b) =>
        a.Texture == b.Texture && a.Values == b.Values && a.Scissor == b.Scissor
        && a.Lightmap == b.Lightmap && a.LightmapScaleOffset == b.LightmapScaleOffset && a.Material.LooksLike(b.Material);

    private static bool IsSameSheet(in DrawItem a, in DrawItem b) => a.SortingOrder == b.SortingOrder && a.SortingLayer == b.SortingLayer;

    private void Add(in GlBatch batch)
    {
        if (batchCount == batches.Length)
            Array.Resize(ref batches, batchCount * 2);
        batches[batchCount++] = batch;
    }

    private void MakeRoom(DrawQueue queue)
    {
        var (vertexTotal, indexTotal, boneBytes) = (0, 0, 0);
        for (var i = 0; i < queue.Count; i++)
        {
            ref readonly var item = ref queue[i];
            if (CanJoin(item))
            {
                vertexTotal += item.Mesh.Count;
                indexTotal += item.Part.Count > 0 ? item.Part.Count : item.Mesh.Indices.Length;
                continue;
            }
            // The result is dropped here and asked for again when drawing. GlMeshes shares the
            // stream, so this comes before the plan takes its own room.
            meshes.Get(item.Mesh);
            if (item.Bones is { } bones)
                boneBytes += bones.Length * sizeof(Matrix4x4) + boneAlignment;
        }
        // The extra vertex, index and alignment per pose leave space for the gaps that aligning
        // makes: 3 bones at an alignment of 256 count as 192 + 256 bytes.
        stream.Reserve((vertexTotal + 1) * GlVertex.Size + (indexTotal + 1) * sizeof(uint) + boneBytes);
        if (describedGeneration != stream.Generation)
            DescribeStream();
        vertices = stream.Take<GlVertex>(vertexTotal, GlVertex.Size, out var offset);
        firstVertex = offset / GlVertex.Size;
        indices = stream.Take<uint>(indexTotal, sizeof(uint), out offset);
        firstIndex = offset / sizeof(uint);
        vertexCount = indexCount = 0;
    }

    /// <summary>
    /// The vertex array must be bound first, as it records the index buffer and vertex layout. This
    /// bypasses GlState, which GlDevice makes forget its bindings after Plan.
    /// </summary>
    private void DescribeStream()
    {
        gl.BindVertexArray(VertexArray);
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, stream.Buffer);
        gl.BindBuffer(BufferTargetARB.ElementArrayBuffer, stream.Buffer);
        GlMeshes.DescribeVertices(gl);
        describedGeneration = stream.Generation;
    }

    /// <summary>
    /// Copies the pose, since a SkinnedMeshRenderer refills the same array at its next draw, and
    /// returns its place in bytes.
    /// </summary>
    private int AddBones(Matrix4x4[] pose)
    {
        var to = stream.Take<Matrix4x4>(pose.Length, boneAlignment, out var offset);
        pose.CopyTo(new Span<Matrix4x4>(to, pose.Length));
        return offset;
    }

    private void Append(in DrawItem item)
    {
        var mesh = item.Mesh;
        var count = mesh.Count;
        var world = item.World;
        var isTinted = item.Tint is not null;
        var tint = item.Tint is { } color ? (Vector4)color : Vector4.One;
        var (positions, normals, uvs, uvs2, colors) = (mesh.Vertices, mesh.Normals, mesh.Uv, mesh.Uv2, mesh.Colors);
        var forNormals = normals.Length > 0 ? ForNormals(world) : world;
        for (var i = 0; i < count; i++)
        {
            var own = i < colors.Length ? colors[i] : Color32.White;
            vertices[vertexCount + i] = new GlVertex
            {
                Position = Vector3.Transform(positions[i], world),
                Normal = Vector3.TransformNormal(i < normals.Length ? normals[i] : -Vector3.UnitZ, forNormals),
                Uv = i < uvs.Length ? uvs[i] : default,
                Uv2 = i < uvs2.Length ? uvs2[i] : default,
                Color = isTinted ? Times(own, tint) : own,
            };
        }

        var source = item.Part.Count > 0 ? mesh.Indices.AsSpan(item.Part.Start, item.Part.Count) : mesh.Indices;
        var target = indices + indexCount;
        // Indices count from the start of the stream's buffer: with firstVertex 1000 and 8
        // vertices written, the mesh's index 2 becomes 1010.
        var first = (uint)(firstVertex + vertexCount);
        // Mirrored triangles turn their backs; the other way round they face the camera again.
        var (second, third) = world.GetDeterminant() < 0 ? (2, 1) : (1, 2);
        for (var i = 0; i + 2 < source.Length; i += 3)
        {
            target[i] = first + (uint)source[i];
            target[i + 1] = first + (uint)source[i + second];
            target[i + 2] = first + (uint)source[i + third];
        }
        vertexCount += count;
        indexCount += source.Length;
    }

    /// <summary>What keeps normals upright on their surfaces, however unevenly these are stretched.</summary>
    private static Matrix4x4 ForNormals(in Matrix4x4 world) => Matrix4x4.Invert(world, out var inverse) ? Matrix4x4.Transpose(inverse) : world;

    /// <summary>
    /// Adding a half makes the cast round instead of cut: 101 × 0.5 gives 51. The clamp keeps
    /// bright tints from wrapping round, so 255 × 1.5 stays 255.
    /// </summary>
    private static Color32 Times(Color32 color, Vector4 tint)
    {
        var product = Vector4.Clamp(new Vector4(color.R, color.G, color.B, color.A) * tint + new Vector4(0.5f), Vector4.Zero, new Vector4(255));
        return new Color32((byte)product.X, (byte)product.Y, (byte)product.Z, (byte)product.W);
    }
}
