using System.Globalization;
using Stonewake.Engine.Ui;
using static Stonewake.Game.Collection.IStatBarType;

namespace Stonewake.Game.Altar;

/// <summary>The tea that the player has.</summary>
public sealed class ScreenGodAltarLeftLevelUp : ScreenGodAltarTab
{
    [Part("PotionsL1")] private SceneObject mGOPotionSmall = null!;
    [Part("PotionsL2")] private SceneObject mGOPotionMedium = null!;
    [Part("PotionsL3")] private SceneObject mGOPotionBig = null!;
    [Part("TooltipAnchor")] private SceneObject mGOTooltipAnchor = null!;

    public override void setCreatureSku(string creatureSku)
    {
        foreach (var (size, slot) in new[] { mGOPotionSmall, mGOPotionMedium, mGOPotionBig }.Index())
        {
            var held = PotionsManager.Instance.countObtained(PotionsManager.Instance.getSkuForSize((PotionsManager.eSize)size));
            UIUtils.setText(slot.FindBelow("Amount"), AltarNeeds.Write(held));
            AddTooltip(slot, mGOTooltipAnchor, PotionsManager.getFullTIDForSize((PotionsManager.eSize)size, true));
        }
    }
}

/// <summary>The stats that grow with the level.</summary>
public sealed class ScreenGodAltarRightLevelUp : ScreenGodAltarTab
{
    [Part("MainStatsAnchor")] private SceneObject mGOMainStatsAnchor = null!;

    public override void setCreatureSku(string creatureSku) =>
        AltarStats.Show(mGOMainStatsAnchor, CreatureManager.Instance.get(creatureSku), eStatBarType.E_SINGLE, eIncrementType.E_NONE);
}

internal static class AltarStats
{
    /// <summary>Fills the bars of a panel, which are called after their stats.</summary>
    public static void Show(SceneObject place, CreatureData? creature, eStatBarType kind, eIncrementType increment)
    {
        foreach (var bar in place.GetAllBelow<StatBar>())
        {
            IStatBarType? type = bar.Owner.Name switch
            {
                "HP" => new StatBarTypeLife(kind),
                "Attack" => new StatBarTypeAttack(kind),
                "Defense" => new StatBarTypeDefense(kind),
                "CProb" => new StatBarTypeCriticalProbability(kind),
                _ => null,
            };
            if (type is null) continue;
            bar.setUp(type);
            bar.setValue(true, creature, increment);
        }
    }
}

/// <summary>Which creatures another star takes, and how many there are.</summary>
public sealed class ScreenGodAltarLeftRankUp : ScreenGodAltarTab
{
    [Part("RankUpObject")] private SceneObject mGORankObject = null!;
    [Part("RankUpHum")] private SceneObject hum = null!;
    [Part("Icon")] private NewRank mGORankStars = null!;
    [Part("Kind")] private SceneObject kind = null!;
    [Part("RankUpText")] private TextView text = null!;
    [Part("TooltipAnchor")] private SceneObject mGOTooltipAnchor = null!;

    public override void setCreatureSku(string creatureSku)
    {
        if (CreatureManager.Instance.get(creatureSku) is not { } creature) return;
        var isInfinite = creature.Rank >= AltarNeeds.Highest;
        mGORankStars.configure(NewRank.eMode.E_SHOW_HOLES, Math.Min(creature.Rank, AltarNeeds.Highest), 0);
        kind.Node.DestroyChildren();
        kind.SetActive(isInfinite);
        mGORankStars.Owner.SetActive(!isInfinite);
        if (isInfinite && CreatureManager.Instance.cloneFromBase(creature.Sku) is { } wanted)
        {
            wanted.Rank = AltarNeeds.Highest;
            AltarCards.Make(kind, creature.Sku, CreatureStats.eMode.E_NONE, wanted);
        }
        ScreenGodAltar.configSlot(mGORankObject, creature.CountForRankUp, creature.HelpersForRankUp, "");
        // The first stars cost only Clinks, which stand on the button.
        var more = isInfinite
            ? RankManager.Instance.getPriceForInfinite(creature.RankBase)?.Rewards.FirstOrDefault(static good => good is not TSingleReward_SC)
            : null;
        hum.SetActive(more is not null);
        if (more is not null)
        {
            ScreenGodAltar.configSlot(hum, more.CurrentAmount, more.Amount, more.Icon);
            AddTooltip(hum, mGOTooltipAnchor, more.TID);
        }
        UIUtils.setText(text,
            Translate(isInfinite ? "TID_INFINITE_RANK_INFO" : "TID_ALTAR_STAR_INFO", creature.HelpersForRankUp.ToString(CultureInfo.InvariantCulture)));
        AddTooltip(mGORankObject, mGOTooltipAnchor, isInfinite ? "TID_EVOLVE_RANK_INFINITE_CREATURE" : $"TID_EVOLVE_RANK_{creature.Rank}_CREATURE");
    }
}

