using Stonewake.Engine.Ui;

namespace Stonewake.Game.Content.Selection;

/// <summary>A list in which one thing is chosen. The choice counts when the player confirms it.</summary>
public abstract class ChoicePopup : IPopup
{
    private UIScrollList list = null!;

    public string Selected { get; protected set; } = "";
    public override bool IsFullyLoaded => list.Loaded;

    public override void translate()
    {
        base.translate();
        list.translate();
    }

    protected void Open(string selected, UIScrollListFilterClass choices, bool center)
    {
        Selected = selected;
        list = new UIScrollList(ScrollBox.eScrollType.E_VERTICAL, Owner, multiple: true, center, canPick: false, choices);
        if (Owner.GetBelow<ScrollBar>().Exists(out var bar)) bar.View = list.Box!.Get<ScrollView>();
        list.setCallbackTapElement(element =>
        {
            if (element.Get<ChoiceItem>().Exists(out var item)) Select(item.Value);
        });
        // What was chosen last is in sight, however long the list is. Who was quicker than the list has chosen something else already.
        list.setCallbackLoaded(() =>
        {
            if (Selected == selected) list.CenterAt(selected);
            else list.setElementState(selected, EScrollListElementState.E_NORMAL);
        });
    }

    [Tap("ButtonDone")] protected abstract void Confirm();

    private void Select(string value)
    {
        list.setElementState(Selected, EScrollListElementState.E_NORMAL);
        list.setElementState(value, EScrollListElementState.E_ACTIVE);
        Selected = value;
    }
}
