namespace BrixEngine;

/// <summary>Somebody who asks for a way.</summary>
public interface IDetourSender
{
    /// <summary>The kinds of ground that he can cross, as a mask of <see cref="SamplePolyFlags"/>.</summary>
    int GetMotionAilityFlags();
}
