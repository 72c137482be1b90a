/*
 * Walks every scene from its roots, each object before its children, and so gives a failed play a
 * text that can be searched beside its picture.
 */
using System.Text;
using Stage;

namespace Tests.Playing;

/// <summary>The scene tree as text: a line an object with its path, layer, components and what it shows.</summary>
internal static class SceneText
{
    public static string Write()
    {
        var text = new StringBuilder();
        foreach (var scene in Scenes.All)
        {
            text.AppendLine($"[{scene.Name}]");
            foreach (var root in scene.Roots)
                Write(text, root);
        }
        return text.ToString();
    }

    private static void Write(StringBuilder text, SceneObject thing)
    {
        // Only the object's own switch counts: one that is on below a parent that is off bears no
        // mark.
        text.Append(thing.Path).Append(thing.ActiveSelf ? "" : " (off)").Append($"  {thing.Layer}  ");
        // Disabled components stand in brackets.
        text.AppendJoin(' ', thing.Components.Skip(1).Select(c => c.Enabled ? c.GetType().Name : $"({c.GetType().Name})"));
        if (thing.Get<SpriteRenderer>()?.Sprite is { } sprite)
            text.Append("  ").Append(sprite.Name);
        // Line breaks are written as \n, so that each object keeps to one line.
        if (thing.Get<Text>() is { Content.Length: > 0 } label)
            text.Append($"  \"{label.Content.ReplaceLineEndings("\\n")}\"");
        text.AppendLine();
        foreach (var child in thing.Transform)
            Write(text, child.SceneObject);
    }
}
