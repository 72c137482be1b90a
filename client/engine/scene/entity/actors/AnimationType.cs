namespace BrixEngine;

/// <summary>The movements that every actor is expected to have, each as a clip of its name in lower case.</summary>
public enum AnimationType
{
    Stand = 0,
    Run = 1,
    Birth = 2,
    Hit = 3,
    Attack1 = 4,
    Attack2 = 5,
}
