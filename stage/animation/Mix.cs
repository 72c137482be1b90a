using System.Numerics;

namespace Stage;

/// <summary>What the playing clips make of one value: a position, a rotation, a scale or a number.</summary>
/// <remarks>Clips of one layer share it by their weights; a lower layer gets what the higher ones leave.</remarks>
internal struct Mix
{
    private Vector4 sum, layerSum;
    private float total, layerWeight;

    public readonly bool HasValue => total > 0;

    public readonly Vector4 Value => sum / total;

    public void Add(Vector4 value, float weight)
    {
        layerSum += value * weight;
        layerWeight += weight;
    }

    /// <summary>Adds a rotation. It and its negative mean the same turn: the one nearer to the others counts.</summary>
    public void AddRotation(Quaternion rotation, float weight)
    {
        var value = new Vector4(rotation.X, rotation.Y, rotation.Z, rotation.W);
        Add(Vector4.Dot(value, layerWeight > 0 ? layerSum : sum) < 0 ? -value : value, weight);
    }

    public void EndLayer()
    {
        if (layerWeight <= 0)
            return;
        var share = MathF.Min(1, layerWeight) * (1 - total);
        sum += layerSum * (share / layerWeight);
        total += share;
        layerSum = default;
        layerWeight = 0;
    }
}
