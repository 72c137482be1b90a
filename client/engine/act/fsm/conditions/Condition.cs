using IM;

namespace Tessel.Conditions;

/// <summary>Something that must hold for a transition.</summary>
public abstract class Condition : ExecutableNode
{
    /// <summary>What it tests.</summary>
    public Node? sceneObject;

    public virtual bool Validate(fNumber deltaTime) => true;
}
