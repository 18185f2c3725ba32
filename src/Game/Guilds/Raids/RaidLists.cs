using Stonewake.Rules.Guilds;

namespace Stonewake.Game.Guilds.Raids;

public static class RaidLists
{
    extension(UIScrollListFilterClass)
    {
        /// <summary>What the guild can fight.</summary>
        public static UIScrollListFilterClass idGuildRaids() => new(new UIScrollListFilterTypeRaids());

        /// <summary>Who has done how much to the beast, below what his place pays. Before there is a raid, the places alone.</summary>
        public static UIScrollListFilterClass idGuildRaidLeaderboards(string regionSku, RaidInstance? raid)
        {
            var content = DefinitionsManager.SharedInstance;
            return new(new UIScrollListFilterTypeGuildQuestParticipationProgress(content.RaidTiersOf(regionSku),
                raid?.Leaderboard.ConvertAll(static slot => (slot.UserId, slot.Score)),
                (place, total) => content.RaidTierOf(regionSku, place, total, ManagerGuilds.getThis().MaxMemberCount), HelperTiers.RaidPrizeOf));
        }

        /// <summary>The player's creatures, with the life that a raid has left them.</summary>
        /// <param name="raidId">Empty when there is none: then nobody has lost any.</param>
        public static UIScrollListFilterClass idObtainedAll(CreatureStats.eMode mode, ICreatureFilter? levelFilter, string raidId) =>
            new(new UIScrollListFilterTypeCreatureRaidTeam(mode, levelFilter, raidId));
    }
}

public sealed class UIScrollListFilterTypeRaids : IUIScrollListFilterType
{
    protected override IEnumerable<Wait?> Fill(ScrollBox box)
    {
        foreach (var region in RaidsManager.Instance.InGameRegions)
        {
            var item = box.Content.Make<ScreenGuildsItemRaid>("UI/Screens/ScreenGuilds Items/ScreenGuildsItemRaid");
            item.configure(region);
            box.add(item.Owner);
        }
        yield break;
    }
}

public sealed class UIScrollListFilterTypeCreatureRaidTeam(CreatureStats.eMode mode, ICreatureFilter? levelFilter, string raidId)
    : UIScrollListFilterTypeCreature(blockOnMission: true, inverse: false, onlyObtained: true, mode, eScreenFilter.TEAM_SELECTION_GUILDS, null, levelFilter)
{
    private static ObjectTemplate? Card => World.Current.Assets.Load<ObjectTemplate>(ListCreatureCircularCardLifeBar.Template);
    private RaidInstance? Raid => RaidsManager.Instance.getRaidInstanceByRaidId(raidId);

    protected override ObjectTemplate? CardFor(CreatureData creature) => Card;
    protected override bool isDisabledSku(CreatureData creature) => Raid?.hasFallen(creature.ID) == true;

    public override void Complete(ListCreatureCircularCard card, CreatureData creature) =>
        ((ListCreatureCircularCardLifeBar)card).SetLife(Raid?.getLife(creature) ?? -1);
}
