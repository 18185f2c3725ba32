using Stonewake.Engine.Ui;

namespace Stonewake.Game.Collection;

/// <summary>The button with which the player chooses what a list of creatures shows, and the panel that it opens over the whole screen.
/// Screens that use the same name share the choice until the game ends.</summary>
public sealed class CreatureListFilter : Component, ICreatureFilter
{
    private const string Tag = "tag_", Family = "family:";

    [Part("ButtonCreatureListFilter")] private PushButton mButtonCreatureListFilter = null!;
    [Part("Glow")] private SceneObject mGOGlow = null!;
    [Part("GlobalNotification")] private NotificationGlobe mGOGlobalNotification = null!;
    [Part("Panel")] private RectNode panel = null!;
    [Part("Veil")] private PushButton mGOVeil = null!;
    [Part("ButtonDone")] private PushButton done = null!;
    [Part("ButtonClear")] private PushButton mButtonClear = null!;
    [Part("NewCreaturesWarning")] private SceneObject mGONewCreaturesWarning = null!;
    [Part("EmptyState")] private SceneObject mGOEmptyState = null!;
    [Part("ByElement")] private SceneObject mGOByElement = null!;
    [Part("ByRole")] private SceneObject mGOByRole = null!;
    [Part("ByHouse")] private SceneObject mGOByHouse = null!;
    [Part("ByRank")] private SceneObject mGOByRank = null!;
    [Part("ByNaturalRank")] private SceneObject mGOByNaturalRank = null!;
    [Part("ByTag")] private SceneObject mGOByTag = null!;
    [Part("ChosenLooks")] private TextView chosenLooks = null!;
    [Part("ByFavorite")] private SceneObject mGOByFavorite = null!;
    [Part("SameFamily")] private CreatureListFilterData mGOButtonSameFamily = null!;

    private readonly List<CreatureListFilterData> mListToggles = [];
    private Action<ICreatureFilter>? mFilterChangedCallback;
    private Action? mFilterClickedCallback;
    private TLevelFilter? mLevelFilter;
    private List<string>? mNewCreatures;
    private string mFilterName = "";
    private bool mCheckToggleChanged, mShowNewNotification;

    /// <summary>How many creatures the player had when the list was filled.</summary>
    private int owned;

    public bool Shown { get; private set; }

    /// <summary>What the place demands, as far as it is on. The player may leave out some of what it allows.</summary>
    public TLevelFilter? RestrictionLevelFilter { get; private set; }

    /// <summary>Where other buttons stand beside the filter: there the words that nobody looks so lie in the empty list.</summary>
    public SceneObject List
    {
        set
        {
            mGOEmptyState.Node.SetParent(value.Node, keepWorld: false);
            var words = (RectNode)mGOEmptyState.Node;
            words.AnchorMin = words.AnchorMax = words.Pivot = new Vector2(0.5f);
            words.AnchoredPosition = Vector2.Zero;
        }
    }

    /// <summary>The words stand where there is room: towards the middle of the window.</summary>
    public bool Empty
    {
        set
        {
            mGOEmptyState.SetActive(value);
            if (!value || mGOEmptyState.Node.Parent != Node || RectNode.WorldRect.Center.X < World.Current.Window.Size.X / 2) return;
            var words = (RectNode)mGOEmptyState.Node;
            words.AnchorMin = words.AnchorMax = words.Pivot = new Vector2(1, 0.5f);
            words.AnchoredPosition = new Vector2(-MathF.Abs(words.AnchoredPosition.X), 0);
        }
    }

    private CreatureListFilterComponent? Chosen => UIManager.Instance.CreatureFilter(mFilterName) as CreatureListFilterComponent;

    /// <param name="filterClicked">Instead of opening and closing the panel.</param>
    /// <param name="levelFilter">What the place demands; those words are on at first.</param>
    /// <param name="showDuplicates">Offers the relatives of the creature that is shown.</param>
    /// <param name="newCreatures">Creatures that the player shall not miss: a badge counts those that his choice hides.</param>
    public void configure(Action<ICreatureFilter>? filterChanged, string filterName, Action? filterClicked = null,
        bool showNotification = false, TLevelFilter? levelFilter = null, bool showDuplicates = false,
        IEnumerable<string>? newCreatures = null)
    {
        (mFilterChangedCallback, mFilterName, mFilterClickedCallback, mShowNewNotification) = (filterChanged, filterName, filterClicked, showNotification);
        if (newCreatures is not null) mNewCreatures = [.. newCreatures];
        mLevelFilter = levelFilter;
        mGOEmptyState.SetActive(false);
        mGOButtonSameFamily.Owner.SetActive(showDuplicates);
        foreach (var button in mGOByElement.GetAllBelow<CreatureListFilterData>())
            button.Owner.SetActive(CreatureConfigurationsManager.Instance.isElementValid(button.filterValue["Element".Length..]));
        __createTags();
        foreach (var toggle in mListToggles) toggle.Toggle.Changed -= __toggleChanged;
        mListToggles.Clear();
        mListToggles.AddRange(panel.Owner.GetAllBelow<CreatureListFilterData>().Where(toggle => toggle.Owner.ActiveSelf || toggle == mGOButtonSameFamily));
        foreach (var toggle in mListToggles) toggle.Toggle.Changed += __toggleChanged;
        if (Chosen is { AllowedFamilies: [var family, ..] }) mGOButtonSameFamily.filterValue = Family + family;
        var chosen = Chosen?.AllFilters ?? [];
        Set(toggle => chosen.Contains(toggle.filterValue));
    }

