/*
 * Forwards every call to the shared TemplatePool.Inst and keeps no state itself, so callers here
 * and direct users of that pool work on the same instances.
 */
using System.Numerics;
using BrixGame;
using Stage;

namespace Utils;

/// <summary>The short way to the one <see cref="TemplatePool"/>.</summary>
[ForScripts]
public static class TemplatePoolHelper
{
    /// <summary>
    /// T is inferred from the template, so callers get its component type back without a cast.
    /// </summary>
    public static T Spawn<T>(T template, Vector3 position = default, Quaternion rotation = default)
        where T : Component => TemplatePool.Inst.Spawn(template, position, rotation);

    public static void Recycle(Component instance) => TemplatePool.Inst.Recycle(instance);

    public static int Count(Component template) => TemplatePool.Inst.Count(template);

    public static Queue<Component> getObjectsByTemplate(Component template) => TemplatePool.Inst.getObjectsByTemplate(template);

    public static void Clear() => TemplatePool.Inst.Clear();
}
