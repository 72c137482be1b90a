namespace Stage;

/// <summary>Brings a scene's lightmaps into the table, behind those that are there, for as long as it is active.</summary>
public sealed class SceneLightmaps : Component
{
    private int firstSlot;

    [TemplateMain]
    public Texture[] Textures { get; set; } = [];

    protected internal override void OnEnable()
    {
        SceneObject.Scene.FirstLightmap = firstSlot = Lightmaps.Table.Count;
        Lightmaps.Table.AddRange(Textures);
    }

    protected internal override void OnDisable()
    {
        // Slots behind these keep their numbers.
        var table = Lightmaps.Table;
        for (var i = 0; i < Textures.Length && firstSlot + i < table.Count; i++)
            if (table[firstSlot + i] == Textures[i])
                table[firstSlot + i] = null;
        while (table is [.., null])
            table.RemoveAt(table.Count - 1);
    }
}
