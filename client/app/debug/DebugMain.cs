using System.Collections;
using Stage;

namespace BrixGame;

/// <summary>For developers: shows the login panel out of a bundle that they have just built, for two seconds.</summary>
public sealed class DebugMain : Behaviour
{
    private const string Panel = "LoginPanel";

    protected override void OnStart() => StartRoutine(TestCode());

    private static IEnumerator TestCode()
    {
        yield return Wait.Seconds(2);
        Assets.UnloadUnused();
        var opening = Bundle.Open(Path.Combine(Folders.Packaged, "..", "..", "bin", "res", Panel + ".assetbundle"));
        yield return opening;
        if (opening.Result is not { } bundle)
            yield break;

        yield return Wait.Seconds(0.2f);
        var template = bundle.LoadNow(Panel) as Template;
        bundle.Unload(withAssets: false);
        var panel = template?.Create();
        yield return Wait.Seconds(2);
        Destroy(panel);
        Assets.UnloadUnused();
    }
}
