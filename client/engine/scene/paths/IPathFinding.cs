namespace BrixEngine.Implement;

/// <summary>Holds a navigation mesh and answers questions about it. Points are three numbers in the order z, y, x; a mask of 0 stands for all ground.</summary>
public interface IPathFinding
{
    /// <exception cref="InvalidDataException">The data is damaged.</exception>
    void LoadNavData(ReadOnlySpan<byte> data);

    /// <summary>Finds the shortest way; to an end that cannot be reached, the way to the nearest point that can.</summary>
    /// <param name="path">Its corners one after the other, good until the next search.</param>
    /// <returns>A <see cref="DetourState"/>.</returns>
    int FindNavPath(ReadOnlySpan<float> start, ReadOnlySpan<float> end, int mask, out ReadOnlySpan<float> path);

    /// <summary>Finds where the ground ends on the line, or the line itself does. False, with the start as the hit, when no ground is near the start.</summary>
    bool RayCast(ReadOnlySpan<float> start, ReadOnlySpan<float> end, int mask, Span<float> hit);

    bool IsWalkable(ReadOnlySpan<float> point, int mask);

    /// <summary>The height of the ground above or below the point; 0 where there is none.</summary>
    float GetPolyHeight(ReadOnlySpan<float> point, int mask);
}
