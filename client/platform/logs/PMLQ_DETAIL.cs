namespace BrixGame;

/// <summary>What became of a step.</summary>
public enum PMLQ_DETAIL
{
    begin = 0,
    fail = 1,
    cancel = 2,
    end = 3,
}
