/*
 * Copies a tree in two passes over a shared map from originals to copies. CopyTree builds all
 * objects and components, not yet awake and under an inactive root, and enters them in the map.
 * CopyValues then sets the members, so a reference within the tree finds its copy whichever was
 * made first. Clone attaches and activates the result last.
 */
using System.Collections;
using System.Collections.Concurrent;

namespace Stage;

/// <summary>Copies trees of objects with all component values.</summary>
internal static class Cloner
{
    /// <summary>
    /// Remembers for each type whether it bears TemplateRecordAttribute, to spare the reflection on
    /// later values; concurrent, as all callers share it.
    /// </summary>
    private static readonly ConcurrentDictionary<Type, bool> records = new();

    public static SceneObject Clone(SceneObject original, SceneObject? parent, bool keepWorld)
    {
        var copies = new Dictionary<StageObject, StageObject>();
        var copy = CopyTree(original, null, copies);
        CopyValues(copies);
        copy.Name = original.Name + "(Clone)";
        // Alive only now: every component finds its values and its neighbours.
        copy.Transform.SetParent(parent?.Transform, keepWorld);
        copy.SetActive(original.ActiveSelf);
        return copy;
    }

    private static SceneObject CopyTree(SceneObject original, SceneObject? parent, Dictionary<StageObject, StageObject> copies)
    {
        // The root stays inactive until everything below it is there.
        var copy = new SceneObject(original.Name, parent, active: parent is not null && original.ActiveSelf, rect: original.Rect is not null)
        {
            Layer = original.Layer,
            Tag = original.Tag,
            IsStatic = original.IsStatic,
        };
        copies[original] = copy;
        copies[original.Transform] = copy.Transform;
        // Index 0 is the Transform, which comes with the new object and is mapped above. The
        // others are added in the same order as in the original.
        for (var i = 1; i < original.Components.Count; i++)
        {
            var component = original.Components[i];
            copies[component] = copy.Add((Component)Activator.CreateInstance(component.GetType())!, wake: false);
        }
        foreach (var child in original.Transform)
            CopyTree(child.SceneObject, copy, copies);
        return copy;
    }

    private static void CopyValues(Dictionary<StageObject, StageObject> copies)
    {
        foreach (var (from, to) in copies)
        {
            // The map also holds the objects themselves, whose values CopyTree has set already.
            // Transforms are components and get theirs here.
            if (from is not Component)
                continue;
            foreach (var member in TemplateMembers.Of(from.GetType()).All)
                member.Set(to, member.IsPlain ? member.Get(from) : CopyValue(member.Get(from), copies));
            if (from is Renderer renderer)
                ((Renderer)to).CopyLent(renderer);
        }
    }

    /// <summary>References into the original tree turn to the copy; lists, arrays and records are copied, other things are shared.</summary>
    private static object? CopyValue(object? value, Dictionary<StageObject, StageObject> copies)
    {
        switch (value)
        {
            // A material owned by a renderer of this tree is duplicated for that renderer's copy.
            // One without an owner, or with an owner outside the tree, is not duplicated here.
            case Material { Owner: { } owner } own when copies.TryGetValue(owner, out var heir):
                return new Material(own) { Owner = (Renderer)heir };
            case StageObject thing:
                // What is not in the map lies outside the tree and is shared with the original.
                return copies.GetValueOrDefault(thing, thing);
            case Array array:
                var copy = (Array)array.Clone();
                // Array.Clone is enough for primitive elements; others may be references into the
                // tree, or lists and records that need copies of their own.
                if (!array.GetType().GetElementType()!.IsPrimitive)
                    for (var i = 0; i < copy.Length; i++)
                        copy.SetValue(CopyValue(copy.GetValue(i), copies), i);
                return copy;
            case IList list:
                var items = (IList)Activator.CreateInstance(list.GetType())!;
                foreach (var item in list)
                    items.Add(CopyValue(item, copies));
                return items;
            // Only types with the attribute are copied member by member; other values fall to the
            // default and are passed on as they are.
            case not null when records.GetOrAdd(value.GetType(), static type => Attribute.IsDefined(type, typeof(TemplateRecordAttribute))):
                var record = Activator.CreateInstance(value.GetType())!;
                foreach (var member in TemplateMembers.Of(value.GetType()).All)
                    member.Set(record, member.IsPlain ? member.Get(value) : CopyValue(member.Get(value), copies));
                return record;
            default:
                return value;
        }
    }
}
