namespace Stonewake.Game.Ui;

/// <summary>What one screen hands to the next.</summary>
public sealed partial class UIManager
{
    /// <summary>Screens and popups between which the player goes to and fro. While he is among them, their templates stay loaded.</summary>
    private static readonly (string[] Screens, string[] Popups)[] Groups =
    [
        (["CharacterManagement", "CharacterRunes", "GodAltar"], []),
        (["CityBuilding"], ["MagicalShop", "SettingsCityBuilding"]),
    ];

    private readonly Dictionary<string, ICreatureFilter> mCreatureFilter = [];
    private int mCurrentGroup = -1;
    private AssetRequest<ObjectTemplate>[] mPreloaded = [];
    private ScreenBackground? mScreenBackgroundBuffer;
    private CreatureHolder? mCreatureHolderBuffer;
    private CreatureListManager? mCreatureListManager;

    /// <summary>Lists that screens hand to each other. Its object is switched off, so nothing on it costs time.</summary>
    public CreatureListManager CreatureListManager
    {
        get
        {
            if (mCreatureListManager.Exists()) return mCreatureListManager;
            mCreatureListManager = new SceneObject("CreatureListManager", rect: true).Add<CreatureListManager>();
            mCreatureListManager.Owner.SetActive(false);
            return mCreatureListManager;
        }
    }

    public void OnLoadedScreen(IScreen screen)
    {
        var group = Array.FindIndex(Groups, group => group.Screens.Contains(screen.GetName()));
        if (group == mCurrentGroup) return;
        mCurrentGroup = group;
        mPreloaded = group < 0
            ? []
            : [.. Groups[group].Screens.Select(ScreenManager.GetScreenPath)
                .Concat(Groups[group].Popups.Select(static popup => "UI/Popups/Popup" + popup)).Select(ZephraUtils.LoadPrioAsync<ObjectTemplate>)];
    }

    /// <summary>What the player wants to see of his creatures, by the names that screens share.</summary>
    public ICreatureFilter? CreatureFilter(string name) => mCreatureFilter.GetValueOrDefault(name);
    public void SetCreatureFilter(string name, ICreatureFilter filter) => mCreatureFilter[name] = filter;
    public void ClearCreatureFilter(string name) => mCreatureFilter.Remove(name);

    /// <summary>Keeps a background for the next screen.</summary>
    public void SetScreenBackgroundBuffer(ScreenBackground? background)
    {
        if (background.Exists()) background.Node.SetParent(null, keepWorld: false);
        mScreenBackgroundBuffer = background;
    }

    public ScreenBackground? PopLastScreenBackgroundBuffer(Node? parent)
    {
        var kept = mScreenBackgroundBuffer;
        mScreenBackgroundBuffer = null;
        if (!kept.Exists()) return null;
        kept.Node.SetParent(parent, keepWorld: false);
        return kept;
    }

    /// <summary>Keeps a creature with its model for the next screen.</summary>
    public void SetCreatureHolderBuffer(CreatureHolder? holder)
    {
        if (holder.Exists()) holder.Node.SetParent(null, keepWorld: false);
        mCreatureHolderBuffer = holder;
    }

    public CreatureHolder? PopLastCreatureHolderBuffer(Node? parent)
    {
        var kept = mCreatureHolderBuffer;
        mCreatureHolderBuffer = null;
        if (!kept.Exists()) return null;
        kept.Node.SetParent(parent, keepWorld: false);
        return kept;
    }
}
