namespace Stonewake.Game.Guilds;

/// <summary>The parts of the guild as the game knows them, each with a counter that the server has, too.</summary>
public sealed partial class ManagerGuilds
{
    public enum eVersionType { E_DETAIL, E_INCOMING, E_MEMBERS, E_QUESTS, E_RAIDS, E_BANK, E_CHAT }

    private readonly Dictionary<eVersionType, int> mVersioning = [];

    /// <summary>How often the quests have gone on, by their slots.</summary>
    private readonly Dictionary<int, int> mVersioningMissions = [];

    /// <summary>The player has changed this part himself, or hears that somebody has.</summary>
    public void incVersioning(eVersionType type) => mVersioning[type] = __getVersioningValue(type) + 1;

    private int __getVersioningValue(eVersionType type) => mVersioning.GetValueOrDefault(type);
}
