using System.Xml.Linq;

namespace Plotmere;

/// <summary>Parts of the map file that must be there. What is missing is named in the error.</summary>
internal static class TmxElements
{
    public static XAttribute Required(this XElement element, string name) =>
        element.Attribute(name) ?? throw new FormatException($"The map's element \"{element.Name}\" has no attribute \"{name}\".");

    public static XElement RequiredChild(this XContainer parent, string name) =>
        parent.Element(name) ?? throw new FormatException($"The map has no element \"{name}\" where one must be.");
}
