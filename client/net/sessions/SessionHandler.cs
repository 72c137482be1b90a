namespace BrixGame.Net;

/// <summary>Hears of something that happened to a session, on the main thread.</summary>
public delegate void SessionHandler(ArqSession sender);
