namespace Stonewake.Game.Modes;

/// <summary>The arena.</summary>
public sealed class PVPManager
{
    public const string LEVEL_SKU = "level_pvp";
    public const string DIFFICULTY_LEVEL_SKU = "difficulty_level_pvp";

    public static PVPManager Instance => SingletonManager.Get<PVPManager>();

    /// <summary>Until the server says otherwise.</summary>
    public bool IsEnabled { get; set; } = true;

    /// <summary>The ids of the creatures that defend the player.</summary>
    public List<string> DefenseCreatures { get; } = [];

    /// <summary>Saved teams for attacks, each as its ids with "," between them.</summary>
    public Dictionary<int, string> AttackTeams { get; } = [];

    public void update() { }

    /// <summary>The creature belongs to one of the arena teams.</summary>
    public static bool IsPVPCreature(string id) =>
        Instance.DefenseCreatures.Contains(id) || Instance.AttackTeams.Values.Any(team => team.Split(',').Contains(id));

    /// <summary>The opponent of the next fight; none until one was found.</summary>
    public TPVPEnemyInfo? EnemyInfo { get; set; }

    public sealed record TPVPEnemyInfo(IReadOnlyDictionary<string, CreatureData> Enemies, string Name = "", string HouseSku = "");
}
