namespace Stonewake.Game.Modes;

/// <summary>The arena.</summary>
public sealed class PVPManager
{
    public static PVPManager Instance => SingletonManager.Get<PVPManager>();

    /// <summary>The ids of the creatures that defend the player.</summary>
    public List<string> DefenseTeam { get; } = [];

    /// <summary>Saved teams for attacks, each as its ids with "," between them.</summary>
    public Dictionary<int, string> AttackTeams { get; } = [];

    public void update() { }

    /// <summary>The creature belongs to one of the arena teams.</summary>
    public static bool IsPVPCreature(string id) =>
        Instance.DefenseTeam.Contains(id) || Instance.AttackTeams.Values.Any(team => team.Split(',').Contains(id));
}
