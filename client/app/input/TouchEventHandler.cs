namespace BrixGame;

/// <summary>Is told of a gesture. The record is only good during the call.</summary>
public delegate void TouchEventHandler(TouchGesture gesture);
