using System.Globalization;
using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Collection;

/// <summary>Two of the player's creatures side by side. Its parameter is the one on the right.</summary>
public sealed class ScreenCharacterCompare : ScreenWithCreatureList
{
    [Part("LeftSide")] private ComparedCreature left = null!;
    [Part("RightSide")] private ComparedCreature right = null!;
    [Part("CreatureStatsPanel")] private CreatureStatsPanel mGOBasicStats = null!;

    private string mSku = "";

    public override string GetName() => "CharacterCompare";
    public override bool IsFullyLoaded => left.Holder.IsFullyLoaded && right.Holder.IsFullyLoaded;
    protected override UIScrollListFilterTypeCreature.eScreenFilter ListKind => UIScrollListFilterTypeCreature.eScreenFilter.CHARACTER_COMPARE;
    protected override IEnumerable<string> Chosen => new[] { left.Holder.ID, right.Holder.ID }.Where(static id => id.Length > 0);

    public override void configure(string parameters)
    {
        __setTitleTID("TID_CREATURE_PLURAL_TITLE");
        mGOBasicStats.setUp(IStatBarType.eStatBarType.E_DOUBLE);
        left.configure();
        right.configure();
        base.configure(parameters);
        if (!CreatureManager.Instance.isObtained(parameters)) return;
        mSku = parameters;
        Add(right, parameters);
    }

    public override void translate()
    {
        mGOBasicStats.translate();
        left.translate();
        right.translate();
    }

    protected override void reorder(ICreatureFilter filter)
    {
        base.reorder(filter);
        mScrollList!.setCallbackTapDisabledElement(element =>
        {
            // Who is blocked for another reason can't be chosen either.
            if (element.Get<ListCreatureCircularCard>().Exists(out var card) && Chosen.Contains(card.Sku)) Tapped(card.Sku);
        });
    }

    /// <summary>A creature that is shown goes, another one takes a free side.</summary>
    protected override void Tapped(string id)
    {
        foreach (var side in new[] { right, left })
            if (side.Holder.ID == id)
            {
                side.Holder.cancel();
                return;
            }
        if (right.Holder.ID.Length == 0) Add(right, id);
        else if (left.Holder.ID.Length == 0) Add(left, id);
    }

    protected override void __back() => ManagerGameFlow.getThis().changeState(E_CHARACTER_MANAGEMENT, FadeBlocker.FADE_BASIC, close, mSku);

    private void Add(ComparedCreature side, string id)
    {
        if (CreatureManager.Instance.get(id) is not { } creature) return;
        side.show(creature, () =>
        {
            Leave(id);
            mGOBasicStats.reset(side == right);
            if (CreatureManager.Instance.get((side == right ? left : right).Holder.ID) is { } other) mFilter.__creatureChanged(other);
        });
        mGOBasicStats.setValues(id, side == right, IStatBarType.eIncrementType.E_RUNE_ADDED);
        Choose(creature, leadsFilter: side == right);
    }
}

/// <summary>One side of the comparison.</summary>
public sealed class ComparedCreature : Component
{
    [Part("CreatureHolderAnchor")] private SceneObject place = null!;
    [Part("Name")] private TextView creatureName = null!;
    [Part("Level")] private TextView level = null!;
    [Part("CreatureSpellsPanel")] private CreatureSpellsPanel spells = null!;
    [Part("TooltipAnchor")] private SceneObject tooltipAnchor = null!;
    [Part("Empty")] private SceneObject empty = null!;

    public CreatureHolder Holder { get; private set; } = null!;

    public void configure()
    {
        Holder = CreatureHolder.In(place);
        Holder.setUp(CreatureHolder.eMode.E_CHARACTER_COMPARE_SCREEN, "", null, false, "CharacterCompare");
    }

    public void show(CreatureData creature, Action gone)
    {
        Holder.setUp(CreatureHolder.eMode.E_CHARACTER_COMPARE_SCREEN, creature.ID, (_, _) =>
        {
            spells.clear();
            translate();
            gone();
        }, false, "CharacterCompare");
        spells.setUp(creature.ID, tooltipAnchor);
        translate();
    }

    public void translate()
    {
        var creature = CreatureManager.Instance.get(Holder.ID);
        empty.SetActive(creature is null);
        UIUtils.setText(creatureName, creature is null ? "" : TranslationsManager.Instance.get(creature.NameTID));
        UIUtils.setText(level, creature is null ? "" : TranslationsManager.Instance.get("TID_LEVEL", creature.Level.ToString(CultureInfo.InvariantCulture)));
    }
}
