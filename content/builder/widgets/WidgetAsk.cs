namespace Builder.Widgets;

/// <summary>An object that a screen or widget asks of its template.</summary>
/// <param name="Id">The names that lead to the object; empty for an entry of a list.</param>
/// <param name="Widget">The class of the widget that is made of it.</param>
/// <param name="IsOwn">Whether the id counts from the asker's own object; otherwise from some other one of the template.</param>
internal sealed record WidgetAsk(string Id, string Widget, bool IsOwn);
