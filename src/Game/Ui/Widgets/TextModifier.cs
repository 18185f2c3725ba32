using Stonewake.Engine.Ui;

namespace Stonewake.Game.Ui.Widgets;

/// <summary>Keeps its label in the letter case that the layout asks for, whatever text comes.</summary>
public sealed class TextModifier : Component
{
    public enum eStyle { E_NONE, UPPERCASE, LOWERCASE, FIRST_UPPERCASE, CAMEL_CASE, FIRST_UPPERCASE_AND_KEEP_UPPER_CASES }

    private TextView? mText;
    private string mLastText = "";

    [TemplateField] public eStyle Modifier { get; set; }

    public void update()
    {
        if (mText == null || mText.Text == mLastText) return;
        mText.Text = mLastText = Styled(mText.Text);
    }

    protected override void OnCreated()
    {
        mText = Get<TextView>();
        update();
    }

    protected override void OnFrame() => update();

    private string Styled(string text) => Modifier switch
    {
        eStyle.UPPERCASE => Upper(text),
        eStyle.LOWERCASE => Lower(text),
        eStyle.FIRST_UPPERCASE => Capitalised(text),
        eStyle.CAMEL_CASE => string.Join('\n', text.Split('\n').Select(static line => string.Join(' ', line.Split(' ').Select(Capitalised)))),
        eStyle.FIRST_UPPERCASE_AND_KEEP_UPPER_CASES when text.Length > 1 => Upper(text[..1]) + text[1..],
        _ => text,
    };

    private static string Capitalised(string word) => word.Length < 2 ? word : Upper(word[..1]) + Lower(word[1..]);

    // The one language of the game with rules of its own: i and İ, ı and I.
    private static bool IsTurkish => TranslationsManager.Instance.Language == TranslationsManager.eLanguage.turkish;
    private static string Upper(string text) => (IsTurkish ? text.Replace('i', 'İ').Replace('ı', 'I') : text).ToUpperInvariant();
    private static string Lower(string text) => (IsTurkish ? text.Replace('I', 'ı').Replace('İ', 'i') : text).ToLowerInvariant();
}
