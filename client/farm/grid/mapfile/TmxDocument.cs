using System.Xml;
using System.Xml.Linq;

namespace Plotmere;

/// <summary>A file of the map editor.</summary>
public abstract class TmxDocument
{
    /// <summary>The folder of the file; empty for a map that was read from a stream.</summary>
    public string TmxDirectory { get; private protected init; } = "";

    /// <summary>Older files name a document type; it is neither needed nor fetched.</summary>
    private protected static XDocument ReadXml(Stream stream)
    {
        using var reader = XmlReader.Create(stream, new XmlReaderSettings { DtdProcessing = DtdProcessing.Ignore, XmlResolver = null });
        return XDocument.Load(reader);
    }
}
