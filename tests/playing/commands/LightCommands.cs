using Stage;
using Tests.LightFace;

namespace Tests.Playing;

/// <summary>Watches the light of a level.</summary>
internal sealed class LightCommands(PlaySession session)
{
    private const float Flash = 1.15f;

    /// <summary>Within so many seconds, the whole picture must get much brighter for a moment.</summary>
    [Command(1)]
    public void Flickers(PlayLine line)
    {
        var (usual, end) = (Brightness(), Time.Now + line.Value(0));
        while (Time.Now < end)
        {
            session.Frame();
            // Only what promises a flash is worth drawing.
            if (LitScene.Global("_LightFaceScale").X > Flash && Brightness() > usual * Flash)
                return;
        }

        throw line.Fault("the picture stayed as it was");
    }

    private static double Brightness() => Rendering.Read(Rendering.Screen!).Where(static (_, i) => i % 4 != 3).Average(static channel => channel);
}
