using System.Collections;

namespace Stage;

/// <summary>A value of a template: made anew for every instance where instances must not share it.</summary>
internal abstract class TemplateValue
{
    /// <param name="objects">The objects of the instance, in the order of the template.</param>
    public abstract object? Make(SceneObject[] objects);

    /// <summary>What never changes: numbers, texts, assets.</summary>
    public sealed class Constant(object? value) : TemplateValue
    {
        public override object? Make(SceneObject[] objects) => value;
    }

    /// <summary>Another asset; known before the first instance is made.</summary>
    public sealed class Asset(AssetReference reference) : TemplateValue
    {
        public override object? Make(SceneObject[] objects) => reference.Asset ? reference.Asset : null;
    }

    /// <summary>An object of the same instance, or one of its components.</summary>
    public sealed class Link(int index, Type type) : TemplateValue
    {
        public override object? Make(SceneObject[] objects) => type == typeof(SceneObject) ? objects[index] : objects[index].Get(type);
    }

    /// <summary>A bone of the figure that an object of the instance is.</summary>
    public sealed class Bone(int figure, string name, Type type) : TemplateValue
    {
        public override object? Make(SceneObject[] objects)
        {
            // A figure that hangs on another one may name that one's bones too.
            var bone = objects[figure].FindDeep(name) ?? objects[figure].Parent?.FindDeep(name) ?? throw new InvalidOperationException($"there is no bone \"{name}\"");
            return type == typeof(SceneObject) ? bone : bone.Get(type);
        }
    }

    public sealed class List(Type element, bool isArray, TemplateValue[] items) : TemplateValue
    {
        private readonly Type type = isArray ? element.MakeArrayType() : typeof(List<>).MakeGenericType(element);

        public override object? Make(SceneObject[] objects)
        {
            var list = isArray ? Array.CreateInstance(element, items.Length) : (IList)Activator.CreateInstance(type)!;
            for (var i = 0; i < items.Length; i++)
                if (isArray)
                    list[i] = items[i].Make(objects);
                else
                    list.Add(items[i].Make(objects));
            return list;
        }
    }

    public sealed class Record(Type type, TemplateSetting[] settings) : TemplateValue
    {
        public override object? Make(SceneObject[] objects)
        {
            var record = Activator.CreateInstance(type)!;
            foreach (var setting in settings)
                setting.Member.Set(record, setting.Value.Make(objects));
            return record;
        }
    }
}
