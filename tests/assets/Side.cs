namespace Tests.Assets;

public enum Side
{
    Left,
    Right,
}