    /// <summary>Whom the place lets in, of those whom the player wants to see there. With all of its words off that is nobody.</summary>
    public bool isValid(CreatureData? creature) => mLevelFilter?.isValid(creature) != false && RestrictionLevelFilter?.isValid(creature) != false
        && (RestrictionLevelFilter is { AllFilters.Count: > 0 } || !mListToggles.Exists(IsDemanded));

    public void filterPressed()
    {
        if (Shown) Hide();
        else Show();
    }

    public void Show() => Open(true);
    public void Hide() => Open(false);

    /// <summary>Only what the place demands stays.</summary>
    public void clearPressed() => Set(static toggle => false);

    public void clearFilter() => clearFilterByName(mFilterName);
    public static void clearFilterByName(string name) => UIManager.Instance.ClearCreatureFilter(name);

    /// <summary>A filter that shows nobody would only puzzle the next time. While the list is being filled nobody knows.</summary>
    public void ForgetIfEmpty(UIScrollList? list)
    {
        if (list is { Loaded: true } && !HasElements(list)) clearFilter();
    }

    /// <summary>Words as in <see cref="TLevelFilter"/>, in place of what the player chose.</summary>
    public void addFilter(string filterValues)
    {
        var words = filterValues.Split(';');
        Set(toggle => words.Contains(toggle.filterValue));
    }

    public bool emptyFilter() => Chosen is not { AllFilters.Count: > 0 };
    public int getValidSkus(IEnumerable<string> ids) => ids.Count(id => Chosen?.isValid(CreatureManager.Instance.get(id)) != false);

    /// <summary>Whether the list shows anything that the choice lets through.</summary>
    public bool HasElements(UIScrollList? list) => list?.Box.Exists(out var box) == true
        && box.Objects.Any(element => element.Exists()
            && (!element.Get<TCreatureFilterHolder>().Exists(out var holder) || Chosen?.isValid(holder.Creature) != false));

    public void SetVisibility(bool showRank, bool showElement, bool showFavorite)
    {
        Show(mGOByRank, showRank);
        Show(mGOByElement, showElement);
        Show(mGOByFavorite, showFavorite);

        // Each group stands behind its heading.
        static void Show(SceneObject group, bool shown)
        {
            group.SetActive(shown);
            group.Node.Parent!.Children[group.Node.SiblingIndex - 1].Owner.SetActive(shown);
        }
    }

    public void hideOpenButton() => mButtonCreatureListFilter.Owner.SetActive(false);

    /// <summary>The screen shows another creature now.</summary>
    public void __creatureChanged(CreatureData creature) => mGOButtonSameFamily.filterValue = Family + creature.Family;

    protected override void OnCreated()
    {
        mButtonCreatureListFilter.Clicked += () => (mFilterClickedCallback ?? filterPressed)();
        mGOVeil.Clicked += Hide;
        done.Clicked += Hide;
        mButtonClear.Clicked += clearPressed;
        panel.Owner.SetActive(false);
    }

    protected override void OnDestroyed()
    {
        if (panel.Exists()) panel.Owner.Destroy();
    }

    private void Open(bool open)
    {
        Shown = open;
        if (open)
        {
            // Above everything that the screen has, wherever the button stands.
            var screen = Owner.GetAbove<UIBase>().Exists(out var found) ? found.Node : Node;
            panel.SetParent(screen, keepWorld: false);
            panel.SiblingIndex = screen.Children.Count - 1;
        }
        panel.Owner.SetActive(open);
        __refreshGlobalNotification();
    }

    /// <summary>The tags that creatures of the content have, before whatever else stands there.</summary>
    private void __createTags()
    {
        foreach (var old in mGOByTag.Node.Children.Where(static child => child.Owner.Name.StartsWith(Tag, StringComparison.Ordinal)).ToArray())
            old.Owner.DestroyNow();
        foreach (var tag in CreatureManager.Instance.getVisibleCreatureTags())
        {
            var toggle = mGOByTag.Node.Make<CreatureListFilterData>("UI/Prefabs/Lists/CreatureListFilterToggle");
            toggle.Owner.Name = Tag + tag.Name;
            toggle.filterValue = "tag:" + tag.Name;
            toggle.Node.SiblingIndex = 0;
            toggle.Icon = World.Current.Assets.Load<Sprite>("UI/Assets/Icons/" + tag.Icon);
            TooltipManager.Instance.add(toggle.Owner, null, TooltipManager.eAnchorType.E_TOP,
                TooltipManager.eTooltipType.E_SHORT_DESC, TooltipManager.eOffsetType.E_NONE, null, tag.TID);
        }
    }

