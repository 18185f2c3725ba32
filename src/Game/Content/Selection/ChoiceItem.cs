using Stonewake.Engine.Ui;

namespace Stonewake.Game.Content.Selection;

/// <summary>One of several things that the player can choose by its name.</summary>
public sealed class ChoiceItem : IScrollBoxItem
{
    [Part("Title")] private TextView title = null!;
    [Part("Enabled")] private SceneObject chosen = null!;
    [Part("Disabled")] private SceneObject free = null!;

    private string tid = "";

    /// <summary>What is chosen with it; "" for nothing.</summary>
    public string Value { get; private set; } = "";
    public override string Id => Value;

    /// <summary>Adds one to a list.</summary>
    public static ChoiceItem Add(ScrollBox box, ObjectTemplate template, string value, string tid, bool isChosen)
    {
        var item = template.Create(box.Content).Get<ChoiceItem>()!;
        (item.Value, item.tid) = (value, tid);
        item.translate();
        item.State = isChosen ? EScrollListElementState.E_ACTIVE : EScrollListElementState.E_NORMAL;
        box.add(item.Owner);
        return item;
    }

    public override void translate() => title.Text = TranslationsManager.Instance.get(tid);

    protected override void __setActive() => Show(true);
    protected override void __setNormal() => Show(false);

    private void Show(bool isChosen)
    {
        chosen.SetActive(isChosen);
        free.SetActive(!isChosen);
    }
}
