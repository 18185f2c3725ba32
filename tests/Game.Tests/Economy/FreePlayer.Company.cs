using Stonewake.Rules.Economy;
using Stonewake.Rules.Expeditions;

namespace Stonewake.Game.Tests.Economy;

/// <summary>What somebody adds who plays for an hour a day: twice as many battles as two full bars of Pep allow, every boat, two contests
/// of which he wins two of three, and the quests of a guild.</summary>
public sealed partial class FreePlayer
{
    private const int ContestsADay = 2;
    private static readonly JsonNode QuestPrizes = JsonNode.Parse(File.ReadAllText(Path.Combine(AssetFolder.Find().Root, "Server", "quests.json"))).At("prizes").At("two days").At("quest_progress_100")!;
    private double seaLegs;

    private void MeetOthers(Goods earned, List<string> news)
    {
        if (Has("expeditions")) SendBoats(earned, news);
        if (Has("arena"))
        {
            var equal = tables.GetDefinition("pvp_result_2")!;
            earned.Add(equal.Get("rewardVictory"), ContestsADay * 2.0 / 3);
            earned.Add(equal.Get("rewardDefeat"), ContestsADay / 3.0);
            // The third of five prizes at the end of the week.
            earned.Add(tables.GetDefinition("pvp_reward_1_3")!.Get("rewards"), 1.0 / 7);
        }
        if (Has("guilds")) earned.Add(QuestPrizes.Text("quest_top_25p"), 0.5);
    }

    private void SendBoats(Goods earned, List<string> news)
    {
        var ferry = Ferry();
        int[] weights = [ferry.Common, ferry.Uncommon, ferry.Rare, ferry.Epic, ferry.Legendary, ferry.Dark];
        var chances = Trip.Rarities.Zip(weights).ToDictionary(static pair => pair.First, pair => (double)pair.Second / weights.Sum());
        var trips = tables.Table<Trip>();
        foreach (var trip in trips)
        {
            var share = ferry.SlotAmount * chances[trip.Rarity] / trips.Count(other => other.Rarity == trip.Rarity);
            earned.Add(trip.Rewards, share);
            seaLegs += share * trip.SeaLegs;
        }
        if (Ferry() != ferry) news.Add($"ferry level {Ferry().Level}");

        FerryLevel Ferry() => tables.Table<FerryLevel>().Last(step => step.ExpRequired <= seaLegs);
    }
}
