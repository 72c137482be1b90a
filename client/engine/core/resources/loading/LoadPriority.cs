namespace BrixEngine;

/// <summary>How urgent a request is: higher ones load first. Other values than these do as well.</summary>
public enum LoadPriority
{
    Default = 0,
    MostPrior = 20,
    Prior = 10,
    HighPrior = 15,
    PostLoad = -10,
}
