/*
 * Edits a line or block of text with keyboard, pointer and input method. OnSelect gives the field
 * its focus and OnDeselect takes it away; in between, OnUpdateSelected hands each keystroke to
 * Type, which works on the shared TextEditor. The editor holds the real text, while ShowText
 * derives from it what the text component displays, with dots or a composition where needed, and
 * scrolls a single line to the caret. Changes made by the game go through SetText instead, which
 * ends in the same ShowText.
 */
using System.Numerics;

namespace Stage;

/// <summary>Takes in text from the keyboard while it is selected.</summary>
public sealed class InputField : Control, IDragHandler, IUpdateSelectedHandler
{
    private readonly TextEditor editor = new();
    /// <summary>
    /// The zero character differs from an empty text, so the first ShowText writes the component
    /// and its settings even when there is nothing to show.
    /// </summary>
    private string textBefore = "", shownText = "\0";
    private Caret? caret;
    private double caretSince;
    private bool wasCaretLit;

    /// <summary>Shows the text; it should stand in a clip.</summary>
    public Text? TextComponent { get; set; }

    /// <summary>Shown while the text is empty.</summary>
    public Graphic? Placeholder { get; set; }

    public string Text { get => editor.Text; set => SetText(value ?? "", tell: true); }

    /// <summary>The most characters that fit; 0 for any number.</summary>
    public int CharacterLimit
    {
        get => editor.Limit;
        set
        {
            // Puts the present text through the editor again under the new limit; Changed follows
            // only if it comes out different and the field is already created.
            editor.Limit = value;
            SetText(editor.Text, tell: IsCreated);
        }
    }

    public LineType LineType { get; set; }

    /// <summary>Whether only dots are shown.</summary>
    public bool IsSecret { get; set; }

    public Color CaretColor { get; set; } = new(0.35f, 0.26f, 0.18f);

    public Color SelectionColor { get; set; } = new(0.45f, 0.68f, 0.8f, 0.6f);

    /// <summary>Whether typing goes here.</summary>
    public bool IsFocused { get; private set; }

    /// <summary>The text has changed, by typing or by the game.</summary>
    [NoTemplate]
    public Listeners<string> Changed { get; } = new();

    /// <summary>The player has finished: with the enter key, or by turning to something else.</summary>
    [NoTemplate]
    public Listeners<string> Ended { get; } = new();

    /// <summary>The player has pressed the enter key.</summary>
    [NoTemplate]
    public Listeners<string> Submitted { get; } = new();

    /// <summary>The selected characters as they are shown; the same place twice is the caret.</summary>
    internal (int Start, int End) DrawnSelection
    {
        get
        {
            // A composition stands in place of the selection, and the caret goes behind it: with
            // the selection starting at 3 and 2 composed characters, both ends are 5.
            var composed = Input.Composition.Length;
            return composed > 0 ? (editor.SelectionStart + composed, editor.SelectionStart + composed) : (editor.SelectionStart, editor.SelectionEnd);
        }
    }

    /// <summary>
    /// Lit for the first half of each second since caretSince, so resetting that time lights the
    /// caret at once.
    /// </summary>
    internal bool IsCaretLit => (Time.UnscaledNow - caretSince) % 1 < 0.5;

    public void SetSilently(string text) => SetText(text, tell: false);

    /// <summary>Begins to take in text.</summary>
    public void Focus()
    {
        if (CanInteract)
            Pointers.Select(SceneObject);
    }

    public override void OnPress(PointerEvent e)
    {
        base.OnPress(e);
        // Comes after the base call: if that selects the field, OnSelect puts the caret at the
        // end, and this then moves it to the pressed place.
        if (IsFocused && TryIndex(e, out var index))
            editor.MoveTo(index, selects: false);
        ShowCaret();
    }

    public void OnDrag(PointerEvent e)
    {
        if (!IsFocused || !TryIndex(e, out var index))
            return;
        editor.MoveTo(index, selects: true);
        ShowCaret();
    }

    public override void OnSelect()
    {
        base.OnSelect();
        if (!CanInteract)
            return;
        IsFocused = true;
        // Kept so that Escape can bring it back.
        textBefore = editor.Text;
        editor.MoveTo(editor.Text.Length, selects: false);
        EnsureCaret();
        ShowCaret();
        Screen.BeginText(CaretOnScreen());
    }

