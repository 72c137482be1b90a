namespace BrixEngine.Implement;

/// <summary>What a load is to bring.</summary>
public enum WWWType
{
    AssetBundle = 0,
    Text = 1,
    Audio = 2,
    Byte = 3,

    /// <summary>The finished request itself, which its receiver disposes of.</summary>
    WWW = 4,
}
