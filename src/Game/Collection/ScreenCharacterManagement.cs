using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Collection;

/// <summary>Where the player looks after a creature, and from where all that can be done with it begins.</summary>
public sealed class ScreenCharacterManagement : ScreenWithCreatures
{
    private const float Stamp = 0.5f, StampSize = 14;

    [Part("LeftPanel")] private ScreenCharacterManagementLeftPanel mGOLeftPanel = null!;
    [Part("RightPanel")] private ScreenCharacterManagementRightPanel mGORightPanel = null!;
    [Part("ButtonGodAltar")] private SceneObject mGOButtonGodAltar = null!;
    [Part("FavIcon")] private SceneObject mGOFavIcon = null!;

    private readonly VisualFXManager mVisualFavsFXs = new();
    private CreatureData? shown;

    public override string GetName() => "CharacterManagement";
    protected override UIScrollListFilterTypeCreature.eScreenFilter ListKind => UIScrollListFilterTypeCreature.eScreenFilter.CHARACTER_MANAGEMENT;
    protected override bool ShowsRunes => true;

    public override void configure(string parameters)
    {
        __setTitleTID("TID_CREATURE_PLURAL_TITLE");
        mGOLeftPanel.configure(__favsChanged);
        mGORightPanel.configure();
        GameNotificationsManager.Instance.addNotification(GameNotificationsManager.eNotificationType.NONE,
            mGOButtonGodAltar.FindBelow("notificationParent"), CanWarm, null, GameNotificationsManager.NotificationGlobeType.RED);
        base.configure(parameters);
        // Who has no crew for a boat looks for it here.
        if (parameters.Split(';') is ["LandExpeditionsManualSelect", var slot]
            && LandExpeditionsManager.Instance.GetExpeditionBySlotId(slot) is { } trip)
            mFilter.addFilter(trip.GetRestricitonsFilterToCharacterManagement());
        mCreatureHolder.setCallbackClickOnRunes(() => HandOn(E_CHARACTER_MANAGEMENT_RUNES));
    }

    public override void translate()
    {
        mGOLeftPanel.translate();
        mGORightPanel.translate();
    }

    public override void update()
    {
        mVisualFavsFXs.update();
        base.update();
    }

    public void UpdateWikiStats() => mGORightPanel.UpdateWikiStats();

    /// <summary>As if the player had tapped its card.</summary>
    public void OnSimulatedTapElement(string id) => __addCreature(id);

    /// <summary>After a sale. Whoever stood here may have gone.</summary>
    public void refresh()
    {
        if (CreatureManager.Instance.isObtained(mCreatureHolder.ID)) reorder(mFilter);
        else mFilter.clearPressed();
    }

    /// <summary>Another choice shows its first creature.</summary>
    protected override void reorder(ICreatureFilter filter)
    {
        ShowFirst();
        base.reorder(filter);
    }

    protected override void ShowCreature(CreatureData creature)
    {
        shown = creature;
        mCreatureHolder.PlusButtonsVisible = true;
        mGOLeftPanel.setCreatureSku(creature.ID);
        mGORightPanel.setCreatureSku(creature.ID);
        GameNotificationsManager.Instance.forceExecute();
    }

    /// <summary>The Warming Stone can do something for the creature in view.</summary>
    private bool CanWarm() => shown is { } creature && Enum.GetValues<ScreenGodAltar.eAction>().Any(creature.IsWorthABadge);

    protected override void __back() => __home();

    protected override void __home()
    {
        CreatureManager.Instance.Obtained.creaturesViewed();
        base.__home();
    }

    private void __favsChanged(bool favs)
    {
        if (favs)
        {
            mVisualFavsFXs.clear();
            mVisualFavsFXs.addScale(mGOFavIcon, Stamp, 0, IEaseFunction.eType.E_LINEAL, false, false, new Vector3(StampSize), Vector3.One);
            mVisualFavsFXs.addAlpha(mGOFavIcon, Stamp, 0, IEaseFunction.eType.E_LINEAL, false, false, 1, 0);
        }
        RefillList();
    }

    [Tap("ButtonGodAltar")] private void __godAltar() => HandOn(E_GOD_ALTAR);

