using Stonewake.Rules.Arena;
using Stonewake.Rules.Definitions;
using Stonewake.Rules.Time;
using Stonewake.Server.Actions;

namespace Stonewake.Server.Players;

/// <summary>The townsfolk as contestants. Who stands in which league, and how he does there, follows from the clock.</summary>
internal sealed class Rivals(ServerPlayer player)
{
    /// <summary>Lasting skill: with which everybody begins, and what lies between two leagues.</summary>
    public const double FirstSkill = 1000, SkillOfLeague = 50;

    /// <summary>The player climbs a league a week. Whom he meets there has grown for as long, but less: so he wins two of three.</summary>
    private const double Growth = 0.92, DaysOfLeague = 7, FirstDays = 4;

    public Table<TPVPLeague> Leagues => player.Content.Table<TPVPLeague>();
    public TPVPSettings Settings => player.Content.Table<TPVPSettings>()[0];

    public static double SkillOf(Person person, DateTime moment) =>
        FirstSkill + SkillOfLeague * (person.DaysPlayed(moment) / Growth - FirstDays) / DaysOfLeague;

    /// <summary>Everybody who takes part in a season, by the number of the league. Each stays until he has outgrown it.</summary>
    public IReadOnlyList<Person>[] In(Period season)
    {
        var tables = Array.ConvertAll(new int[Leagues.Count], static _ => new List<Person>());
        var free = tables.Length;
        for (var number = 0; number < player.People.Count && free > 0; number++)
        {
            var person = player.People[number];
            var table = tables[LeagueOf(SkillOf(person, season.Begin))];
            if (table.Count == Settings.NumberOfUserInGroup) continue;
            table.Add(person);
            if (table.Count == Settings.NumberOfUserInGroup) free--;
        }
        return tables;
    }

    public int LeagueOf(double skill) => Math.Clamp((int)Math.Round((skill - FirstSkill) / SkillOfLeague), 0, Leagues.Count - 1);

    /// <summary>What a person has done in a season so far.</summary>
    public Standing StandingOf(Person person, Period season, DateTime moment)
    {
        var standing = new Standing(person.Uid, person.Name, person.Level(moment), Leagues[0].InitialRankingPoint, 0, 0);
        foreach (var (begin, end) in person.Visits(season.Begin, season.End < moment ? season.End : moment))
        {
            var today = person.Taste.Of("contests").Of(begin.Ticks);
            var contests = 1 + today.Below(3);
            for (var contest = 0; contest < contests && begin + (contest + 1) * (end - begin) / contests <= moment; contest++)
                standing = standing.After(today.Of(contest).Share < 0.4 + 0.3 * person.Taste.Of("arena").Share, 25, -15);
        }
        return standing with { Score = Math.Max(0, standing.Score + Seasons.WonFrom(player, season, person)) };
    }
}

/// <param name="Score">The applause of the season.</param>
internal readonly record struct Standing(long Uid, string Name, int Level, long Score, int Wins, int Losses)
{
    public Standing After(bool won, int forVictory, int forDefeat) =>
        this with { Score = Math.Max(0, Score + (won ? forVictory : forDefeat)), Wins = Wins + (won ? 1 : 0), Losses = Losses + (won ? 0 : 1) };
}
