/*
 * Blends what clips add to one component number: Add collects, EndLayer closes a layer, Write
 * stores the blend, WriteAdditive puts changes on top, and Clear empties the mix.
 */
using System.Numerics;

namespace Stage;

/// <summary>A number of a component that a player's clips change.</summary>
internal sealed class ValueTarget(Component component, NumberMember member)
{
    private readonly float rest = member.Get(component);
    private Mix mix;

    public Component Component { get; } = component;

    public NumberMember Member { get; } = member;

    public void Add(float value, float weight) => mix.Add(new Vector4(value), weight);

    public void EndLayer() => mix.EndLayer();

    public void Write()
    {
        if (mix.HasValue)
            Member.Set(Component, mix.Value.X);
    }

    public void WriteAdditive(float change)
    {
        Member.Set(Component, (mix.HasValue ? Member.Get(Component) : rest) + change);
        if (mix.HasValue)
            return;
        // Marks the mix as filled, so the next change builds on the number just written, not on
        // rest.
        mix.Add(Vector4.One, 1);
        mix.EndLayer();
    }

    public void Clear() => mix = default;
}
