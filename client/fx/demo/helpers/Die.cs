using Stage;

namespace BrixGame;

/// <summary>Marks a figure of a test scene that may die. It changes nothing in its look.</summary>
public sealed class Die : Behaviour
{
    public float alpha;

    public void SetColor()
    {
    }

    public void ResetColor()
    {
    }

    protected override void OnStart() => alpha = 1;
}
