namespace BrixEngine.Implement;

/// <summary>Where a time lies among keys.</summary>
public enum BrixCurveFindIndexResults
{
    FailedNoKeyFrame,
    BeforeAllKeyFrame,
    AfterAllKeyFrame,
    ExactMatchFrame,
    Between2Frames,
}
