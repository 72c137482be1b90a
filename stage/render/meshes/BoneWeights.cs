namespace Stage;

/// <summary>The bones that move a vertex, heaviest first, and their shares, which add up to 1.</summary>
public readonly record struct BoneWeights(byte Bone0, byte Bone1, byte Bone2, byte Bone3, float Weight0, float Weight1 = 0, float Weight2 = 0, float Weight3 = 0);
