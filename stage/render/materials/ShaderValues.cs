/*
 * Keeps shader values as pairs of property and value in three lists, for vectors, textures and
 * matrices. Set goes through Put, which replaces the property's pair or appends one; TryGet and
 * Has go through Find, which walks a list from its start. The lists know nothing of each other, so
 * one property can have a value in several of them at once.
 */
using System.Numerics;
using System.Runtime.InteropServices;

namespace Stage;

/// <summary>Values for shader properties: those of a material, of one renderer, or of all shaders.</summary>
public sealed class ShaderValues
{
    // Materials have a handful of values: a walk over a short list beats a dictionary.
    private readonly List<(int Property, Vector4 Value)> vectors = [];
    private readonly List<(int Property, Texture? Value)> textures = [];
    private readonly List<(int Property, Matrix4x4 Value)> matrices = [];

    /// <summary>Grows with every change.</summary>
    public int Version { get; private set; }

    /// <summary>
    /// A float takes the x of a vector with 0 elsewhere: 0.5 is read back as (0.5, 0, 0, 0), and a
    /// vector set later under the same property replaces it.
    /// </summary>
    public void Set(int property, float value) => Set(property, new Vector4(value, 0, 0, 0));

    public void Set(int property, Vector4 value) => Put(vectors, property, value);

    public void Set(int property, Texture? value) => Put(textures, property, value);

    public void Set(int property, in Matrix4x4 value) => Put(matrices, property, value);

    public bool TryGet(int property, out Vector4 value) => Find(vectors, property, out value);

    /// <summary>
    /// A texture that was set to null still counts as present: the result is true and the value
    /// null.
    /// </summary>
    public bool TryGet(int property, out Texture? value) => Find(textures, property, out value);

    public bool TryGet(int property, out Matrix4x4 value) => Find(matrices, property, out value);

    public bool Has(int property) => Find(vectors, property, out _) || Find(textures, property, out _) || Find(matrices, property, out _);

    /// <summary>Whether both hold the same values, as copies do.</summary>
    public bool SameAs(ShaderValues other) => this == other
        || CollectionsMarshal.AsSpan(vectors).SequenceEqual(CollectionsMarshal.AsSpan(other.vectors))
        && CollectionsMarshal.AsSpan(textures).SequenceEqual(CollectionsMarshal.AsSpan(other.textures))
        && CollectionsMarshal.AsSpan(matrices).SequenceEqual(CollectionsMarshal.AsSpan(other.matrices));

    public void CopyFrom(ShaderValues other)
    {
        // Clear also raises Version, so even a copy of an empty set counts as a change.
        Clear();
        vectors.AddRange(other.vectors);
        textures.AddRange(other.textures);
        matrices.AddRange(other.matrices);
    }

    public void Clear()
    {
        vectors.Clear();
        textures.Clear();
        matrices.Clear();
        Version++;
    }

    private static bool Find<T>(List<(int Property, T Value)> list, int property, out T value)
    {
        for (var i = 0; i < list.Count; i++)
        {
            if (list[i].Property != property)
                continue;
            value = list[i].Value;
            return true;
        }
        value = default!;
        return false;
    }

    private void Put<T>(List<(int Property, T Value)> list, int property, T value)
    {
        Version++;
        for (var i = 0; i < list.Count; i++)
        {
            if (list[i].Property != property)
                continue;
            // Replacing in place keeps one pair for each property, which lets Find stop at its
            // first hit, and keeps the order that SameAs compares.
            list[i] = (property, value);
            return;
        }
        list.Add((property, value));
    }
}
