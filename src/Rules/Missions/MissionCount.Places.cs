using System.Globalization;
using Stonewake.Rules.Campaign;
using Stonewake.Rules.Definitions;
using Stonewake.Rules.Economy;
using static Stonewake.Rules.Missions.ProgressPath;
using static Stonewake.Rules.Values.Writing;

namespace Stonewake.Rules.Missions;

public sealed partial class MissionCount
{
    private const string ByDungeon = "BY_DUNGEON";

    private static readonly string[] Difficulties = ["easy", "medium", "hard"];
    private static readonly string[] Shapes = ["hex", "drop", "square"];

    /// <summary>What missions about spending can name.</summary>
    private static readonly string[] Spendable =
        ["energy", "pvpEnergy", "instantTicket", "reputationPoint", "smallKey", "mediumKey", "bigKey", "darkKey", "hc", "sc", "crimsonStone"];

    /// <summary>A level can be entered.</summary>
    private static MissionCount? ReachDungeon(MissionGoal goal, DefinitionTables content)
    {
        var campaign = goal.Location == "dungeon";
        Region? region = campaign ? content.Table<CampaignRegion>()[goal.Region]
            : goal.Location == "specialDungeon" ? content.Table<SpecialRegion>()[goal.Region]
            : null;
        if (region is null) return null;
        IReadOnlyList<string>[] levels = campaign
            ? [.. Levels(goal.Region, content).Select(static level => level.Difficulties)]
            : [.. content.Table<SpecialLevel>().Where(level => level.Region == goal.Region).Select(static level => new[] { level.DifficultyLevel })];
        var number = Number(goal.Level);
        if (number < 1 || number > levels.Length) return null;
        return Look(1, player => IsOpen(player) && (number == 1 || levels[number - 2].Any(player.HasWon)) ? 1 : 0);

        bool IsOpen(IMissionPlayer player) =>
            region is not CampaignRegion { Prev: { Length: > 0 } before } || Levels(before, content).All(level => player.HasWon(level.EasyLevel));
    }

    private static MissionCount? CompleteRegion(MissionGoal goal, DefinitionTables content)
    {
        var (difficulty, levels) = (Array.IndexOf(Difficulties, goal.Difficulty), Levels(goal.Region, content).ToArray());
        return difficulty < 0 || levels.Length == 0 ? null
            : Look(levels.Length, player => levels.Count(level => level.Difficulties[difficulty].Length == 0 || player.HasWon(level.Difficulties[difficulty])));
    }

    private static IEnumerable<CampaignLevel> Levels(string region, DefinitionTables content) =>
        content.Table<CampaignLevel>().Where(level => level.Region == region);

    /// <summary>The creature wears enough runes of the wanted kind, and has the wanted shape among all of its runes.</summary>
    public static bool Wears(RuneWearer creature, MissionGoal goal)
    {
        if (!Fits(goal.Item, creature.Class) || creature.Runes.Count < goal.NumGlyphs) return false;
        var worn = creature.Runes.Select(static worn => worn.Rune.Shape).ToHashSet();
        var shapes = goal.Class == "oneOfEach" ? Shapes : Shapes.Where(shape => shape == goal.Class);
        return shapes.All(shape => worn.Contains(ShapeSku(shape)))
            && creature.Runes.Count(worn => Fits(goal.Category, worn.Rune.Type) && Fits(goal.Rarity, worn.Rune.Rarity) && Fits(goal.SubStat, worn.Rune.MainStat)
                && (goal.Level is "" or "*" || worn.Level >= Number(goal.Level))) >= goal.NumGlyphs;
    }

    /// <summary>The sku of a shape that missions call "hex", "drop" or "square"; empty for other words.</summary>
    public static string ShapeSku(string shape) => Array.IndexOf(Shapes, shape) is >= 0 and var index ? "rune_shape_000" + Text(index + 1) : "";

    private static Step[] Place(MissionGoal goal, DefinitionTables content) =>
    [
        ByDungeon, "pve", Location(goal), goal.Region, string.Join(';', AddHigherLevels(goal, content))
    ];

    /// <summary>The difficulty levels that count, with those behind them if the goal says so.</summary>
    public static IReadOnlyList<string> AddHigherLevels(MissionGoal goal, DefinitionTables content)
    {
        var wanted = Words(goal.Dungeon);
        if (!goal.HigherDifficulty) return wanted;
        var higher = new List<string>();
        foreach (var sku in wanted)
        {
            if (content.Table<CampaignLevel>().FirstOrDefault(level => level.Has(sku)) is { } level)
            {
                var difficulty = level.Difficulties.IndexOf(sku);
                for (var next = content.Table<CampaignLevel>()[level.Next]; next is not null; next = content.Table<CampaignLevel>()[next.Next])
                    higher.Add(next.Difficulties[difficulty]);
            }
            if (content.Table<SpecialLevel>().FirstOrDefault(level => level.DifficultyLevel == sku) is { } special)
                for (var next = content.Table<SpecialLevel>()[special.Next]; next is not null; next = content.Table<SpecialLevel>()[next.Next])
                    higher.Add(next.DifficultyLevel);
        }
        return [.. wanted, .. higher.Distinct().Except(wanted)];
    }

    private static string Location(MissionGoal goal) => Known(goal.Location, "dungeon", "specialDungeon");
    private static string Element(string word) => Known(word, "fire", "water", "air", "earth", "light", "dark");
    private static string Role(string word) => Known(word, "attacker", "defender", "support", "saboteur");
    private static string Size(string word) => Known(word, "big", "medium", "small");

    /// <summary>A word that is none of these means any.</summary>
    private static string Known(string word, params ReadOnlySpan<string> words) => words.Contains(word) ? word : "*";

    /// <summary>Somebody can get it. The others stand for goods in formulas or on the screen only.</summary>
    private static bool IsGood(string word) =>
        word is not ("" or "creaturePartGeneric" or "multiRune" or "scorePoint" or "bp" or "real") && GoodNames.Rows.Any(row => row.Name == word);

    private static string[] Words(string list) => list.Length == 0 ? ["*"] : list.Split(';');
    private static bool Fits(string wanted, string word) => wanted is "" or "*" || wanted.Split(';').Contains(word);
    private static int Number(string text) => int.TryParse(text, CultureInfo.InvariantCulture, out var number) ? number : 0;
}
