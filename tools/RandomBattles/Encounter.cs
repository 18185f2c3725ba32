namespace Stonewake.RandomBattles;

public enum eKind { LEVEL, RAID, ARENA, EQUAL }

/// <summary>Who fights whom, and where.</summary>
/// <param name="Load">Begins it, also once more in the same battle, as the player does who fights again.</param>
internal sealed record Encounter(eKind Kind, string Who, Action<Scene, SceneSimulationData?> Load);