/// <summary>What another star makes of the creature.</summary>
public sealed class ScreenGodAltarRightRankUp : ScreenGodAltarTab
{
    [Part("CurrentRankAnchor")] private NewRank mGORank = null!;
    [Part("UpgradeRankAnchor")] private NewRank mGOUpgrade = null!;
    [Part("LevelPreview")] private SceneObject mGOLevelPreview = null!;
    [Part("Current")] private TextView current = null!;
    [Part("Upgrade")] private TextView next = null!;
    [Part("LevelPreviewInfinite")] private SceneObject mGOLevelPreviewInfinite = null!;
    [Part("Level")] private TextView level = null!;
    [Part("SameLevel")] private TextView sameLevel = null!;
    [Part("Begins")] private SceneObject begins = null!;
    [Part("MainStatsAnchor")] private SceneObject mGOMainStatsAnchor = null!;

    public override void setCreatureSku(string creatureSku)
    {
        if (CreatureManager.Instance.get(creatureSku) is not { } creature) return;
        var isInfinite = creature.Rank >= AltarNeeds.Highest;
        mGORank.configure(NewRank.eMode.E_SHOW_HOLES, creature.Rank, 0);
        mGOUpgrade.configure(NewRank.eMode.E_SHOW_HOLES, creature.Rank + 1, 0);
        // Past the last rank there are no more levels, and none is lost.
        mGOLevelPreviewInfinite.SetActive(isInfinite);
        foreach (var part in new[] { mGOLevelPreview, begins }) part.SetActive(!isInfinite);
        foreach (var text in new[] { level, sameLevel }) UIUtils.setText(text, Translate("TID_LEVEL", Cap(creature.Rank)));
        UIUtils.setText(current, Translate("TID_LEVEL_OF", Cap(creature.Rank), Cap(creature.Rank)));
        UIUtils.setText(next, Translate("TID_LEVEL_OF", "1", Cap(creature.Rank + 1)));
        // A grander shape brings the strength of its stars with it, so that stars up to there add hardly anything.
        UIUtils.setText(begins, creature.Rank < creature.RankBase
            ? Translate("TID_ALTAR_STAR_SHAPE", creature.RankBase.ToString(CultureInfo.InvariantCulture))
            : Translate("TID_ALTAR_STAR_BEGINS"));
        AltarStats.Show(mGOMainStatsAnchor, creature, eStatBarType.E_SINGLE_2, eIncrementType.E_MAX_LEVEL);
    }

    private static string Cap(int rank) =>
        (RankManager.Instance.getRank(rank) ?? RankManager.Instance.getRank(AltarNeeds.Highest))?.MaxLevelByRank.ToString(CultureInfo.InvariantCulture) ?? "";
}

/// <summary>The book and the creatures that a lesson takes.</summary>
public sealed class ScreenGodAltarLeftSkillUp : ScreenGodAltarTab
{
    [Part("SkillUpObjectBook")] private SceneObject mGOSkillUpObjectBook = null!;
    [Part("SkillUpObjectElement")] private SceneObject mGOSkillUObjectElement = null!;
    [Part("TooltipAnchor")] private SceneObject mGOTooltipAnchor = null!;

    public override void setCreatureSku(string creatureSku)
    {
        if (CreatureManager.Instance.get(creatureSku) is not { } creature) return;
        foreach (var book in AltarNeed.Of(CurrenciesManager.Instance.LessonPrice(creature.Element)))
        {
            ScreenGodAltar.configSlot(mGOSkillUpObjectBook, book.Held, book.Needed, book.Icon);
            AddTooltip(mGOSkillUpObjectBook, mGOTooltipAnchor, book);
        }
        ScreenGodAltar.configSlot(mGOSkillUObjectElement, creature.CountForSkillUp, creature.HelpersForSkillUp, "UI/Assets/Icons/icon-" + creature.Element);
        AddTooltip(mGOSkillUObjectElement, mGOTooltipAnchor, CreatureData.getElementNameCreature(creature.Element));
    }
}

/// <summary>The creature's spells, and how far it has come with each.</summary>
public sealed class ScreenGodAltarRightSkillUp : ScreenGodAltarTab
{
    private static readonly Colour Learnt = Colour.FromBytes(0, 255, 44), Chosen = Colour.FromBytes(0, 254, 255);

