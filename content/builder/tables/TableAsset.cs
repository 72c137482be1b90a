namespace Builder.Tables;

/// <summary>A picture, sound, template or animation that the data asks for, and the first table that does.</summary>
public sealed record TableAsset(string Kind, string Name, string AskedBy);
