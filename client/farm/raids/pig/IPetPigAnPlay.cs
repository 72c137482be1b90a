namespace BrixGame;

/// <summary>Has a part in the pig's flights.</summary>
public interface IPetPigAnPlay
{
    void playAn(PLAY_TYPE type);
}
