using Stage;

namespace BrixEngine;

/// <summary>The camera by which the player sees the scene.</summary>
public interface IBrixCamera
{
    /// <summary>The camera in use. Another one replaces it, and its object dies.</summary>
    Camera Camera { get; set; }

    /// <summary>Another scene has brought another camera.</summary>
    Action<Camera>? OnMainCameraReseted { get; set; }
}
