namespace Stonewake.Rules.Creatures;

/// <summary>How far a creature has come.</summary>
/// <param name="XP">Gathered within the rank.</param>
public readonly record struct CreatureProgress(int Rank, int Level, float XP)
{
    /// <summary>Levels up as often as the experience allows, and exactly enough is enough; what goes beyond the level cap is lost.</summary>
    public CreatureProgress Gain(RankTable ranks, float xp)
    {
        if (xp <= 0 || ranks.getRank(Rank) is not { } rank || Level >= rank.MaxLevelByRank) return this;
        var (level, total) = (Level, XP + xp);
        while (level < rank.MaxLevelByRank && total >= rank.getMaxXPForLevel(level + 1)) level++;
        return new CreatureProgress(Rank, level, level == rank.MaxLevelByRank ? rank.getMaxXPForLevel(level) : total);
    }

    public CreatureProgress RankUp(RankTable ranks) =>
        ranks.getRank(Rank + 1) is null ? new CreatureProgress(Rank + 1, RankTable.INFINITE_RANK_LEVEL_MAX, XP) : new CreatureProgress(Rank + 1, 1, 0);
}
