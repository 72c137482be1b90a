/*
 * Empties the stage's shared static state holder by holder: the scenes go before the graveyard,
 * since destroying an object can queue it there to be freed, and the optional clock is passed on
 * to the time.
 */
namespace Stage;

/// <summary>Brings the whole stage back to its beginning.</summary>
internal static class StageReset
{
    public static void Run(IClock? clock = null)
    {
        SceneLoader.Clear();
        Scenes.Reset();
        Assets.Clear();
        Graveyard.Bury();
        Behaviours.Clear();
        Routines.Clear();
        DelayedCalls.Clear();
        Triggers.Clear();
        Tasks.Clear();
        LayoutQueue.Clear();
        Shader.Globals.Clear();
        GlobalKeywords.Clear();
        Lighting.Reset();
        Rendering.Brightness = 1;
        Lightmaps.Table.Clear();
        Pointers.Reset();
        TintFades.Clear();
        Time.Reset(clock);
        Input.Reset();
    }
}
