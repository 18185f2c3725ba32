using System.Globalization;
using System.Text;
using Stonewake.Engine.Input;
using Stonewake.Engine.Platform;

namespace Stonewake.Engine.Ui;

/// <summary>A text with a caret and a selection, changed by keys.</summary>
internal sealed class TextEditor
{
    private int anchor;

    public string Text { get; private set; } = "";
    public int Caret { get; private set; }
    public int Start => Math.Min(anchor, Caret);
    public int Length => Math.Abs(anchor - Caret);
    public bool HasMoved { get; private set; }

    public int Limit { get; set; }
    public bool SeveralLines { get; set; }
    public Func<string, int, char, char>? Check { get; set; }

    public void Reset(string text)
    {
        Text = text;
        anchor = Caret = text.Length;
    }

    public void Place(int index, bool keepsSelection)
    {
        Caret = Math.Clamp(index, 0, Text.Length);
        if (!keepsSelection) anchor = Caret;
        HasMoved = true;
    }

    /// <summary>True if the player has finished.</summary>
    public bool Read(InputState input, IWindow window)
    {
        HasMoved = false;
        // Some keyboards type "@" with control and alt together.
        bool selects = input.IsKeyHeld(Key.Shift), commands = input.IsKeyHeld(Key.Control) && !input.IsKeyHeld(Key.Alt);
        if (commands && input.WasKeyTyped(Key.A)) (anchor, Caret, HasMoved) = (0, Text.Length, true);
        if (commands && (input.WasKeyTyped(Key.C) || input.WasKeyTyped(Key.X)) && Length > 0) window.Clipboard = Text.Substring(Start, Length);
        if (commands && input.WasKeyTyped(Key.X)) Remove();
        if (commands && input.WasKeyTyped(Key.V)) Insert(window.Clipboard);
        // A command types nothing. What is there came after it, in the same slow frame.
        Insert(input.Typed);

        if (input.WasKeyTyped(Key.Backspace)) Erase(Step(-1, commands));
        if (input.WasKeyTyped(Key.Delete)) Erase(Step(1, commands));
        if (input.WasKeyTyped(Key.Left)) Place(Length > 0 && !selects ? Start : Step(-1, commands), selects);
        if (input.WasKeyTyped(Key.Right)) Place(Length > 0 && !selects ? Start + Length : Step(1, commands), selects);
        if (input.WasKeyTyped(Key.Home)) Place(Caret == 0 ? 0 : Text.LastIndexOf('\n', Caret - 1) + 1, selects);
        if (input.WasKeyTyped(Key.End)) Place(Text.IndexOf('\n', Caret) is >= 0 and var end ? end : Text.Length, selects);

        if (input.WasKeyPressed(Key.Enter) && SeveralLines && !commands)
        {
            Insert("\n");
            return false;
        }
        if (!input.WasKeyPressed(Key.Enter) && !input.WasKeyPressed(Key.Back)) return false;
        // The press belongs to the field: it neither closes the screen nor presses anything else.
        input.Swallow(Key.Back);
        input.Swallow(Key.Enter);
        return true;
    }

    private void Insert(string text)
    {
        if (text.Length == 0) return;
        Remove();
        foreach (var typed in text.EnumerateRunes())
        {
            if (Limit > 0 && Text.Length + typed.Utf16SequenceLength > Limit) break;
            if (typed.Value != '\n' && (Rune.IsControl(typed) || !FontSet.Current.Takes(typed))) continue;
            var sign = typed.Value == '\n' && !SeveralLines ? " " : typed.ToString();
            if (Check is not null) sign = string.Concat(sign.Select((part, i) => Check(Text, Caret + i, part)));
            if (sign.Contains('\0')) continue;
            Text = Text.Insert(Caret, sign);
            anchor = Caret += sign.Length;
        }
    }

    private void Erase(int other)
    {
        if (Length == 0) anchor = other;
        Remove();
    }

    private void Remove()
    {
        if (Length == 0) return;
        (Text, Caret) = (Text.Remove(Start, Length), Start);
        anchor = Caret;
        HasMoved = true;
    }

    /// <summary>The next place for the caret: one visible sign further, or one word.</summary>
    private int Step(int way, bool word)
    {
        var at = Caret;
        do
        {
            if (way < 0 ? at == 0 : at == Text.Length) return at;
            at = way > 0 ? at + StringInfo.GetNextTextElementLength(Text, at) : StringInfo.ParseCombiningCharacters(Text[..at])[^1];
        }
        while (word && at > 0 && at < Text.Length && !(Text[at - 1] == ' ' && Text[at] != ' '));
        return at;
    }
}
