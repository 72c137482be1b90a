namespace Stage;

/// <summary>How a pass joins the picture that is there. Colours are multiplied by their alpha already.</summary>
public enum BlendMode
{
    None,
    Alpha,
    Add,
    Multiply,
    Screen,
}
