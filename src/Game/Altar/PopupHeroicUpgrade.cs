using System.Globalization;
using Stonewake.Engine.Ui;
using static Stonewake.Game.Collection.UIScrollListFilterTypeCreature;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;
using static Stonewake.Game.Tracking.TrackingStatesManager;

namespace Stonewake.Game.Altar;

/// <summary>Helpers for another heroic star. Parameters: the creature's id, ";" and the stat that the star raises.</summary>
public sealed class PopupHeroicUpgrade : PopupOfHelpers
{
    [Part("StatName")] private TextView statName = null!;
    [Part("StatAmount")] private TextView amount = null!;
    [Part("ItemStat")] private SceneObject item = null!;
    [Part("ButtonBack")] private PushButton otherStat = null!;

    private string mStat = "";

    protected override int CountHoles => mData.HeroicRank + 1;
    protected override bool IsAvailable => mData.IsReadyFor(Rite) && HeldItems >= NeededItems;
    protected override ScreenGodAltar.eAction Rite => ScreenGodAltar.eAction.E_HEROIC;
    protected override eWhere Where => eWhere.Heroic;
    protected override string FullTID => "TID_GOD_ALTAR_HEROIC_MAX_CREATURES";
    protected override string FilterName => "Heroic";
    protected override TRewardPack Prices => new([new TSingleReward_SC(HeroicStarsManager.Instance.getItemAmountAndSC(mData)?.RankUpSC ?? 0)]);

    protected override string InfoText
    {
        get
        {
            var (texts, kind) = (TranslationsManager.Instance,
                CreatureManager.Instance.getCreatureType(mData.CreatureType) ?? CreatureManager.Instance.getCreatureType("*"));
            return texts.get("TID_GOD_ALTAR_HEROIC_POPUP_CREATURE_MATERIALS", CountHoles.ToString(CultureInfo.InvariantCulture),
                texts.get((CountHoles > 1 ? kind?.GroupTIDPlural : kind?.GroupTIDSingular) ?? ""), texts.get("TID_GOD_ALTAR_HEROIC_TOOLTIP_HEROICS"));
        }
    }

    private Currency.eType Item => Currency.RewardTypeToCurrencyTypeEnums(HeroicStarsManager.Instance.getRewardByStat(mStat));
    private int NeededItems => HeroicStarsManager.Instance.getItemAmountAndSC(mData)?.Item ?? 0;
    private double HeldItems => PlayerProfile.Instance.getCurrency(Item);

    public override void configure(string parameters)
    {
        if (parameters.Split(';') is not [var id, var stat] || CreatureManager.Instance.Obtained.getById(id) is not { } creature) return;
        mStat = stat;
        Begin(creature, null);
        SetFilters(showRank: false, showElement: false, canOpen: true);
        // Later stars raise the same stat as the first one.
        otherStat.Owner.SetActive(creature.HeroicStat.Length == 0);
        ScreenGodAltar.configSlot(item, HeldItems, NeededItems, Currency.getTexture(Item));
    }

    public override void translate()
    {
        base.translate();
        __setTitleTID("TID_ALTAR_NEW_BADGE");
        if (StatsManager.Instance.getRuneStatByName(mStat) is not { } shown) return;
        UIUtils.setText(statName, TranslationsManager.Instance.get(shown.TID));
        UIUtils.setText(amount, HeroicAmount.Write(shown, HeroicStarsManager.Instance.getStatIncrements(mData)?.GetValueOrDefault(mStat) ?? 0));
    }

    protected override UIScrollListFilterClass List(TLevelFilter? restriction) =>
        UIScrollListFilterClass.idObtainedHeroic(mData.ID, true, false, CreatureStats.eMode.E_CLASS_LEVEL, eScreenFilter.GOD_ALTAR_HEROIC, [mData.ID]);

    protected override void Do()
    {
        ManagerGameFlow.getThis().addActionHeroic(mStat, Chosen, mData.ID, null);
        close();
        ManagerGameFlow.getThis().changeState(E_GOD_ALTAR_RESULT, null, nameof(ScreenGodAltar.eAction.E_HEROIC), mData.ID);
    }

    /// <summary>To the choice of the stat, which still stands below.</summary>
    [Tap("ButtonBack")]
    private void __backToSelect()
    {
        ManagerGameFlow.getThis().changeState(E_GOD_ALTAR_HEROIC_SELECT_STAT);
        close();
    }
}

/// <summary>Before the first heroic star: which stat shall all of them raise? Its parameter is the creature's id.</summary>
public sealed class PopupHeroicSelectStat : IPopup
{
    [Part("PillStat1")] private PopupHeroicSelectStatItem mGOStat1 = null!;
    [Part("PillStat2")] private PopupHeroicSelectStatItem mGOStat2 = null!;
    [Part("PillStat3")] private PopupHeroicSelectStatItem mGOStat3 = null!;

    public override void configure(string parameters)
    {
        if (CreatureManager.Instance.Obtained.getById(parameters) is not { } creature) return;
        var offered = HeroicStarsManager.Instance.getStatIncrements(creature)?.ToArray() ?? [];
        foreach (var (index, pill) in new[] { mGOStat1, mGOStat2, mGOStat3 }.Index())
        {
            pill.Owner.SetActive(index < offered.Length);
            if (index < offered.Length) pill.configure(creature, offered[index].Key, offered[index].Value);
        }
    }

    public override void forceClose()
    {
        ManagerGameFlow.getThis().changeState(E_GOD_ALTAR);
        close();
    }
}

