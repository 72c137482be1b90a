/*
 * Reads JSON friend lists and adds their friends to PlatformFriendsMod.
 * ParsePlatformFriendJsonData finds the "data" array, and AddAll checks one friend at a time, with
 * TryPicture for the nested picture, before it adds that friend. Malformed input gives false
 * instead of an exception. TryJson and Member also serve OnPaymentSkuDetails.
 */
using System.Text.Json;

namespace BrixGame;

public sealed partial class SDKMod
{
    /// <summary>
    /// Adds the friends of a list to the friends module. False when the list breaks its form; friends before the break stay added.
    /// </summary>
    public bool ParsePlatformFriendJsonData(string json, bool isGameFriend)
    {
        SDKUtils.SDKDebug("准备解析平台好友数据", "length:" + json.Length);
        // TryJson turns broken JSON, even the empty text of an absent "datalist", into false, and
        // && then stops before root is read. An empty array is good and adds nobody.
        var isGood = TryJson(json, JsonValueKind.Object, out var root) && root.TryGetProperty("data", out var friends)
            && friends.ValueKind == JsonValueKind.Array && AddAll(friends, isGameFriend);
        SDKUtils.SDKDebug(isGood ? "平台好友数据解析成功" : "平台好友数据解析[失败]", "length:" + json.Length);
        return isGood;
    }

    private static bool AddAll(JsonElement friends, bool isGameFriend)
    {
        SDKUtils.SDKDebug("玩家数据个数", "count:" + friends.GetArrayLength());
        foreach (var friend in friends.EnumerateArray())
        {
            // The whole friend is checked before it is added. If the second of three friends has a
            // number as its id, the first stays and the other two are left out.
            if (friend.ValueKind != JsonValueKind.Object || !TryPicture(friend, out var picture)
                || !HasTexts(friend, "id", "name", "Velmora_ID", "gender"))
                return false;

            PlatformFriendsMod.Instance.AddFriend(new PlatformFriends
            {
                UserId = Member(friend, "id"),
                UserName = Member(friend, "name"),
                Uid = Member(friend, "Velmora_ID") ?? "",
                Gender = Member(friend, "gender") ?? "",
                PictureSmallURL = picture,
                IsGameFriend = isGameFriend,
            });
        }
        return true;
    }

    private static bool TryPicture(JsonElement friend, out string? url)
    {
        url = "";
        if (!friend.TryGetProperty("picture", out var picture) || picture.ValueKind != JsonValueKind.Object)
            return false;
        // A picture without a "data" object is accepted and leaves the url empty; a friend without
        // a picture object is refused above.
        if (!picture.TryGetProperty("data", out var data) || data.ValueKind != JsonValueKind.Object)
            return true;

        url = Member(data, "url");
        // Once "data" is there, it needs a boolean is_silhouette. Its url may be absent, which
        // leaves null, but may not be of another kind.
        return data.TryGetProperty("is_silhouette", out var silhouette) && silhouette.ValueKind is JsonValueKind.True or JsonValueKind.False && HasTexts(data, "url");
    }

    private static bool HasTexts(JsonElement owner, params ReadOnlySpan<string> names)
    {
        // Absent members pass. A JSON null is present and no string, so it is refused.
        foreach (var name in names)
            if (owner.TryGetProperty(name, out var member) && member.ValueKind != JsonValueKind.String)
                return false;
        return true;
    }

    /// <summary>A text member; null when it is absent or no text.</summary>
    private static string? Member(JsonElement owner, string name) =>
        owner.TryGetProperty(name, out var member) && member.ValueKind == JsonValueKind.String ? member.GetString() : null;

    private static bool TryJson(string text, JsonValueKind kind, out JsonElement root)
    {
        root = default;
        try
        {
            using var document = JsonDocument.Parse(text);
            // The clone outlives the document, which is disposed on return.
            root = document.RootElement.Clone();
            return root.ValueKind == kind;
        }
        catch (JsonException)
        {
            return false;
        }
    }
}