    public override void OnDeselect()
    {
        base.OnDeselect();
        // A field that was selected while it could not interact never took the focus, so it has no
        // input to end.
        if (!IsFocused)
            return;
        // Cleared before ShowText, which then leaves out the composition and scrolls back to the
        // start of the line.
        IsFocused = false;
        Screen.EndText();
        ShowText();
        caret?.MarkVerticesDirty();
        Ended.Invoke(this, editor.Text);
    }

    public void OnUpdateSelected()
    {
        if (!IsFocused)
            return;
        // The focus is checked before each stroke, because Enter and Escape give up the selection;
        // strokes after them must not go into a finished field.
        for (var i = 0; i < Input.Typed.Count && IsFocused; i++)
            Type(Input.Typed[i]);
        // Needed even without keystrokes, since the composition can change on its own.
        ShowText();
        // Redraws the caret only when the blink flips, not in every frame.
        if (wasCaretLit != IsCaretLit)
            caret?.MarkVerticesDirty();
        wasCaretLit = IsCaretLit;
    }

    protected internal override void OnEnable()
    {
        base.OnEnable();
        ShowText();
    }

    /// <summary>Does what a key asks for, or puts in the text that was entered.</summary>
    internal void Type(in KeyStroke stroke)
    {
        // Compared at the end, so that a stroke raises Changed at most once and mere caret moves
        // do not raise it.
        var before = editor.Text;
        if (stroke.Text.Length > 0)
            editor.Insert(Clean(stroke.Text));
        else if (stroke.Control)
            TypeCommand(stroke.Key);
        switch (stroke.Key)
        {
            case Key.Backspace:
                editor.Delete(-1, stroke.Control);
                break;
            case Key.Delete:
                editor.Delete(1, stroke.Control);
                break;
            case Key.Left:
                editor.Move(-1, stroke.Shift, stroke.Control);
                break;
            case Key.Right:
                editor.Move(1, stroke.Shift, stroke.Control);
                break;
            // In a single line this guard fails, and Up and Down reach the Home and End cases
            // below, so the order of the cases matters.
            case Key.Up or Key.Down when LineType != LineType.Single:
                MoveLine(stroke.Key == Key.Up ? 1 : -1, stroke.Shift);
                break;
            case Key.Home or Key.Up:
                editor.MoveTo(0, stroke.Shift);
                break;
            case Key.End or Key.Down:
                editor.MoveTo(editor.Text.Length, stroke.Shift);
                break;
            // Shift with Enter breaks the line in MultiLineSubmit too; a single line never takes
            // this case.
            case Key.Enter when LineType == LineType.MultiLineNewline || (stroke.Shift && LineType != LineType.Single):
                editor.Insert("\n");
                break;
            case Key.Enter:
                Submitted.Invoke(this, editor.Text);
                Pointers.Select(null);
                break;
            case Key.Escape:
                // Restored before the selection is given up, so that Ended reports the old text.
                editor.Set(textBefore);
                Pointers.Select(null);
                break;
        }
        ShowCaret();
        if (before == editor.Text)
            return;
        ShowText();
        Changed.Invoke(this, editor.Text);
    }

    private void TypeCommand(Key key)
    {
        switch (key)
        {
            case Key.A:
                editor.SelectAll();
                break;
            // Without a selection the clipboard keeps what it has, and a secret text is not copied
            // out.
            case Key.C or Key.X when editor.HasSelection && !IsSecret:
                Screen.Clipboard = editor.Selection;
                if (key == Key.X)
                    editor.Insert("");
                break;
            case Key.V:
                editor.Insert(Clean(Screen.Clipboard));
                break;
        }
    }

    private void MoveLine(int up, bool selects)
    {
        if (TextComponent is not { Layout.Lines.Count: > 0 } text)
            return;
        var layout = text.Layout;
        var at = layout.CaretAt(Math.Min(editor.Caret, editor.Text.Length));
        var line = layout.LineOf(editor.Caret) - up;
        editor.MoveTo(line < 0 ? 0 : line >= layout.Lines.Count ? editor.Text.Length
            : layout.IndexAt(new Vector2(at.X, layout.Lines[line].Top - layout.Lines[line].Height / 2)), selects);
    }

    /// <summary>Leaves out what a text of this kind cannot hold.</summary>
    private string Clean(string text)
    {
        // Goes first, so that a pasted "a\r\nb" becomes "a b" in a single line, with one space.
        text = text.Replace("\r", "");
        return LineType == LineType.Single ? text.Replace('\n', ' ') : text;
    }

