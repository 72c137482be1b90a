using Utils;

namespace BrixGame.Events;

/// <summary>The house of the voice messages.</summary>
[ForScripts]
public static class VoiceHouse
{
    [NativeOnly] public static SafeFunc<long> GetVoiceHouseId;
    public static SafeAction PlayVoiceInNeighborHouse;
    [NativeOnly] public static SafeAction<string> UpdateVoiceInfo;
}
