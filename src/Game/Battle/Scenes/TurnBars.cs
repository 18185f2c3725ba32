namespace Stonewake.Game.Battle.Scenes;

/// <summary>What spells do to the turn bars. A battle without bars ignores it.</summary>
public sealed partial class Scene
{
    private CreatureSort? mCreatureSort = new();

    public void addCreatureToSort(Creature creature, float initialTurnTime) => mCreatureSort?.Add(creature, initialTurnTime);

    /// <summary>A positive percentage brings the next turn closer.</summary>
    public void incCreatureSpeedPercentage(Creature creature, float percentage) => mCreatureSort?.decSpeedPercentage(creature, -percentage);

    public void exchangeSpeedPercentage(Creature toRemove, Creature toAdd, float percentage) =>
        mCreatureSort?.exchangeSpeedPercentage(toRemove, toAdd, percentage);

    public void reTurn(Creature creature) => mCreatureSort?.reTurn(creature);

    /// <summary>How full the bar of the player's avatar is.</summary>
    public float getAvatarProgress() => mCreatureSort?.getAvatarProgress(false) ?? 0;
}
