using Stonewake.Rules.Definitions;

namespace Stonewake.Rules.Guilds;

/// <summary>A level of a guild.</summary>
/// <param name="XPNeeded">Where it begins, over all levels.</param>
/// <param name="Slots">Places for quests.</param>
[Table("guildsProgressionDefinitions")]
public sealed record TProgressionNode(string Sku, int Level, [Column("xpNeeded")] long XPNeeded, int Slots);

/// <summary>What a guild's experience means.</summary>
public static class GuildLevels
{
    extension(Table<TProgressionNode> levels)
    {
        public int MaxLevel => levels[^1].Level;
        public long TotalXP => levels[^1].XPNeeded;

        /// <summary>1 at least.</summary>
        public int getLevelForXP(long xp) => levels.LastOrDefault(node => node.XPNeeded <= xp)?.Level ?? 1;

        public long getXPNeededForLevel(int level) => levels.FirstOrDefault(node => node.Level == level)?.XPNeeded ?? 0;

        /// <summary>Where the level began that this experience has reached.</summary>
        public long getCurrentLevelXP(long xp) => levels.LastOrDefault(node => node.XPNeeded <= xp)?.XPNeeded ?? 0;

        /// <summary>Where the next level begins; at the top where that one began.</summary>
        public long getNextLevelXP(long xp) => (levels.FirstOrDefault(node => node.XPNeeded > xp) ?? levels.LastOrDefault())?.XPNeeded ?? 0;

        /// <summary>How far its level is, and how much that takes; 0 at the top.</summary>
        public long getXPRelative(long xp) => xp - levels.getCurrentLevelXP(xp);
        public long getMaxXPRelative(long xp) => levels.getNextLevelXP(xp) - levels.getCurrentLevelXP(xp);

        /// <summary>How many quests a guild can have at a level.</summary>
        public int getGuildSlots(int level) => levels.LastOrDefault(node => node.Level <= level)?.Slots ?? 0;
    }
}
