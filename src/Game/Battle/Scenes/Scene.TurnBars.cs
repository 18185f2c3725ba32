namespace Stonewake.Game.Battle.Scenes;

/// <summary>The turn bars, and what spells do to them.</summary>
public sealed partial class Scene
{
    public IReadOnlyList<TSpeedCell> Turns => course.mCreatureSort.Cells;

    /// <summary>How full the bar of the player's avatar is.</summary>
    public float getAvatarProgress() => course.mCreatureSort.getAvatarProgress(false);

    public void addCreatureToSort(Creature creature, float initialTurnTime) => course.mCreatureSort.Add(creature, initialTurnTime);

    /// <summary>A positive percentage brings the next turn closer.</summary>
    public void incCreatureSpeedPercentage(Creature creature, float percentage) => course.mCreatureSort.decSpeedPercentage(creature, -percentage);

    public void exchangeSpeedPercentage(Creature toRemove, Creature toAdd, float percentage) =>
        course.mCreatureSort.exchangeSpeedPercentage(toRemove, toAdd, percentage);

    public void reTurn(Creature creature) => course.mCreatureSort.reTurn(creature);

    /// <summary>The tutorial lets the avatar act at once.</summary>
    public void forceAllyAvatarTurn()
    {
        if (AllyAvatar == null) return;
        var wasReady = getAvatarProgress() >= 1;
        course.mCreatureSort.reTurn(AllyAvatar);
        AllyAvatar.idleReadyToAttack(!wasReady, 0);
        View?.OnSpellSelected();
    }

    /// <summary>An avatar whose bar has just become full shows it.</summary>
    private void UpdateBars()
    {
        if (mCurrentState != eGameState.E_WAIT_TURN_BARS) return;
        var (ally, enemy) = (course.mCreatureSort.getAvatarProgress(false), course.mCreatureSort.getAvatarProgress(true));
        course.mCreatureSort.update();
        if (AllyAvatar != null && ally < 1 && course.mCreatureSort.getAvatarProgress(false) >= 1) AllyAvatar.idleReadyToAttack(true, 0);
        if (EnemyAvatar != null && enemy < 1 && course.mCreatureSort.getAvatarProgress(true) >= 1) EnemyAvatar.idleReadyToAttack(true, 0);
    }
}
