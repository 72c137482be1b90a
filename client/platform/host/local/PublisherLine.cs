using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;
using Stage;

namespace BrixGame;

/// <summary>The host's way to the publisher's services, in the name of the player who is logged in.</summary>
/// <remarks>An answer is none when anything went wrong. One that comes after the account has changed is dropped.</remarks>
internal sealed class PublisherLine(Uri servers)
{
    private const float Patience = 15;

    private static (string, string)[] Proof => [("Authorization", "Bearer " + PlatformSDK.Instance.Token)];

    public void Get(string route, Action<byte[]?> answer) => Await(WebRequest.Get(AddressOf(route), Patience, Proof), answer);

    public void Post(string route, byte[] body, Action<byte[]?> answer) =>
        Await(WebRequest.Post(AddressOf(route), body, "application/octet-stream", Patience, Proof), answer);

    public void Post(string route, JsonObject body, Action<byte[]?> answer) =>
        Await(WebRequest.Post(AddressOf(route), JsonSerializer.SerializeToUtf8Bytes(body), "application/json", Patience, Proof), answer);

    public static string TextOf(byte[]? answer) => Encoding.UTF8.GetString(answer ?? []);

    private static void Await(WebRequest request, Action<byte[]?> answer)
    {
        var account = PlatformSDK.Instance.Uid;
        request.Then(done =>
        {
            if (PlatformSDK.Instance.Uid == account)
                answer(done.Error is null ? done.Bytes : null);
        });
    }

    private string AddressOf(string route) => new Uri(servers, "publisher/" + route).AbsoluteUri;
}
