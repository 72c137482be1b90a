using System.Xml.Linq;

namespace Plotmere;

/// <summary>Named texts that the map's author has added to a layer.</summary>
public sealed class PropertyDict : Dictionary<string, string>
{
    public PropertyDict(XContainer? properties)
    {
        foreach (var property in properties?.Elements("property") ?? [])
            Add(property.Required("name").Value, property.Attribute("value")?.Value ?? property.Value);
    }
}
