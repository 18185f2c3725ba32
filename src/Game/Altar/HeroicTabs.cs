using System.Globalization;
using Stonewake.Engine.Ui;
using static Stonewake.Game.Ui.Tooltips.TooltipManager;

namespace Stonewake.Game.Altar;

/// <summary>Helpers and badges for another heroic star.</summary>
public sealed class ScreenGodAltarLeftHeroicStar : ScreenGodAltarTab
{
    private const float Missing = 0.6f;

    [Part("Creatures")] private SceneObject creatures = null!;
    [Part("Essences")] private SceneObject essences = null!;
    [Part("Duplicates")] private SceneObject mGODuplicates = null!;
    [Part("Spiders")] private SceneObject mGOSpiders = null!;
    [Part("Item1")] private SceneObject mGOItem1 = null!;
    [Part("Item2")] private SceneObject mGOItem2 = null!;
    [Part("Item3")] private SceneObject mGOItem3 = null!;
    [Part("TooltipAnchor")] private SceneObject mGOTooltipAnchor = null!;

    public override void setCreatureSku(string creatureSku)
    {
        if (CreatureManager.Instance.get(creatureSku) is not { } creature) return;
        ScreenGodAltar.configSlot(creatures, creature.CountForHeroic, creature.HeroicRank + 1, "");
        ScreenGodAltar.configSlot(essences, creature.HeroicItems, HeroicStarsManager.Instance.getItemAmountAndSC(creature)?.Item ?? 1, "");
        var items = HeroicStarsManager.Instance.getAvailableItemsToUse(creature);
        foreach (var (index, slot) in new[] { mGOItem1, mGOItem2, mGOItem3 }.Index())
        {
            slot.SetActive(index < items.Count);
            if (index < items.Count) ShowItem(slot, items[index]);
        }
        AddRequirements(mGODuplicates, creatureSku, isHeroic: false);
        AddRequirements(mGOSpiders, creatureSku, isHeroic: true);
    }

    private void ShowItem(SceneObject slot, TSingleReward.eRewardType item)
    {
        var currency = Currency.RewardTypeToCurrencyTypeEnums(item);
        var held = PlayerProfile.Instance.getCurrency(currency);
        slot.FindBelow("Icon")!.Get<ImageView>()!.Sprite = World.Current.Assets.Load<Sprite>(Currency.getTexture(currency));
        slot.FindBelow("IcCheck")!.SetActive(held > 0);
        UIUtils.setText(slot.FindBelow("StatName"), Translate(HeroicStarsManager.Instance.getStatTID(HeroicStarsManager.Instance.getStatByReward(item))));
        UIUtils.setAlpha(slot, held > 0 ? 1 : Missing);
        TooltipManager.Instance.remove(slot);
        TooltipManager.Instance.add(slot, mGOTooltipAnchor, eAnchorType.E_CENTER, eTooltipType.E_TITLE_TEXT_AMOUNT, eOffsetType.E_NONE, null,
            "TID_GOD_ALTAR_HEROIC_TOOLTIP_INVENTORY", Currency.fullTID(currency, plural: false), AltarNeeds.Write(held));
    }

    private void AddRequirements(SceneObject target, string creatureSku, bool isHeroic)
    {
        TooltipManager.Instance.remove(target);
        TooltipManager.Instance.add(target, mGOTooltipAnchor, eAnchorType.E_CENTER,
            eTooltipType.HEROIC_REQUIREMENTS, eOffsetType.E_NONE, null, creatureSku, isHeroic.ToString());
    }
}

/// <summary>What another heroic star adds. With the first one the player chooses among three stats.</summary>
public sealed class ScreenGodAltarRightHeroic : ScreenGodAltarTab
{
    [Part("Stars")] private SceneObject mGOStars = null!;
    [Part("Current")] private NewRank mGOCurrent = null!;
    [Part("Upgrade")] private NewRank mGOUpgrade = null!;
    [Part("StatsX3")] private SceneObject mGOStatsX3 = null!;
    [Part("Stat1")] private SceneObject mGOStat1 = null!;
    [Part("Stat2")] private SceneObject mGOStat2 = null!;
    [Part("Stat3")] private SceneObject mGOStat3 = null!;
    [Part("Stats")] private SceneObject mGOStats = null!;
    [Part("CurrentStat")] private SceneObject mGOCurrentStat = null!;
    [Part("NextStat")] private SceneObject mGONextStat = null!;
    [Part("Grows")] private SceneObject grows = null!;
    [Part("AuraIcon")] private SceneObject mGOAuraIcon = null!;
    [Part("AuraWords")] private SceneObject auraWords = null!;
    [Part("OneOfThese")] private SceneObject oneOfThese = null!;
    [Part("AnchorTooltipAura")] private SceneObject mGOAnchorTooltipAura = null!;

    private string mSku = "";

