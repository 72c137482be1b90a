using Stage;

namespace BrixGame;

/// <summary>Keeps its object upright and turned to the main camera.</summary>
public sealed class BillBoardOnlyY : Behaviour
{
    private Camera? camera;

    protected override void OnStart() => camera = Camera.Main;

    protected override void OnUpdate()
    {
        if (camera)
            Transform.LookAt(camera!.Transform.Position with { Y = Transform.Position.Y });
    }
}
