using Stage;

namespace Tests.Content;

/// <summary>Waits for what is loaded in the background, as the game loop would.</summary>
internal static class Loading
{
    public static Bundle Open(string name, BundleFile file) => Wait(Bundle.Open(file.ToBytes(), name))!;

    public static T Get<T>(Bundle bundle, string name, Type? type = null) where T : StageObject => Assert.IsAssignableFrom<T>(Wait(bundle.Load(name, type)));

    public static T? Wait<T>(Request<T> request) where T : class
    {
        for (var i = 0; i < 5000 && !request.IsDone; i++)
        {
            Thread.Sleep(1);
            Tasks.Deliver();
        }
        Assert.True(request.IsDone);
        return request.Result;
    }
}
