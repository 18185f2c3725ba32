using Stonewake.Engine.Ui;

namespace Stonewake.Game.Ui.Widgets;

/// <summary>One of several choices that exclude each other. It has a look of its own for being chosen.</summary>
public sealed class RadioButton : Component
{
    public delegate void onSelectedDelegate(RadioButton mRelatedRadioButton);

    private readonly List<RadioButton> mLinkedRadioButtons = [];
    private onSelectedDelegate? mSelectedDelegate;

    [Part("UnselectedTab")] private SceneObject mGOUnselectedTab = null!;
    [Part("SelectedTab")] private SceneObject mGOSelectedTab = null!;

    /// <summary>Choosing this one takes the choice away from the other.</summary>
    /// <param name="bothWays">And the other way round.</param>
    public void linkWith(RadioButton other, bool bothWays)
    {
        if (mLinkedRadioButtons.Contains(other)) return;
        mLinkedRadioButtons.Add(other);
        if (bothWays) other.linkWith(this, false);
    }

    public void setSelectedDelegate(onSelectedDelegate? selected) => mSelectedDelegate = selected;
    public void unSelect() => Show(false);

    public void setTitle(string tid)
    {
        foreach (var title in Find("Title")) title.GetOrAdd<Translator>().SetTID(tid);
    }

    public void setIcon(string path)
    {
        foreach (var icon in Find("Icon")) UIUtils.loadRawImageKeepingHeightAR(icon, path);
    }

    protected override void OnCreated() => Show(false);

    [Tap("CheckBox")]
    private void Select()
    {
        Show(true);
        mLinkedRadioButtons.ForEach(static other => other.unSelect());
        mSelectedDelegate?.Invoke(this);
    }

    private void Show(bool selected)
    {
        UIUtils.setGOVisible(mGOUnselectedTab, !selected);
        UIUtils.setGOVisible(mGOSelectedTab, selected);
    }

    private IEnumerable<SceneObject> Find(string name)
    {
        foreach (var tab in new[] { mGOUnselectedTab, mGOSelectedTab })
            if (tab.Exists() && tab.FindBelow(name).Exists(out var found)) yield return found;
    }
}