    public override void setCreatureSku(string creatureSku)
    {
        if (CreatureManager.Instance.get(creatureSku) is not { } creature) return;
        mSku = creatureSku;
        var hasAura = UIUtils.createAuraIcon(mGOAuraIcon, creature, mGOAnchorTooltipAura, avoidDisabled: false, null) != null;
        foreach (var part in new[] { mGOAuraIcon, auraWords }) UIUtils.setGOVisible(part, hasAura, hasAura);
        UIUtils.setText(auraWords, creature.HasLastHeroicStar ? "" : Translate(creature.HeroicRank == 0 ? "TID_ALTAR_AURA" : "TID_ALTAR_AURA_GROWS"));
        var stars = HeroicStarsManager.Instance;
        mGOStars.SetActive(!creature.HasLastHeroicStar);
        mGOCurrent.configure(NewRank.eMode.E_SHOW_HOLES, creature);
        mGOUpgrade.configure(NewRank.eMode.E_SHOW_HOLES, creature.Rank, creature.HeroicRank + 1);
        mGOStats.SetActive(creature.HeroicRank > 0);
        foreach (var part in new[] { mGOStatsX3, oneOfThese }) part.SetActive(creature.HeroicRank == 0);
        if (creature.HeroicRank > 0)
        {
            foreach (var part in new[] { grows, mGONextStat }) part.SetActive(!creature.HasLastHeroicStar);
            __setStat(mGOCurrentStat, creature.HeroicStat, stars.getAccumulatedStatForLevelAndStat(creature));
            __setStat(mGONextStat, creature.HeroicStat, stars.getAccumulatedStatForLevelAndStat(creature, creature.HeroicRank + 1, creature.HeroicStat));
            return;
        }
        var offered = stars.getStatIncrements(creature)?.ToArray() ?? [];
        foreach (var (index, row) in new[] { mGOStat1, mGOStat2, mGOStat3 }.Index())
        {
            row.SetActive(index < offered.Length);
            if (index < offered.Length) __setStat(row, offered[index].Key, offered[index].Value);
        }
    }

    private static void __setStat(SceneObject row, string stat, double value)
    {
        if (StatsManager.Instance.getRuneStatByName(stat) is not { } shown) return;
        row.FindBelow("Icon")!.Get<ImageView>()!.Sprite = World.Current.Assets.Load<Sprite>("UI/Assets/Icons/" + shown.Icon);
        UIUtils.setText(row.FindBelow("StatName"), Translate(shown.TID));
        UIUtils.setText(row.FindBelow("Amount"), HeroicAmount.Write(shown, value));
    }

    [Tap("ButtonBonuses")]
    private void __bonusesPressed() =>
        ManagerGameFlow.getThis().changeState(ManagerGameFlow.eGameState.E_GOD_ALTAR_HEROIC_BONUSES, null, mSku);
}

internal static class HeroicAmount
{
    public static string Write(StatsManager.UIData stat, double value) =>
        "+" + stat.With(AltarNeeds.Write(Math.Round(value * stat.Multiplier, MidpointRounding.ToEven)));
}

/// <summary>How many creatures could help, and what the others lack. Parameters: the creature's id, and "True" for those that help everybody.</summary>
public sealed class HeroicCreatureRequirementsTooltip : ITooltip
{
    [Part("AmountDuplicates")] private TextView duplicates = null!;
    [Part("AmountStars")] private TextView withStars = null!;
    [Part("AmountLevel")] private TextView withLevel = null!;
    [Part("AmountTotal")] private TextView total = null!;
    [Part("NameDuplicates")] private TextView nameDuplicates = null!;
    [Part("NameStars")] private TextView nameStars = null!;
    [Part("NameLevel")] private TextView nameLevel = null!;

    private string mCreatureID = "";
    private bool mHeroicCreatures;

    public override void configure(string[] parameters)
    {
        if (parameters is [var id, var heroic]) (mCreatureID, mHeroicCreatures) = (id, heroic == bool.TrueString);
    }

    public override void translate()
    {
        var creatures = CreatureManager.Instance;
        if (creatures.get(mCreatureID) is not { } creature) return;
        var found = mHeroicCreatures ? creatures.getHeroicSpider(mCreatureID) : creatures.getHeroicData(mCreatureID);
        // The last number is the one that the stone counts.
        var ready = creature.HelpersFor(ScreenGodAltar.eAction.E_HEROIC).Count(helper => found.Usable.Contains(helper.ID));
        foreach (var (label, count) in new[]
        {
            (duplicates, found.Duplicates), (withStars, found.WithStars), (withLevel, found.Usable.Count), (total, ready)
        })
            UIUtils.setText(label, count.ToString(CultureInfo.InvariantCulture));
        UIUtils.setText(nameDuplicates, Translate(mHeroicCreatures ? "TID_GOD_ALTAR_HEROIC_TOOLTIP_HEROICS" : "TID_GOD_ALTAR_HEROIC_TOOLTIP_DUPLICATES"));
        UIUtils.setText(nameStars, Translate($"TID_RANK_{creature.HeroicRank + 1}"));
        if (RankManager.Instance.getRank(creature.HeroicRank + 1) is { } rank)
            UIUtils.setText(nameLevel, TranslationsManager.Instance.get("TID_LEVEL", rank.MaxLevelByRank.ToString(CultureInfo.InvariantCulture)));
    }
}
