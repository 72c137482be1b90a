/*
 * Tells which way a tween runs; UITweener.direction yields only Reverse or Forward.
 */
namespace BrixGame.AnimationOrTween;

public enum Direction
{
    Reverse = -1,
    Toggle = 0,
    Forward = 1,
}