    private void Set(Func<CreatureListFilterData, bool> isChosen)
    {
        mCheckToggleChanged = false;
        foreach (var toggle in mListToggles) toggle.Set(isChosen(toggle), usable: true);
        _configureRestrictionFilters();
        mCheckToggleChanged = true;
        __toggleChanged(true);
    }

    /// <summary>Where the place demands something of a kind, the player chooses nothing else of that kind.</summary>
    private void _configureRestrictionFilters()
    {
        if (mLevelFilter is not { } demanded) return;
        Restrict(mGOByRole, demanded.AllowedCreatureRole, static word => word);
        Restrict(mGOByHouse, demanded.AllowedCreatureHouse, static word => word);
        Restrict(mGOByElement, demanded.AllowedCreatureElements, static word => word["Element".Length..]);
        Restrict(mGOByTag, demanded.AllowedTags, static word => word["tag:".Length..]);
        Restrict(mGOByRank, demanded.AllowedCreatureRank, TLevelFilter.getRankLevel);
        Restrict(mGOByNaturalRank, demanded.AllowedCreatureNaturalRank, TLevelFilter.getRankLevel);
        if (demanded.AllowedFamilies is not [var family, ..]) return;
        mGOButtonSameFamily.filterValue = Family + family;
        mGOButtonSameFamily.Set(true, usable: true);
    }

    private void Restrict<T>(SceneObject group, List<T> allowed, Func<string, T> value)
    {
        if (allowed.Count == 0) return;
        foreach (var toggle in mListToggles.Where(toggle => UIUtils.is1stChildOf2nd(toggle.Owner, group)))
        {
            var isAllowed = allowed.Contains(value(toggle.filterValue));
            toggle.Set(isAllowed, isAllowed);
        }
    }

    private bool IsDemanded(CreatureListFilterData toggle) => mLevelFilter is { } demanded
        && (demanded.AllFilters.Contains(toggle.filterValue) || demanded.AllowedTags.Exists(tag => toggle.filterValue == "tag:" + tag)
            || demanded.AllowedFamilies is [var family, ..] && toggle.filterValue == Family + family);

    /// <summary>Somebody may have come while the list was covered. Screens that keep their list see to it themselves.</summary>
    public static void RefillOpen()
    {
        foreach (var filter in ObjectSearch.FindAll<CreatureListFilter>())
            if (filter.owned != CreatureManager.Instance.CountObtained
                && filter.Owner.GetAbove<IScreen>() is not (ScreenWithCreatureList or ScreenCharacterCollection)) filter.__toggleChanged(true);
    }

    private void __toggleChanged(bool on)
    {
        if (!mCheckToggleChanged) return;
        owned = CreatureManager.Instance.CountObtained;
        var words = mListToggles.Where(static toggle => toggle.Toggle.IsOn)
            .ToLookup(IsDemanded, static toggle => toggle.filterValue);
        var chosen = new CreatureListFilterComponent(string.Join(';', words[false].Distinct()));
        UIManager.Instance.SetCreatureFilter(mFilterName, chosen);
        RestrictionLevelFilter = new CreatureListFilterComponent(string.Join(';', words[true].Distinct()));
        NameLooks(chosen);
        mFilterChangedCallback?.Invoke(chosen);
        mGOGlow.SetActive(!emptyFilter());
        __refreshGlobalNotification();
    }

    /// <summary>Their pictures alone are riddles.</summary>
    private void NameLooks(CreatureListFilterComponent chosen)
    {
        var looks = string.Join(", ", chosen.AllFilters.Where(static word => word.StartsWith("tag:", StringComparison.Ordinal))
            .Select(static word => CreatureManager.Instance.getCreatureTag(word["tag:".Length..])?.TID).OfType<string>().Select(static tid => TranslationsManager.Instance.get(tid)));
        UIUtils.setText(chosenLooks, looks);
    }

    private void __refreshGlobalNotification()
    {
        mNewCreatures?.RemoveAll(id => CreatureManager.Instance.get(id) is not { } creature || Chosen?.isValid(creature) != false);
        var hidden = mShowNewNotification ? mNewCreatures?.Count ?? 0 : 0;
        mGOGlobalNotification.Show(hidden);
        mGONewCreaturesWarning.SetActive(hidden > 0 && Shown);
    }
}

/// <summary>A switch that stands for one word of a filter.</summary>
public sealed class CreatureListFilterData : Component
{
    [Part("Icon")] private ImageView icon = null!;

    [TemplateField] public string filterValue { get; set; } = "";

    public CheckToggle Toggle => Get<CheckToggle>()!;
    public Sprite? Icon { set => icon.Sprite = value; }

    /// <param name="usable">The player may change it.</param>
    public void Set(bool on, bool usable)
    {
        Toggle.IsOn = on;
        Toggle.Interactable = usable;
        UIUtils.setAlpha(Owner, usable || on ? 1 : 0.45f);
    }
}
