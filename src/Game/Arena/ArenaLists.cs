using System.Globalization;
using Stonewake.Engine.Ui;
using Stonewake.Rules.Arena;

namespace Stonewake.Game.Arena;

public static class ArenaLists
{
    extension(UIScrollListFilterClass)
    {
        /// <summary>The player's teams.</summary>
        public static UIScrollListFilterClass idPVPManagementTeams() => new(new UIScrollListFilterTypePVPManageTeams());

        /// <summary>The player's league, by its tiers.</summary>
        public static UIScrollListFilterClass idLeaderboard() => new(new UIScrollListFilterTypeLeaderboard());

        /// <summary>The best players of the highest leagues.</summary>
        public static UIScrollListFilterClass idTopLeague() => new(new UIScrollListFilterTypeTopLeague());

        /// <summary>What all leagues give at the end of a season.</summary>
        public static UIScrollListFilterClass idLeagues() =>
            new(new UIScrollListFilterTypeLeagues<LeaguesRewardsItems>("UI/Popups/PopupPVPLeaguesInfoRewards Items/LeaguesRewardsItem"));

        /// <summary>What all leagues give for victories in a row.</summary>
        public static UIScrollListFilterClass idLeaguesMilestones() =>
            new(
                new UIScrollListFilterTypeLeagues<MilestoneLeaguesRewardsItem>(
                    "UI/Popups/PopupPVPVictoryStreaksMilestonesLeaguesInfoRewards Items/MilestoneLeaguesRewardsItem"));

        /// <summary>What the player's league gives for them.</summary>
        public static UIScrollListFilterClass idVictoryStreakMilestones() => new(new UIScrollListFilterTypeVictoryStreakMilestones());

        /// <summary>The groups of leagues, and before them none.</summary>
        /// <param name="group">The chosen one.</param>
        public static UIScrollListFilterClass idGuildLeagues(string group) => new(new UIScrollListFilterTypeLeagueSelection(group));

        /// <summary>Who has played against the home team, the last one first.</summary>
        public static UIScrollListFilterClass idBattleLog() => new(new UIScrollListFilterTypeBattleLog());
    }
}

public sealed class UIScrollListFilterTypePVPManageTeams : IUIScrollListFilterType
{
    protected override IEnumerable<Wait?> Fill(ScrollBox box)
    {
        for (var team = 0; team < PVPManager.MaxTeams; team++)
        {
            var row = box.Content.Make<PVPTeam>("UI/Prefabs/PVPTeamManagement");
            row.configure(team);
            box.add(row.Owner);
            yield return null;
        }
    }
}

public sealed class UIScrollListFilterTypeLeaderboard : IUIScrollListFilterType
{
    private static PVPManager Arena => PVPManager.Instance;

    protected override IEnumerable<Wait?> Fill(ScrollBox box)
    {
        if (Arena.CurrentLeaderboard is not { } table) yield break;
        var places = Enumerable.Range(1, table.Count).ToLookup(Arena.getTierRewardInCurrentLeague);
        var before = TPVPLeague.eAction.E_NONE;
        foreach (var tier in Arena.getTiersOfCurrentLeague())
        {
            var divider = box.Content.Make<ScreenPVPMainLeaguesDivider>(ScreenPVPMainLeaguesItem.Folder + "ScreenPVPMainLeaguesDivider");
            divider.configure(tier, Arena.getRewardByTierInCurrentLeague(tier));
            box.add(divider.Owner);
            if (!places[tier].Any()) Add("ItemInfo");
            foreach (var place in places[tier])
            {
                var action = ActionOf(place);
                if (action == TPVPLeague.eAction.E_DEMOTE && before != action) Add("MarkerDemotion");
                ScreenPVPMainLeaguesItem.Add(box, place, place, table.getAt(place - 1)!);
                if (action == TPVPLeague.eAction.E_PROMOTE && ActionOf(place + 1) != action) Add("MarkerPromotion");
                before = action;
                yield return null;
            }
        }

        TPVPLeague.eAction ActionOf(int place) => PVPManager.getAction(Arena.CurrentLeague, place, table.Count);
        void Add(string name) => box.add(box.Content.Make(ScreenPVPMainLeaguesItem.Folder + "ScreenPVPMainLeagues" + name));
    }
}

