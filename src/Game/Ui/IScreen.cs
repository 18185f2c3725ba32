namespace Stonewake.Game.Ui;

/// <summary>A place of the game that fills the window. ScreenManager opens it.</summary>
public abstract class IScreen : UIBase
{
    private const string NavigationBars = "UI/Prefabs/Navigation/NavigationBars/";

    private INavBar? bar;

    /// <summary>The template of its navigation bar; empty for none.</summary>
    public virtual string NavBar => "";
    /// <summary>From the right edge inwards.</summary>
    public virtual INavBar.eItem[] RightNavBarComponents => [];
    /// <summary>From the left edge inwards.</summary>
    public virtual INavBar.eItem[] LeftNavBarComponents => [];
    public virtual INavBar.eItem[] LayoutNavBarComponents => [];

    /// <summary>Its own name if its templates are loaded together with those of its neighbours.</summary>
    public virtual string GetName() => "";

    [TemplateField] public bool NeedsToLoadBackground { get; set; }
    [TemplateField] public string mBackgroundImage { get; set; } = "";
    /// <summary>For weak devices; empty if they show the same picture.</summary>
    [TemplateField] public string mBackgroundImageLow { get; set; } = "";

    public bool CanLoadLowBackground => mBackgroundImageLow.Length > 0;

    public string BackgroundImage =>
        CanLoadLowBackground && QualitySettingsManager.SharedInstance.GetSavedPerformanceConfiguration() < 2 ? mBackgroundImageLow : mBackgroundImage;

    /// <summary>Its music; empty if whatever plays goes on.</summary>
    [TemplateField] public string mAudioObjectName { get; set; } = "";
    /// <summary>The ambience that is heard with it.</summary>
    [TemplateField] public string mMustPlayDroneMusic { get; set; } = "";

    public GameAudioComposer? GetAudioObject { get; private set; }

    public SceneObject? GONavBar => bar.Exists() ? bar.Owner : null;

    public void loadNavBar()
    {
        bar = Load(this, NavBar);
        if (bar == null) return;
        ScreenResolutionManager.SharedInstance.SetCustomContainerSize(bar.Node as RectNode, avoidHeight: true);
        bar.setRightNavigationItems(RightNavBarComponents, true);
        bar.setLeftNavigationItems(LeftNavBarComponents);
        bar.setLayoutItems(LayoutNavBarComponents, true);
    }

    public override void loadMusic()
    {
        GetAudioObject = ScreenMusic.Instance.Open(this);
        base.loadMusic();
    }

    /// <summary>World position of an item of the bar, for whatever flies there.</summary>
    public Vector3 getAnchorPoint(INavBar.eItem item) => bar.Exists() ? bar.getAnchorPoint(item) : default;

    public override void close()
    {
        // The back key never leaves the player before nothing.
        if (IsGoingBack && !UIManager.Instance.hasOtherScreen(this)) return;
        base.close();
    }

    protected void __setTitleTID(string tid)
    {
        if (bar.Exists()) bar.setTitleTID(tid);
    }

    protected void __setBackButtonMode(IBackButton.eType type)
    {
        if (bar.Exists()) bar.setBackButtonMode(type);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (ScreenMusic.Instance.Step(this).Exists(out var composer)) GetAudioObject = composer;
    }

    protected override void Remove() => ScreenManager.Instance.close(Owner);

    internal static INavBar? Load(UIBase element, string name) => name.Length == 0 ? null : element.Node.Make<INavBar>(NavigationBars + name);
}
