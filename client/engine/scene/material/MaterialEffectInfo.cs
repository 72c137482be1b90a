using System.Numerics;
using Stage;

namespace BrixEngine;

/// <summary>Another look for all models of an entity: a shader, its values, and what is taken over from the materials that it hides.</summary>
[BrixGame.ForScripts]
public struct MaterialEffectInfo
{
    /// <summary>Textures that effects may name without bringing them, by the name of the property.</summary>
    public static readonly Dictionary<string, Texture> ReplaceTextureDic = [];

    /// <summary>Unique on an entity.</summary>
    public string name;

    public string shaderName;

    /// <summary>When given, materials of other shaders stay.</summary>
    public string? sourceShaderName;

    public string? behaviourName;

    public Dictionary<string, Color>? materialColorParamDic;
    public Dictionary<string, Vector4>? materialVectorParamDic;

    /// <summary>An entry without a texture takes the one of <see cref="ReplaceTextureDic"/>.</summary>
    public Dictionary<string, Texture?>? materialTextureParamDic;

    public Dictionary<string, float>? materialFloatParamDic;
    public Dictionary<string, int>? materialIntParamDic;
    public Dictionary<string, Texture?>? materialCubeMapParamDic;

    /// <summary>This and the next three: properties that are copied from each base material that has them.</summary>
    public List<string>? materialCopyColorParamDic;

    public List<string>? materialCopyTextureParamDic;
    public List<string>? materialCopyFloatParamDic;
    public List<string>? materialCopyIntParamDic;
}
