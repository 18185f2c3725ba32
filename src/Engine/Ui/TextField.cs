using Stonewake.Engine.Objects;

namespace Stonewake.Engine.Ui;

/// <summary>A line, or several, that the player types.</summary>
public class TextField : Selectable, IPointerClick, IBeginDrag, IDrag, IEndDrag
{
    private string text = "";

    /// <summary>Raised with the new text after every change.</summary>
    public event Action<string>? Changed;
    /// <summary>Raised with the text when the player presses Enter or touches something else.</summary>
    public event Action<string>? Ended;

    /// <summary>Asked with the text so far, the place and the typed character; returns the one to insert, or '\0' to refuse it.</summary>
    public Func<string, int, char, char>? Check { get; set; }

    /// <summary>0 for no limit.</summary>
    [TemplateField] public int CharacterLimit { get; set; }
    [TemplateField] public bool SeveralLines { get; set; }
    [TemplateField] public bool HidesText { get; set; }

    [Part("Text")] public TextView? Label;
    /// <summary>Shown while the field is empty.</summary>
    [Part("Placeholder", Optional = true)] public SceneObject? Placeholder;

    [TemplateField]
    public string Text
    {
        get => text;
        set
        {
            if (text == value) return;
            text = value;
            Changed?.Invoke(text);
        }
    }

    public bool IsFocused { get; private set; }

    public void Focus() => IsFocused = true;

    public void EndEditing()
    {
        if (!IsFocused) return;
        IsFocused = false;
        Ended?.Invoke(text);
    }

    public void RemoveListeners()
    {
        Changed = null;
        Ended = null;
    }

    public virtual void OnPointerClick(PointerEvent pointer) => Focus();
    public virtual void OnBeginDrag(PointerEvent pointer) { }
    public virtual void OnDrag(PointerEvent pointer) { }
    public virtual void OnEndDrag(PointerEvent pointer) { }
}