    private void SetText(string text, bool tell)
    {
        var before = editor.Text;
        editor.Set(text);
        // Compares what the editor has kept, not what was passed in, so a text that ends up the
        // same tells nobody.
        if (editor.Text == before)
            return;
        ShowText();
        if (tell)
            Changed.Invoke(this, editor.Text);
    }

    private void ShowText()
    {
        if (!IsCreated || TextComponent is not { IsDestroyed: false } component)
            return;
        var composition = IsFocused ? Input.Composition : "";
        // One dot for each character keeps the editor's indices valid in the shown text.
        var shown = IsSecret ? new string('•', editor.Text.Length) : editor.Text;
        // Only the display changes, not the editor: "hello" with 1 to 3 selected and "xy" composed
        // shows "hxylo".
        if (composition.Length > 0)
            shown = string.Concat(shown.AsSpan(0, editor.SelectionStart), composition, shown.AsSpan(editor.SelectionEnd));
        if (Placeholder is { IsDestroyed: false } placeholder)
            placeholder.Enabled = shown.Length == 0;
        if (shown != shownText)
        {
            shownText = shown;
            // What players write is no markup.
            component.IsRich = false;
            component.Wraps = LineType != LineType.Single;
            component.Content = shown;
        }
        // Runs even when the text is unchanged, as the caret may have moved.
        KeepCaretInView(component);
    }

    /// <summary>Moves a line that is longer than the field, so that the caret stays in it.</summary>
    private void KeepCaretInView(Text component)
    {
        if (component.Rect.Parent is not RectTransform window || LineType != LineType.Single)
            return;
        // Lays out the content just set, so that the caret is not measured on older lines.
        component.Layout.Generate(component.Content, component.Settings);
        var rect = component.Rect;
        // The caret's place in the window's space; without focus the left edge of the text counts
        // instead, which brings its start back into view.
        var x = rect.LocalPosition.X + (IsFocused ? component.Layout.CaretAt(DrawnSelection.End).X : rect.Rect.MinX);
        // Leaves 4 units at the right. In a window from 0 to 100, a caret at 130 gives a shift of
        // -34, and one at -20 a shift of 20.
        var shift = x > window.Rect.MaxX - 4 ? window.Rect.MaxX - 4 - x : x < window.Rect.MinX ? window.Rect.MinX - x : 0;
        if (MathF.Abs(shift) > 0.01f)
            rect.AnchoredPosition += new Vector2(shift, 0);
    }

    private void ShowCaret()
    {
        caretSince = Time.UnscaledNow;
        caret?.MarkVerticesDirty();
    }

    private void EnsureCaret()
    {
        if (caret || TextComponent is not { } text)
            return;
        // A child of the text: it lies in the same space and moves along.
        var thing = new SceneObject("Caret", text.SceneObject, rect: true);
        // With the same pivot and size, positions from the text's layout hold for the caret
        // unchanged.
        thing.Rect!.Pivot = text.Rect.Pivot;
        thing.Rect.Stretch();
        caret = thing.Add<Caret>();
        (caret.TakesTouches, caret.Field) = (false, this);
    }

    private bool TryIndex(PointerEvent e, out int index)
    {
        index = 0;
        // Fails without laid-out lines or when the point cannot be converted; the index is then 0
        // and callers ignore it.
        if (TextComponent is not { Layout.Lines.Count: > 0 } text || !text.Rect.TryScreenToLocal(e.Position, e.PressCamera, out var point))
            return false;
        index = text.Layout.IndexAt(point);
        return true;
    }

    /// <summary>Where input methods show their help.</summary>
    private Rect CaretOnScreen()
    {
        var rect = SceneObject.UseRect();
        if (rect.SceneObject.GetInParents<Canvas>()?.Camera is not { IsDestroyed: false } camera)
            return default;
        Span<Vector3> corners = stackalloc Vector3[4];
        rect.WorldCorners(corners);
        // Two opposite corners give the rectangle: (10, 20) and (110, 50) make one at 10, 20 that
        // is 100 wide and 30 high.
        var (low, high) = (camera.WorldToScreen(corners[0]), camera.WorldToScreen(corners[2]));
        return new Rect(low.X, low.Y, high.X - low.X, high.Y - low.Y);
    }
}
