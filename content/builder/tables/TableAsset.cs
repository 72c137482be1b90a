namespace Builder.Tables;

/// <summary>A picture, sound, template or animation that the data asks for, and the file, line and column that does so first.</summary>
public sealed record TableAsset(string Kind, string Name, string AskedBy);
