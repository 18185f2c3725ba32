using System.Numerics;
using Stonewake.Engine.Input;
using Stonewake.Engine.Objects;
using Stonewake.Engine.Scenes;

namespace Stonewake.Engine.Ui;

/// <summary>A line, or several, that the player types. Its "Text" shows what was typed.</summary>
public class TextField : Selectable, IPointerClick, IBeginDrag, IDrag
{
    private readonly TextEditor editor = new();
    private TextCaret? caret;
    private string proposed = "";

    /// <summary>Raised with the new text after every change.</summary>
    public event Action<string>? Changed;
    /// <summary>Raised with the text when the player presses Enter or touches something else.</summary>
    public event Action<string>? Ended;
    /// <summary>Raised after that, only by Enter.</summary>
    public event Action<string>? Sent;

    /// <summary>Asked with the text so far, the place and the typed character; returns the one to insert, or '\0' to refuse it.</summary>
    public Func<string, int, char, char>? Check { get => editor.Check; set => editor.Check = value; }

    /// <summary>0 for no limit.</summary>
    [TemplateField] public int CharacterLimit { get => editor.Limit; set => editor.Limit = value; }
    [TemplateField] public bool SeveralLines { get => editor.SeveralLines; set => editor.SeveralLines = value; }
    [TemplateField] public bool HidesText { get; set; }
    /// <summary>What stands there is a proposal: whoever begins to type replaces it.</summary>
    [TemplateField] public bool SelectsAll { get; set; }

    [Part("Text")] public TextView Label = null!;
    /// <summary>Shown while the field is empty.</summary>
    [Part("Placeholder")] public SceneObject? Placeholder;

    [TemplateField]
    public string Text
    {
        get => editor.Text;
        set
        {
            if (editor.Text == value) return;
            editor.Reset(value);
            TellChanged();
        }
    }

    public bool IsFocused => HasWorld && PointerRouter.Current.Focused == this;

    /// <summary>Lets the player type into this field.</summary>
    public void Focus()
    {
        if (!CanBeUsed || IsFocused) return;
        if (PointerRouter.Current.Focused is { } other && other.Exists()) other.EndEditing();
        PointerRouter.Current.Focused = this;
        proposed = editor.Text;
        if (SelectsAll) editor.Place(0, keepsSelection: false);
        editor.Place(editor.Text.Length, keepsSelection: SelectsAll);
        ShowText();
    }

    public void EndEditing()
    {
        if (!IsFocused) return;
        PointerRouter.Current.Focused = null;
        ShowText();
        Ended?.Invoke(editor.Text);
    }

    public override void OnPointerDown(PointerEvent pointer)
    {
        base.OnPointerDown(pointer);
        if (IsFocused) PlaceCaret(pointer.Position, keepsSelection: InputState.Current.IsKeyHeld(Key.Shift));
    }

    public virtual void OnPointerClick(PointerEvent pointer)
    {
        if (IsFocused) return;
        Focus();
        if (!SelectsAll) PlaceCaret(pointer.Position, keepsSelection: false);
    }

    public virtual void OnBeginDrag(PointerEvent pointer)
    {
        if (!IsFocused) Focus();
        PlaceCaret(pointer.PressPosition, keepsSelection: false);
    }

    public virtual void OnDrag(PointerEvent pointer) => PlaceCaret(pointer.Position, keepsSelection: true);

    protected internal override void OnCreated()
    {
        Label.ReadsTags = false;
        caret = new TextCaret(Label, editor);
        ShowText();
    }

    protected internal override void OnDisabled()
    {
        EndEditing();
        base.OnDisabled();
    }

    /// <summary>What the keyboard did in this frame; called before the game's own steps.</summary>
    internal void ReadKeys(InputState input)
    {
        var (before, sends) = (editor.Text, input.WasKeyPressed(Key.Enter));
        var ends = editor.Read(input, World.Current.Window);
        if (editor.Text != before) TellChanged();
        else if (editor.HasMoved) ShowText();
        if (!ends) return;
        // Whoever leaves a proposal with the back key wants nothing else.
        if (SelectsAll && !sends) Text = proposed;
        EndEditing();
        if (sends) Sent?.Invoke(editor.Text);
    }

    private bool HasWorld => Owner is { World: not null };

    private void PlaceCaret(Vector2 pixel, bool keepsSelection)
    {
        var at = Label.Node.FromWorld(new Vector3(pixel, 0));
        editor.Place(Label.IndexAt(new Vector2(at.X, at.Y)), keepsSelection);
        ShowText();
    }

    private void TellChanged()
    {
        ShowText();
        Changed?.Invoke(editor.Text);
    }

    private void ShowText()
    {
        if (!Created) return;
        Label.Text = HidesText ? new string('•', editor.Text.Length) : editor.Text;
        if (Placeholder.Exists()) Placeholder.SetActive(editor.Text.Length == 0);
        caret?.Show(IsFocused, RectNode);
    }
}
