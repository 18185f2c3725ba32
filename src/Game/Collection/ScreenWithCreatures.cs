namespace Stonewake.Game.Collection;

/// <summary>One of the player's creatures on its stand, and below it all of them to choose from.</summary>
public abstract class ScreenWithCreatures : ScreenWithCreatureList
{
    [Part("CreatureHolderAnchor")] private SceneObject mGOCreatureHolderAnchor = null!;

    private bool mFirstAdded;

    public override bool IsFullyLoaded => mCreatureHolder.IsFullyLoaded;

    protected CreatureHolder mCreatureHolder { get; private set; } = null!;

    /// <summary>The places for runes stand around the creature.</summary>
    protected abstract bool ShowsRunes { get; }

    protected override IEnumerable<string> Chosen => mFirstAdded ? [mCreatureHolder.ID] : [];

    /// <summary>Tells of the creature that has just come.</summary>
    protected abstract void ShowCreature(CreatureData creature);

    /// <param name="parameters">The id of a creature of the player. Else the first of the list is shown.</param>
    public override void configure(string parameters)
    {
        mCreatureHolder = CreatureHandover.Take(this, mGOCreatureHolderAnchor);
        base.configure(parameters);
        if (CreatureManager.Instance.isObtained(parameters)) __addCreature(parameters);
    }

    public override void update()
    {
        if (!mFirstAdded && mScrollList?.FirstHolder.Exists(out var first) == true && first.Get<TCreatureFilterHolder>().Exists(out var holder))
            __addCreature(holder.Id);
        base.update();
    }

    protected override void Tapped(string id) => __addCreature(id);

    /// <summary>The first of the list comes next.</summary>
    protected void ShowFirst() => mFirstAdded = false;

    protected void __addCreature(string id)
    {
        if (CreatureManager.Instance.get(id) is not { } creature) return;
        Leave(mCreatureHolder.ID);
        if (mFirstAdded || mCreatureHolder.ID != id || mCreatureHolder.Sku != creature.Sku) mCreatureHolder.unSetUp(false);
        mCreatureHolder.setUp(CreatureHolder.eMode.E_CHARACTER_MANAGEMENT_SCREEN, id, null, ShowsRunes, "CharacterManagement");
        mCreatureHolder.RefreshRunes(creature);
        mFirstAdded = true;
        Choose(creature);
        ShowCreature(creature);
    }
}
