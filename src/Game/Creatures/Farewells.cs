namespace Stonewake.Game.Creatures;

/// <summary>Why the player might miss somebody.</summary>
public enum eMissed { Team, Raised, Stars, Glyphs, LastOfItsKind }

/// <summary>Who helps at the Warming Stone or is sold doesn't come back. Whatever takes creatures offers them in this order, and asks about some.</summary>
public static class Farewells
{
    private const int ManyStars = 3;

    extension(CreatureManager creatures)
    {
        /// <summary>Of those who would leave together, all whom the player might miss, and why.</summary>
        public List<(CreatureData Creature, List<eMissed> Why)> Missed(IReadOnlyCollection<string> leaving)
        {
            var team = TeamsManager.LatestTeam;
            return [.. leaving.Select(creatures.Obtained.getById).OfType<CreatureData>()
                .Select(creature => (creature, creatures.Why(creature, leaving, team))).Where(static found => found.Item2.Count > 0)];
        }

        /// <summary>Those first whom nobody would miss, then those with the fewest reasons, and last those who can't go; otherwise as they come.</summary>
        /// <param name="leaving">Who goes in any case.</param>
        public IEnumerable<CreatureData> LeastMissedFirst(IEnumerable<CreatureData> candidates, IReadOnlyCollection<string> leaving)
        {
            var team = TeamsManager.LatestTeam;
            return candidates.OrderBy(creature => MayGo(creature) ? creatures.Why(creature, leaving, team).Count : int.MaxValue);
        }

        /// <summary>Favourites stay, and so do those who are away or belong to a team of the arena.</summary>
        public static bool MayGo(CreatureData creature) =>
            !creature.IsFavorite && !Whereabouts.IsAway(creature.ID) && !PVPManager.IsPVPCreature(creature.ID);

        private List<eMissed> Why(CreatureData creature, IReadOnlyCollection<string> leaving, IReadOnlyCollection<string> team)
        {
            // Another shape has other stars by nature, and keeps those that the player gave.
            var isRaised = creature.Level > 1 || creature.Rank != creature.RankBase || creature.HeroicRank > 0
                || creature.AllSpells().Any(static spell => spell.Level > 0);
            var isLast = creatures.Obtained.items()
                .TrueForAll(other => other.Sku != creature.Sku || other.ID == creature.ID || leaving.Contains(other.ID));
            (eMissed Reason, bool Holds)[] reasons =
            [
                (eMissed.Team, team.Contains(creature.ID)), (eMissed.Raised, isRaised), (eMissed.Stars, creature.Rank >= ManyStars),
                (eMissed.Glyphs, creature.CountEquippedRunes > 0), (eMissed.LastOfItsKind, isLast),
            ];
            return [.. reasons.Where(static reason => reason.Holds).Select(static reason => reason.Reason)];
        }
    }
}
