/*
 * Treats rank, level and experience as one value: they are copied into a CreatureProgress, the
 * rules compute a new one from the table of RankManager, and Take writes all three back. The caps
 * and experience figures are read from the entry of the current rank, and each of them has an
 * answer for ranks without an entry. Evolution is worked out from EvolutionSku by
 * EvolutionTargets, while EvolveItemsManager knows which items it takes.
 */
using Stonewake.Rules.Creatures;

namespace Stonewake.Game.Creatures;

/// <summary>How an owned creature grows: levels, ranks, evolution.</summary>
public static class CreatureProgression
{
    private const int RetryChance = 50;

    extension(CreatureData creature)
    {
        private TRank? CurrentRank => RankManager.Instance.getRank(creature.Rank);
        private CreatureProgress Progress => new(creature.Rank, creature.Level, creature.XP);

        // Infinite ranks are tested first and share one cap; a lower rank without an entry gives
        // 0.
        public int MaxLevel => creature.Rank >= RankManager.INFINITE_RANK_MIN ? RankManager.INFINITE_RANK_LEVEL_MAX : creature.CurrentRank?.MaxLevelByRank ?? 0;
        // Without a rank entry the level is not looked at: the creature counts as full from one
        // rank below the infinite ones upwards.
        public bool IsMaxLevel => creature.CurrentRank is { } rank ? creature.Level >= rank.MaxLevelByRank : creature.Rank >= RankManager.INFINITE_RANK_MIN - 1;

        public bool CanLevelUp => creature.IsGrowing(out _);

        /// <summary>Experience at which the next level begins; 0 at the cap.</summary>
        public float MaxXP => creature.IsGrowing(out var rank) ? rank.getMaxXPForLevel(creature.Level + 1) : 0;

        /// <summary>Experience that the current level takes.</summary>
        public float MaxXPRelative => creature.MaxXP - creature.XPAtLevelStart;
        // Experience is not reset at each level, so the start of the level is taken off. If level
        // 5 begins at 400 and level 6 at 600, a creature at level 5 with 450 shows 50 of 200.
        public float XPRelative => creature.XP - creature.XPAtLevelStart;
        public float MaxXPForRank => creature.CurrentRank is { } rank ? rank.getMaxXPForLevel(rank.MaxLevelByRank) : 0;

        // Level 1 begins at 0. At the cap this is 0 as well, matching MaxXP, so that MaxXPRelative
        // becomes 0 and not a negative number.
        private float XPAtLevelStart => creature.Level > 1 && creature.IsGrowing(out var rank) ? rank.getMaxXPForLevel(creature.Level) : 0;

        public bool IsNormalRanked => creature.Rank < RankManager.INFINITE_RANK_MIN;

        /// <summary>Infinite ranks can always rise.</summary>
        public bool CanRankUp => creature.CurrentRank is not { } rank || creature.Level == rank.MaxLevelByRank;

        /// <summary>Ranks never end.</summary>
        public static bool IsMaxRank => false;

        /// <summary>The last rank before the infinite ones.</summary>
        public bool IsMaxHeroicRank => creature.Rank + 1 == RankManager.INFINITE_RANK_MIN;

        /// <summary>Adds experience for good.</summary>
        public void incXP(float xp, Action? callbackWhenLevelUp)
        {
            // Kept because Take overwrites it. A gain of several levels at once still leads to a
            // single report, from this level to the new one.
            var level = creature.Level;
            creature.Take(creature.Progress.Gain(RankManager.Instance.Table, xp));
            if (creature.Level == level) return;
            // Missions hear of the new level only if the caller passed a callback; tracking is
            // told either way.
            if (callbackWhenLevelUp is not null)
            {
                MissionsManager.Instance.creatureLevelUp(level, creature.Level, creature.Rank);
                callbackWhenLevelUp();
            }
            TrackingStatesManager.Instance.TrackStwkMonsterLevelUp(creature.Sku, TrackingStatesManager.eNewCreature.Level_Up, creature.Rank, creature.Level);
        }

        /// <summary>Shows what experience would do, before it is spent.</summary>
        public void incXP(float xp) => creature.Take(creature.Progress.Gain(RankManager.Instance.Table, xp));

        public void rankUp() => creature.Take(creature.Progress.RankUp(RankManager.Instance.Table));

        private void Take(CreatureProgress progress) => (creature.Rank, creature.Level, creature.XP) = (progress.Rank, progress.Level, progress.XP);

        // When this returns false, rank may be null in spite of its type, so callers must use it
        // only after true.
        private bool IsGrowing(out TRank rank)
        {
            rank = creature.CurrentRank!;
            return rank is not null && creature.Level < rank.MaxLevelByRank;
        }

        public List<string> EvolutionSkus => EvolutionTargets.Skus(creature.EvolutionSku);
        public string FirstEvolutionSku => EvolutionTargets.First(creature.EvolutionSku);

        /// <summary>Drawn with the generator that the server shares.</summary>
        public string DiceForEvolutionSku => EvolutionTargets.Draw(creature.EvolutionSku, RandomMD5.Instance.nextInt);
        // Each read takes another number from the shared generator. Read it once and keep the
        // answer, since an extra read shifts the draws that follow.
        public bool DiceForRetryEvolutionSku => RandomMD5.Instance.nextInt(100) < RetryChance;

        // Asks only whether a pattern exists; CanEvolve also wants its items to be held, and a
        // missing pattern counts as not held.
        public bool HasEvolution => creature.FirstEvolutionSku != "" && EvolveItemsManager.Instance.existsPattern(creature.EvolutionPattern);
        public bool CanEvolve => creature.FirstEvolutionSku != "" && EvolveItemsManager.Instance.getPattern(creature.EvolutionPattern)?.AreItemsHeld() == true;
        // The line ends where a creature's last target is itself. A creature without targets gives
        // false.
        public bool IsMaxEvolution => creature.EvolutionSkus is [.., var last] && last == creature.Sku;
    }
}
