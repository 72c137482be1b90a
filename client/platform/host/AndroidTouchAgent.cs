namespace BrixGame;

/// <summary>Where the finger is, as the host sees it.</summary>
public static class AndroidTouchAgent
{
    private static IHostActivity? m_activity;

    public static void Init() => m_activity = HostActivity.Current;

    /// <summary>In pixels: 1 asks for x, 2 for y, counted from the top. 0 without a host.</summary>
    public static float GetAndroidRawMousePos(int type) => m_activity?.CallFloat("GetRawInputPostin", type) ?? 0;
}
