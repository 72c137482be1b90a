using BrixGame.Events;

namespace BrixGame;

/// <summary>The private chat with one other player, and who that is.</summary>
[ForScripts]
[Serializable]
public sealed class ChatLog
{
    public List<ChatContent> Contents = [];
    public int Country;
    public int IconId;
    public string FacebookUrl = "";
    public string Name = "";
    public int Gender;
    public long TargetId;
    public int UnReadCount;

    private bool _needSave;

    /// <summary>Whether it differs from what is stored. Setting it tells the scripts, which store it.</summary>
    public bool NeedSave
    {
        get => _needSave;
        set
        {
            if (value)
                MailMainProj.SetNeedSave.SafeInvoke(true);
            _needSave = value;
        }
    }
}