public sealed class UIScrollListFilterTypeTopLeague : IUIScrollListFilterType
{
    protected override IEnumerable<Wait?> Fill(ScrollBox box)
    {
        var place = 0;
        foreach (var (sku, table) in PVPManager.Instance.TopLeaderboard.Reverse())
        {
            var divider = box.Content.Make<ScreenPVPMainLeaguesTop100Divider>(ScreenPVPMainLeaguesItem.Folder + "ScreenPVPMainTop100Divider");
            divider.configure(sku);
            box.add(divider.Owner);
            for (var i = 0; i < table.Count; i++)
            {
                ScreenPVPMainLeaguesItem.Add(box, ++place, i + 1, table.getAt(i)!);
                yield return null;
            }
        }
    }
}

/// <summary>A card for each league, the highest first.</summary>
public sealed class UIScrollListFilterTypeLeagues<T>(string template) : IUIScrollListFilterType where T : LeagueCard
{
    protected override IEnumerable<Wait?> Fill(ScrollBox box)
    {
        foreach (var league in PVPManager.Leagues.Reverse())
        {
            var card = box.Content.Make<T>(template);
            card.configure(league);
            box.add(card.Owner);
            yield return null;
        }
    }
}

/// <summary>What lies behind the player, his next prize, those after it, and at the end the greatest.</summary>
public sealed class UIScrollListFilterTypeVictoryStreakMilestones : IUIScrollListFilterType
{
    protected override IEnumerable<Wait?> Fill(ScrollBox box)
    {
        var arena = PVPManager.Instance;
        var (isNext, previous) = (true, 0);
        int[] streaks = [.. arena.getWinStreaks().Order()];
        foreach (var streak in streaks.Where(streak => arena.getVisualRewardByWinStreakAndCurrentLeague(streak).Count > 0))
        {
            var look = arena.SeasonWinStreak >= streak ? "Past" : isNext ? "Current" : streak == streaks[^1] ? "Bonus" : "Next";
            isNext &= look == "Past";
            var item = box.Content.Make<MilestoneListItem>($"UI/Popups/PopupPVPVictoryStreakMilestones Items/Milestone{look}ListItem");
            item.configure(streak, previous);
            box.add(item.Owner);
            previous = streak;
            yield return null;
        }
    }
}

public sealed class UIScrollListFilterTypeBattleLog : IUIScrollListFilterType
{
    protected override IEnumerable<Wait?> Fill(ScrollBox box)
    {
        foreach (var entry in (PVPManager.Instance.BattleLog ?? []).OrderByDescending(static entry => entry.Time))
        {
            var row = box.Content.Make<ScreenPVPMainHistoricItem>(ScreenPVPMainLeaguesItem.Folder + "ScreenPVPMainHistoricItem");
            row.configure(entry);
            box.add(row.Owner);
            yield return null;
        }
    }
}

public sealed class UIScrollListFilterTypeLeagueSelection(string selected) : IUIScrollListFilterType
{
    protected override IEnumerable<Wait?> Fill(ScrollBox box)
    {
        if (!World.Current.Assets.Load<ObjectTemplate>("UI/Popups/PopupGuildCreationSettings Items/PopupGuildCreationSettingsLeagueItem")
            .Exists(out var template)) yield break;
        var any = ManagerGuilds.AnyLeague.ToString(CultureInfo.InvariantCulture);
        UIUtils.setActive(ChoiceItem.Add(box, template, any, "TID_GUILDS_CREATION_ANY", selected == any).Owner.FindBelow("LeagueIcon"), false);
        foreach (var league in PVPManager.Leagues.DistinctBy(static league => league.Group))
        {
            var group = league.Group.ToString(CultureInfo.InvariantCulture);
            var item = ChoiceItem.Add(box, template, group, league.LeagueGroupNameTID, selected == group);
            if (item.Owner.FindBelow("LeagueIcon").Exists(out var icon)) icon.Get<ImageView>()!.Sprite = World.Current.Assets.Load<Sprite>(league.Icon);
            yield return null;
        }
    }
}