    [Part("SpellsPanelAnchor")] private SceneObject mGOSpellsPanelAnchor = null!;
    [Part("SkillName")] private TextView mGOSkillName = null!;
    [Part("Levels")] private SceneObject mGOLevelsBox = null!;
    [Part("NoSkillupText")] private SceneObject mGONoSkillupText = null!;
    [Part("TooltipAnchor")] private SceneObject mGOTooltipAnchor = null!;

    private readonly List<SceneObject> spells = [];
    private CreatureData? mData;
    private int mSelectedSpell;

    public string SelectedSpellSku => mData?.getSpellAt(mSelectedSpell)?.Sku ?? "";

    public override void setCreatureSku(string creatureSku)
    {
        if (CreatureManager.Instance.get(creatureSku) is not { } creature) return;
        var chosen = creature.ID == mData?.ID ? mSelectedSpell : 0;
        mData = creature;
        mGOSpellsPanelAnchor.Node.DestroyChildren();
        spells.Clear();
        for (var i = 0; i < creature.CountSpells; i++)
        {
            var index = i;
            var button = mGOSpellsPanelAnchor.Node.Make("UI/Screens/ScreenGodAltar Items/AltarSpell");
            button.GetBelow<ListCreatureSpell>()!.configure(creature, i);
            UIUtils.setButtonCallback(button, () => __select(index, skillUp: false));
            if (SpellManager.Instance.getCreatureSpellClonedConfigured(creature, i) is { } spell)
                TooltipManager.Instance.AddCreatureSpell(spell, button, mGOTooltipAnchor);
            spells.Add(button);
        }
        __select(chosen, skillUp: false);
    }

    /// <summary>The one that has just become better.</summary>
    public void selectSpell(int index) => __select(index, skillUp: true);

    public override void translate()
    {
        foreach (var line in mGOLevelsBox.GetAllBelow<ScreenGodAltarLevelDescriptionText>()) line.translate();
        if (mData?.getSpellAt(mSelectedSpell) is { } spell) UIUtils.setText(mGOSkillName, Translate(spell.NameTID));
    }

    private void __select(int index, bool skillUp)
    {
        if (mData?.getSpellAt(index) is not { } spell) return;
        mSelectedSpell = index;
        foreach (var (number, button) in spells.Index())
            if (button.FindBelow("GlowHighlighted").Exists(out var glow))
            {
                glow.SetActive(number == index);
                glow.Get<ImageView>()!.Colour = skillUp ? Learnt : Chosen;
            }
        mGOLevelsBox.Node.DestroyChildren();
        var steps = SpellManager.Instance.getCreatureSpell(spell.Sku)?.SpellSkillUps ?? [];
        foreach (var (number, step) in steps.Index())
            mGOLevelsBox.Node.Make<ScreenGodAltarLevelDescriptionText>("UI/Screens/ScreenGodAltar Items/ScreenGodAltarLevelDescriptionText").configure(
                number < spell.Level - 1 ? ScreenGodAltarLevelDescriptionText.eStatus.E_DONE
                : number == spell.Level - 1 ? ScreenGodAltarLevelDescriptionText.eStatus.E_CURRENT : ScreenGodAltarLevelDescriptionText.eStatus.E_NEXT, step);
        mGONoSkillupText.SetActive(steps.Count == 0);
        translate();
    }
}

internal static class AltarCards
{
    /// <summary>A creature's card in the middle of a place, as large as the place allows.</summary>
    public static ListCreatureCircularCard? Make(SceneObject place, string id, CreatureStats.eMode mode, CreatureData? cd = null, bool showRunes = false)
    {
        if ((cd ?? CreatureManager.Instance.get(id)) is not { } creature || !creature.CircularPrefab.Exists(out var template)
            || !template.Create(place.Node).Get<ListCreatureCircularCard>().Exists(out var card)) return null;
        (card.RectNode.AnchorMin, card.RectNode.AnchorMax, card.RectNode.Pivot) = (new Vector2(0.5f), new Vector2(0.5f), new Vector2(0.5f));
        card.RectNode.AnchoredPosition = Vector2.Zero;
        card.Node.LocalScale = new Vector3(MathF.Min(1, ((RectNode)place.Node).Rect.Size.Y / card.RectNode.Rect.Size.Y));
        // Small cards show less.
        card.setUp(id, mode, creature, showWithRunes: showRunes);
        card.GlowEnabled = false;
        return card;
    }
}