    [Tap("ButtonCompare")]
    private void __compare()
    {
        if (mCreatureHolder.HasCreature)
            ManagerGameFlow.getThis().changeState(E_CHARACTER_MANAGEMENT_COMPARE, FadeBlocker.FADE_BASIC, close, mCreatureHolder.ID);
    }

    [Tap("ButtonCollection")] private void __collection() => ManagerGameFlow.getThis().changeState(E_CHARACTER_COLLECTION);
    [Tap("ButtonInventory")] private void __inventory() => ManagerGameFlow.getThis().changeState(E_INVENTORY);
    [Tap("ButtonSellCreatures")] private void __sell() => ManagerGameFlow.getThis().changeState(E_SELL_CREATURES);

    private void HandOn(ManagerGameFlow.eGameState state)
    {
        var id = mCreatureHolder.ID;
        if (mCreatureHolder.HasCreature) CreatureHandover.Leave(this, mCreatureHolder, () => ManagerGameFlow.getThis().changeState(state, close, id));
    }
}

/// <summary>Who the creature is and what it can do.</summary>
public sealed class ScreenCharacterManagementLeftPanel : Component
{
    [Part("CreatureBasicInfo")] private CreatureBasicInfo mGOCreatureInfo = null!;
    [Part("CreatureSpellsPanel")] private CreatureSpellsPanel spells = null!;
    [Part("Aura")] private AuraPanel mGOAura = null!;
    [Part("TooltipAnchor")] private SceneObject tooltipAnchor = null!;

    private string mSku = "";

    /// <param name="callbackToAddFavs">Hears whether the creature is a favourite now.</param>
    public void configure(Action<bool> callbackToAddFavs) => mGOCreatureInfo.configureCallback(callbackToAddFavs);

    public void setCreatureSku(string sku)
    {
        if (CreatureManager.Instance.get(sku) is not { } creature) return;
        mSku = sku;
        mGOCreatureInfo.setUp(creature, _xpVisible: true);
        spells.setUp(sku, tooltipAnchor);
        mGOAura.setUp(creature, tooltipAnchor);
    }

    public void translate() => setCreatureSku(mSku);
}

/// <summary>What the creature is made of, and what others think of it.</summary>
public sealed class ScreenCharacterManagementRightPanel : Component
{
    [Part("CreatureStatsPanel")] private CreatureStatsPanel mGOBasicStats = null!;
    [Part("CreatureWikiPanel")] private CreatureWikiPanel mGOPanelWiki = null!;
    [Part("BtnWiki")] private CustomToggle mGOBtnWiki = null!;
    [Part("ButtonWiki")] private SceneObject mGOBtnVote = null!;

    private string mCreatureSku = "";

    public void configure()
    {
        mGOBasicStats.setUp(IStatBarType.eStatBarType.E_SINGLE);
        mGOPanelWiki.configure(CreatureWikiPanel.eUsage.CHARACTER_MANAGEMENT);
        GameNotificationsManager.Instance.addNotification(GameNotificationsManager.eNotificationType.NONE, mGOBtnWiki.Owner.FindBelow("notificationParent"),
            static () => !PersistenceManager.Instance.UnlockedWiki, null, GameNotificationsManager.NotificationGlobeType.RED);
        mGOBtnWiki.Changed += static on =>
        {
            if (!on || PersistenceManager.Instance.UnlockedWiki) return;
            PersistenceManager.Instance.UnlockedWiki = true;
            GameNotificationsManager.Instance.forceExecute();
        };
    }

    public void setCreatureSku(string sku)
    {
        mCreatureSku = sku;
        mGOBasicStats.setValues(sku, true, IStatBarType.eIncrementType.E_RUNE_AS_INCREMENT);
        UpdateWikiStats();
    }

    /// <summary>The player may have voted.</summary>
    public void UpdateWikiStats()
    {
        mGOPanelWiki.setCreatureSku(mCreatureSku);
        UIUtils.setText(mGOBtnVote.FindBelow("Text"),
            TranslationsManager.Instance.get(AvatarManager.Instance.IsFeatureObtained("wiki") ? "TID_WIKI_VOTE" : "TID_WIKI_SEE_MORE"));
    }

    public void translate()
    {
        mGOBasicStats.translate();
        UpdateWikiStats();
    }

    [Tap("ButtonWiki")] private void __EditVotes() => ManagerGameFlow.getThis().changeState(E_CHARACTER_WIKI, null, mCreatureSku);
}
