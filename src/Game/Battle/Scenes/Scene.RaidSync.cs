using static Stonewake.Game.Battle.Scenes.Scene.eGameState;

namespace Stonewake.Game.Battle.Scenes;

/// <summary>A raid battle tells the guild how it goes, ends when the raid does, and lets creatures flee.</summary>
public sealed partial class Scene
{
    /// <summary>Seconds between an escape and the moment the creature is gone.</summary>
    public const float TIMER_TO_ESCAPE_RAIDS = 2;

    private int mTurnsTakenSinceLastRaidUpdate;
    private double mTimestampLastRaidUpdate;
    private double escapeEnd;
    private bool mExpired;

    /// <summary>Percent; -1 outside raids.</summary>
    public int RaidEscapeSuccessRate { get; private set; } = -1;

    /// <summary>What life the escaped creatures had, by id.</summary>
    public Dictionary<string, float> EscapedCreatures { get; } = [];

    /// <summary>The state of the battle is to be sent. Whoever sends it calls <see cref="__errorRaids(ManagerGuilds.eError)"/> when the server declines it.</summary>
    public event Action? RaidSyncDue;

    /// <summary>Tells the server what the team has done to the beast since the last time.</summary>
    public void syncRaid() => ManagerGameFlow.getThis().addActionRaidBattleSync(endBattle: false, sendNow: true, null, __errorRaids);

    /// <summary>The raid is over, or the player no longer belongs to the guild.</summary>
    public void __errorRaids(ManagerGuilds.eError error) => __errorRaids(error, forceEndBattle: false);

    /// <param name="forceEndBattle">The battle had ended anyway.</param>
    private void __errorRaids(ManagerGuilds.eError error, bool forceEndBattle)
    {
        if (Current != this || mCurrentState == E_IDLE || Mode.Told is not null) return;
        if (!forceEndBattle) endBattle();
        UIUtils.showGuildConfirmationPopup("TID_GUILDS_DIALOG_ERROR_TITLE", "TID_GUILDS_RAID_EXPIRED_USER_KICK", "UI/Assets/Icons/cross-red", null, null);
    }

    private void UpdateSendRaidUpdate(bool force)
    {
        if (!IsRaidsBattle || Mode.Told is not null) return;
        var now = World.Current.Clock.GameTime;
        if (!force && mTurnsTakenSinceLastRaidUpdate < RaidsManager.GetSyncTurns()
            && now - mTimestampLastRaidUpdate < RaidsManager.GetSyncSeconds()) return;
        RaidSyncDue?.Invoke();
        mTurnsTakenSinceLastRaidUpdate = 0;
        mTimestampLastRaidUpdate = now;
    }

    private void checkRaidExpired()
    {
        if (!IsRaidsBattle || mExpired || RaidsManager.Instance.getRaidInstanceByRaidIdLookingInRewardedToo(RaidId) is not { GraceTimeLeft: < 0 }) return;
        mExpired = true;
        UpdateSendRaidUpdate(force: true);
    }

    /// <summary>A creature can only carry itself out.</summary>
    private void TryEscape(Creature attacker)
    {
        if (attacker.getActiveSpellEscape() is not { } escape) return;
        var unit = __tap(attacker, escape, enemies: false);
        if (unit == null || !escape.IsValidTarget(attacker, unit)) return;
        mCurrentState = doEscapeRaidAction(unit) ? E_WAIT_ALLY_SPELL_ESCAPE_END : E_WAIT_ALLY_SPELLS_END;
    }

    /// <returns>False if the creature has lost its turn instead.</returns>
    private bool doEscapeRaidAction(Creature unit)
    {
        // In raids the server repeats the roll, so it must be the same.
        var roll = IsRaidsBattle ? RandomMD5.Instance.nextInt(100) : World.Current.Random.Range(0, 100);
        var success = roll < RaidEscapeSuccessRate;
        unit.escape(success);
        if (success)
        {
            course.mCreatureSort.removeCreature(unit);
            EscapedCreatures[unit.CreatureId] = unit.Life;
            escapeEnd = World.Current.Clock.GameTime + TIMER_TO_ESCAPE_RAIDS;
        }
        else course.mCreatureSort.resetTurnTime(unit);
        if (IsRaidsBattle) ManagerGameFlow.getThis().addActionRaidBattleEscape(unit.CreatureId, success, null, __errorRaids);
        return success;
    }

    private bool WaitEscapeEnd()
    {
        if (World.Current.Clock.GameTime < escapeEnd) return false;
        if (course.mNextAttacker != null) mAlliesMgr.Remove(course.mNextAttacker);
        course.mNextAttacker = null;
        return Stop(E_FINISH_ALLY_ATTACK);
    }
}
