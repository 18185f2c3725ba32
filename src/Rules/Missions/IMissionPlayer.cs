using System.Text.Json.Nodes;

namespace Stonewake.Rules.Missions;

/// <summary>What missions look at beside what is counted.</summary>
public interface IMissionPlayer
{
    int AvatarLevel { get; }

    /// <summary>Empty where there is none.</summary>
    string House { get; }
    string Guild { get; }

    /// <summary>Victories in a row: kind of place, region, number; and in the arena.</summary>
    JsonObject Streaks { get; }
    int ArenaStreak { get; }

    bool HasWon(string difficultyLevel);

    /// <summary>The skus of all runes that the player has.</summary>
    IEnumerable<string> Runes { get; }
    IEnumerable<RuneWearer> Creatures { get; }
}

/// <summary>A creature of the player, and its runes with their levels.</summary>
public readonly record struct RuneWearer(string Class, IReadOnlyList<(RuneKind Rune, int Level)> Runes);
