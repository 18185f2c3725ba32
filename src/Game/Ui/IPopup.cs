namespace Stonewake.Game.Ui;

/// <summary>Lies over a screen until it is answered. PopupManager opens it.</summary>
public abstract class IPopup : UIBase
{
    private readonly TabList tabs;
    private INavBar? bar;

    protected IPopup() => tabs = new TabList(this);

    public virtual string NavBar => "";
    public INavBar? Bar => bar.Exists() ? bar : null;
    public virtual INavBar.eItem[] NavBarComponents => [];
    public virtual bool CanClose { get; set; } = true;
    public virtual string GetName() => "";

    /// <summary>How dark the veil behind it is.</summary>
    public virtual float Shade => 1;

    /// <summary>Whether the open one can stand for another with these parameters. Otherwise there will be two.</summary>
    public virtual bool standsFor(string parameters) => true;

    /// <summary>The way that a tap beside the popup takes, and the back key unless the popup has another answer.</summary>
    public virtual void forceClose() => close();
    public override Action? BackCallback => forceClose;
    public override Action? HomeCallback => null;

    public virtual void setAction(string text) { }
    public virtual void setTitle(string title) { }

    public void loadNavBars()
    {
        bar = IScreen.Load(this, NavBar);
        if (bar == null) return;
        bar.setRightNavigationItems(NavBarComponents, false);
        // The bar stands where the popup's title would, or just before its back button.
        if (Owner.FindBelow("TitleAnchor", inactive: false).Exists(out var anchor))
        {
            bar.Node.SetParent(anchor.Node, keepWorld: false);
            bar.RectNode.AnchoredPosition = Vector2.Zero;
        }
        else if (Owner.GetAllBelow<IBackButton>().Find(static button => button.Owner.GetAbove<INavBar>() == null).Exists(out var back)
            && back.Node.Parent.Exists(out var parent))
        {
            var place = back.Node.SiblingIndex;
            bar.Node.SetParent(parent, keepWorld: false);
            bar.Node.SiblingIndex = place;
        }
    }

    /// <summary>Puts a page of its own between the objects that a placement names. None if there is no place or no such page.</summary>
    public SceneObject? addTab(string placement, string name, string path, string parameters) => tabs.Add(placement, name, path, parameters);
    public void showTab(string placement, int index) => tabs.Show(placement, index);
    public void showTab(string placement, string name) => tabs.Show(placement, name);
    public void __hideTabs(string placement) => tabs.Hide(placement);

    /// <summary>On its bar, or on the ribbon if the bar has no place for it.</summary>
    protected void __setTitleTID(string tid)
    {
        if (bar.Exists() && bar.HasTitle) bar.setTitleTID(tid);
        else if (Owner.FindBelow("Ribbon").Exists(out var ribbon) && ribbon.FindBelow("Title").Exists(out var title)) title.GetOrAdd<Translator>().SetTID(tid);
    }

    protected override void updateTabs() => tabs.Update();

    protected override void Remove()
    {
        PopupManager.Instance.close(Owner);
        if (GlobalConfiguration.GCWhenClosingPopups) ManagerMemory.getThis().dirtyUI();
    }
}
