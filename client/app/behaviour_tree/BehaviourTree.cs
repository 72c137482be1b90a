namespace BrixGame;

/// <summary>Decides what something does, by running its nodes from the root at a fixed interval.</summary>
public class BehaviourTree(float offset = 0)
{
    private float lastTime = (float)Stage.Time.Now + offset;

    /// <summary>Least seconds between two runs.</summary>
    public float ImpulseInterval { get; set; } = 0.05f;

    /// <summary>Seconds that the tree has been running, without pauses.</summary>
    public float Time { get; private set; }

    public BehaviourTreeNode? Root { get; set; }

    public virtual bool Pause => false;

    public virtual void OnUpdate()
    {
    }

    /// <summary>Runs the tree if its time has come. Time spent in a pause is lost.</summary>
    public void Update(float now)
    {
        var passed = now - lastTime;
        if (passed <= ImpulseInterval)
            return;

        OnUpdate();
        if (!Pause)
        {
            Time += passed;
            Root?.Execute();
        }

        lastTime = now;
    }

    /// <summary>Runs the tree now, whatever the time.</summary>
    public void UpdateOnce()
    {
        OnUpdate();
        Root?.Execute();
    }

    public void Reset() => Time = 0;
}
