namespace Stage;

/// <summary>A component that places its object's children.</summary>
public interface ILayoutGroup : ILayoutController;
