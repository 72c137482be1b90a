using System.Numerics;
using Stage;

namespace BrixEngine;

/// <summary>Remembers where a streamed cell of a terrain belongs.</summary>
public sealed class BigTerrainXSetting : Behaviour
{
    /// <summary>In the world.</summary>
    public Vector3 selfPos;

    /// <summary>Degrees, against its parent.</summary>
    public Vector3 selfAngle;

    /// <summary>Asks for <see cref="SaveSettings"/> in the next frame.</summary>
    public bool save;

    /// <summary>Asks for <see cref="LoadSettings"/> in the next frame.</summary>
    public bool load;

    public void SaveSettings() => (selfPos, selfAngle) = (Transform.Position, Transform.LocalEuler);

    public void LoadSettings() => (Transform.Position, Transform.LocalEuler) = (selfPos, selfAngle);

    protected override void OnUpdate()
    {
        if (save)
            SaveSettings();
        if (load)
            LoadSettings();

        save = load = false;
    }
}
