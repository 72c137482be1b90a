namespace Stage;

/// <summary>Lets its canvas take touches. Canvases below it need one of their own.</summary>
public sealed class Raycaster : Behaviour;
