namespace Stonewake.Game.Arena;

/// <summary>Three teams for attacks, which live on the device, and behind them the one that defends the player.</summary>
public sealed partial class PVPManager
{
    public const int MaxTeams = 4, DefenceTeam = MaxTeams - 1;

    private static PersistenceManager Kept => PersistenceManager.Instance;

    /// <summary>The ids of the creatures that defend the player.</summary>
    public List<string> DefenseCreatures { get; } = [];

    /// <summary>Saved teams for attacks, each as its ids with "," between them.</summary>
    public Dictionary<int, string> AttackTeams { get; } = [];

    public void setDefenseData(JsonArray ids)
    {
        DefenseCreatures.Clear();
        DefenseCreatures.AddRange(ids.Select(static id => id.AsText()).Where(static id => id.Length > 0));
    }

    /// <param name="nameTeam">Empty if the team keeps the one it has.</param>
    public void setAttackTeamData(string ids, int numberTeam, string nameTeam)
    {
        if ((uint)numberTeam >= MaxTeams) return;
        if (nameTeam.Length > 0) Name(numberTeam, nameTeam);
        if (numberTeam == DefenceTeam) return;
        if (ids.Length > 0) AttackTeams[numberTeam] = ids;
        else AttackTeams.Remove(numberTeam);
        switch (numberTeam)
        {
            case 0: Kept.PVPTeam0 = ids; break;
            case 1: Kept.PVPTeam1 = ids; break;
            case 2: Kept.PVPTeam2 = ids; break;
        }
    }

    /// <summary>Empty if nobody is in it.</summary>
    public List<string> getAttackTeamData(int numberTeam) =>
        AttackTeams.TryGetValue(numberTeam, out var ids) ? [.. ids.Split(',', StringSplitOptions.RemoveEmptyEntries)] : [];

    /// <summary>The team as it can still play: creatures that are gone have left it.</summary>
    public List<string> getTeam(int numberTeam) =>
        (numberTeam == DefenceTeam ? DefenseCreatures : getAttackTeamData(numberTeam)).FindAll(CreatureManager.Instance.isObtained);

    /// <summary>The player's own name for the team, or the usual one.</summary>
    public static string getNameTeamData(int numberTeam)
    {
        var own = numberTeam switch { 0 => Kept.Team0Name, 1 => Kept.Team1Name, 2 => Kept.Team2Name, DefenceTeam => Kept.Team3Name, _ => "" };
        if (own.Length > 0) return own;
        return numberTeam == DefenceTeam
            ? TranslationsManager.Instance.get("TID_PVP_SET_DEFENSE_TEAM")
            : TranslationsManager.Instance.get("TID_PVP_SET_ATTACK_TEAM", $"{numberTeam + 1}");
    }

    /// <summary>The creature belongs to one of the arena teams.</summary>
    public static bool IsPVPCreature(string id) => TeamOf(id) is not null;

    /// <summary>The number of the arena team that the creature belongs to.</summary>
    public static int? TeamOf(string id)
    {
        if (Instance.DefenseCreatures.Contains(id)) return DefenceTeam;
        foreach (var (number, ids) in Instance.AttackTeams)
            if (ids.Split(',').Contains(id)) return number;
        return null;
    }

    private void LoadTeams()
    {
        AttackTeams.Clear();
        foreach (var (number, ids) in new[] { Kept.PVPTeam0, Kept.PVPTeam1, Kept.PVPTeam2 }.Index())
            if (ids.Length > 0) AttackTeams[number] = ids;
    }

    private static void Name(int numberTeam, string name)
    {
        switch (numberTeam)
        {
            case 0: Kept.Team0Name = name; break;
            case 1: Kept.Team1Name = name; break;
            case 2: Kept.Team2Name = name; break;
            default: Kept.Team3Name = name; break;
        }
    }
}
