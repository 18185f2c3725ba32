using Stonewake.Engine.Ui;

namespace Stonewake.Game.Content;

/// <summary>Shows the text of an id on the label that it stands on, in the language that is spoken now.</summary>
public sealed class Translator : Component
{
    private string tid = "";

    [TemplateField]
    public string TID
    {
        get => tid;
        set
        {
            tid = value;
            if (IsRunning) translate();
        }
    }

    public void SetTID(string id) => TID = id;
    public string GetTID() => tid;

    public void translate()
    {
        var label = Get<TextView>();
        if (label == null || tid.Length == 0) return;
        var texts = TranslationsManager.Instance;
        label.Text = texts.LiveTexts.TryGetValue(tid, out var value) ? value() ?? label.Text : texts.get(tid);
    }

    protected override void OnEnabled()
    {
        TranslationsManager.Instance.Changed += translate;
        translate();
    }

    protected override void OnDisabled() => TranslationsManager.Instance.Changed -= translate;
}
