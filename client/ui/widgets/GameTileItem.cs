/*
 * Keeps the object's transform at hand once OnInit has run; until then Transform is null.
 */
using Stage;

namespace BrixGame;

/// <summary>An entry of a <see cref="GameTile"/>.</summary>
[ForScripts]
public class GameTileItem : GameTextComponent
{
    public Transform Transform { get; private set; } = null!;

    protected override void OnInit()
    {
        base.OnInit();
        Transform = sceneObject!.Transform;
    }
}
