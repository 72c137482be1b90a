using System.Numerics;

namespace Stage;

/// <summary>The boxes around many things, laid out so that a ray is tested against several of them at once.</summary>
internal sealed class BoxList
{
    private static readonly int lanes = Vector<float>.Count;
    private float[] minX = [], minY = [], minZ = [], maxX = [], maxY = [], maxZ = [];

    public int Count { get; private set; }

    /// <summary>Makes room for a number of boxes, which are then to be set.</summary>
    public void Resize(int count)
    {
        Count = count;
        var room = (count + lanes - 1) / lanes * lanes;
        if (room <= minX.Length)
            return;
        room *= 2;
        (minX, minY, minZ) = (new float[room], new float[room], new float[room]);
        (maxX, maxY, maxZ) = (new float[room], new float[room], new float[room]);
    }

    public void Set(int index, in Bounds box)
    {
        (minX[index], minY[index], minZ[index]) = (box.Min.X, box.Min.Y, box.Min.Z);
        (maxX[index], maxY[index], maxZ[index]) = (box.Max.X, box.Max.Y, box.Max.Z);
    }

    /// <summary>The first box from an index on that a ray meets within a distance; -1 when there are no more.</summary>
    /// <param name="inverse">The direction as <see cref="RayBox.Invert"/> gives it.</param>
    public int Next(int from, Vector3 origin, Vector3 inverse, float max)
    {
        for (var block = from / lanes * lanes; block < Count; block += lanes)
        {
            var (near, far) = (Vector<float>.Zero, new Vector<float>(max));
            Narrow(minX, maxX, block, origin.X, inverse.X, ref near, ref far);
            Narrow(minY, maxY, block, origin.Y, inverse.Y, ref near, ref far);
            Narrow(minZ, maxZ, block, origin.Z, inverse.Z, ref near, ref far);
            var met = Vector.LessThanOrEqual(near, far);
            if (met == Vector<int>.Zero)
                continue;
            for (var i = Math.Max(from, block); i < Math.Min(block + lanes, Count); i++)
                if (met[i - block] != 0)
                    return i;
        }
        return -1;
    }

    private static void Narrow(float[] min, float[] max, int at, float origin, float inverse, ref Vector<float> near, ref Vector<float> far)
    {
        var a = (new Vector<float>(min, at) - new Vector<float>(origin)) * inverse;
        var b = (new Vector<float>(max, at) - new Vector<float>(origin)) * inverse;
        near = Vector.Max(near, Vector.Min(a, b));
        far = Vector.Min(far, Vector.Max(a, b));
    }
}
