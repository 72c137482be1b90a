namespace Stage;

/// <summary>Values that stand in a file of their own, as the curves of a camera ride.</summary>
/// <remarks>An ".asset" file names the class and gives the values as templates do: <c>{ "CameraRide": { "Length": 4 } }</c>.</remarks>
public abstract class DataAsset : StageObject
{
    internal static Func<StageObject> Read(AssetFile file)
    {
        var data = DataNode.Parse(file.Bytes, file.Source);
        if (data.Members is not { Count: 1 } || ComponentTypes.FindData(data.Members.GetAt(0).Key) is not { } type)
            throw new AssetException(data.Place, $"there is no kind of data \"{data.Members.Keys.FirstOrDefault()}\"");
        var values = new TemplateValues([], file.Problems);
        var settings = values.ReadMembers(type, data.Members.GetAt(0).Value, -1);
        file.Needs.AddRange(values.Assets);
        return () =>
        {
            var asset = (DataAsset)Activator.CreateInstance(type)!;
            asset.Name = file.Name;
            foreach (var setting in settings)
                setting.Member.Set(asset, setting.Value.Make([]));
            return asset;
        };
    }
}