/// <summary>One of the stats, with the badge that it takes.</summary>
public sealed class PopupHeroicSelectStatItem : Component
{
    [Part("Slot")] private SceneObject slot = null!;
    [Part("StatIcon")] private ImageView icon = null!;
    [Part("StatName")] private TextView statName = null!;
    [Part("StatAmount")] private TextView amount = null!;
    [Part("ButtonSelect")] private PushButton button = null!;

    private string mCreatureId = "", mStat = "";

    public void configure(CreatureData creature, string stat, double value)
    {
        (mCreatureId, mStat) = (creature.ID, stat);
        var item = Currency.RewardTypeToCurrencyTypeEnums(HeroicStarsManager.Instance.getRewardByStat(stat));
        var (held, needed) = (PlayerProfile.Instance.getCurrency(item), HeroicStarsManager.Instance.getItemAmountAndSC(creature)?.Item ?? 0);
        ScreenGodAltar.configSlot(slot, held, needed, Currency.getTexture(item));
        button.Interactable = held >= needed;
        if (StatsManager.Instance.getRuneStatByName(stat) is not { } shown) return;
        icon.Sprite = World.Current.Assets.Load<Sprite>("UI/Assets/Icons/" + shown.Icon);
        UIUtils.setText(statName, TranslationsManager.Instance.get(shown.TID));
        UIUtils.setText(amount, HeroicAmount.Write(shown, value));
    }

    [Tap("ButtonSelect")] private void __selected() => ManagerGameFlow.getThis().changeState(E_GOD_ALTAR_HEROIC, null, mCreatureId, mStat);
}

/// <summary>What each heroic star brings. Its parameter is the creature's id.</summary>
public sealed class PopupHeroicBonuses : IPopup
{
    [Part("Body")] private RectNode body = null!;
    [Part("LBox")] private RectNode box = null!;

    private UIScrollList mScrollList = null!;

    public override void configure(string parameters)
    {
        if (CreatureManager.Instance.get(parameters) is { } creature && SpellManager.Instance.getCreatureAuraClonedConfigured(creature) is null)
            foreach (var part in new[] { body, box }) part.SizeDelta -= ListHeroicBonuses.AuraRoom;
        mScrollList = new UIScrollList(ScrollBox.eScrollType.E_HORIZONTAL, Owner, multiple: false,
            center: true, canPick: false, "", "LBox", UIScrollListFilterClass.idHeroicStats(parameters));
    }

    public override void translate() => mScrollList.translate();

    public override void forceClose()
    {
        ManagerGameFlow.getThis().changeState(E_GOD_ALTAR);
        close();
    }
}

/// <summary>One heroic star: the stats up to it, and what the aura does then.</summary>
public sealed class ListHeroicBonuses : IScrollBoxItem
{
    /// <summary>Many creatures have no aura.</summary>
    public static readonly Vector2 AuraRoom = new(0, 270);

    private static readonly Colour Chosen = Colour.FromBytes(255, 117, 250);

    [Part("Title")] private TextView title = null!;
    [Part("Stars")] private NewRank stars = null!;
    [Part("stat1")] private SceneObject stat1 = null!;
    [Part("stat2")] private SceneObject stat2 = null!;
    [Part("stat3")] private SceneObject stat3 = null!;
    [Part("ActiveFX")] private SceneObject activeFX = null!;
    [Part("AuraAnchor")] private SceneObject auraAnchor = null!;
    [Part("AuraDescriptionText")] private TextView auraText = null!;

    /// <param name="star">From 1.</param>
    public void configure(CreatureData creature, int star)
    {
        var (texts, heroic, isHeld) = (TranslationsManager.Instance, HeroicStarsManager.Instance, star <= creature.HeroicRank);
        UIUtils.setText(title, texts.get($"TID_HEROIC_STAR_{star}"));
        stars.configure(NewRank.eMode.E_AS_LAYOUT, star, star);
        activeFX.SetActive(star == creature.HeroicRank);
        var then = creature.clone();
        then.HeroicRank = star - 1;
        var offered = heroic.getStatIncrements(then)?.Keys.ToArray() ?? [];
        then.HeroicRank = star;
        foreach (var (index, row) in new[] { stat1, stat2, stat3 }.Index())
        {
            row.SetActive(index < offered.Length);
            if (index >= offered.Length || StatsManager.Instance.getRuneStatByName(offered[index]) is not { } shown) continue;
            var isOwn = offered[index] == creature.HeroicStat;
            row.FindBelow("Icon")!.Get<ImageView>()!.Sprite = World.Current.Assets.Load<Sprite>("UI/Assets/Icons/" + shown.Icon);
            var (name, amount) = (row.FindBelow("StatName")!.Get<TextView>()!, row.FindBelow("Amount")!.Get<TextView>()!);
            UIUtils.setText(name, texts.get(shown.TID));
            UIUtils.setText(amount, HeroicAmount.Write(shown, heroic.getAccumulatedStatForLevelAndStat(then, star, offered[index])));
            row.FindBelow("tipBonus")!.SetActive(isOwn);
            if (isOwn) name.Colour = Chosen;
            // What can still come is green.
            if (creature.HeroicStat.Length > 0 && (isHeld || !isOwn)) amount.Colour = Colour.White;
        }
        if (UIUtils.createAuraIcon(auraAnchor, then, null, avoidDisabled: true, null) == null) RectNode.SizeDelta -= AuraRoom;
        if (SpellManager.Instance.getCreatureAuraClonedConfigured(then) is { } aura) UIUtils.setText(auraText, texts.AuraUdatedTIDValue(aura));
    }
}
