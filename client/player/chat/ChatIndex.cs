using BrixGame.Events;

namespace BrixGame;

/// <summary>The people with whom the player has private chats.</summary>
[ForScripts]
[Serializable]
public sealed class ChatIndex
{
    public List<long> Ids = [];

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
