using System.Numerics;
using Stage;

namespace BrixGame;

/// <summary>Shows the border of the farm's map in place of its land.</summary>
[ClientGmDisplayName("显示地图边框")]
public sealed class ShowLimitMap : ClientGmObject
{
    private static readonly Vector3 mapsMiddle = new(20.48f, -20.48f, 0);

    public override void Do()
    {
        var limit = new SceneObject("MapLimit");
        (limit.Transform.Position, limit.Transform.LocalScale) = (mapsMiddle, new Vector3(2));
        limit.Add<SpriteRenderer>().Sprite = BuiltIn.Load<Texture>("mapLimit") is { } border ? new Sprite(border) : null;
        SceneObject.Find("Terrain")?.SetActive(false);
    }
}
