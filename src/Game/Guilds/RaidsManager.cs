using Stonewake.Game.Modes;

namespace Stonewake.Game.Guilds;

/// <summary>The great beasts that a whole guild fights.</summary>
public sealed class RaidsManager : DungeonContent
{
    private readonly Dictionary<string, long> mBattleDamage = [];

    public static RaidsManager Instance => SingletonManager.Get<RaidsManager>();

    /// <summary>What each creature did to the beast in the running battle; "0" is the avatar, "-1" is nobody.</summary>
    public IReadOnlyDictionary<string, long> BattleDamage => mBattleDamage;

    public void addContentCategories() => addContentCategories(
        "raidsDungeonRegionsDefinitions", "raidsDungeonLevelsDefinitions", "raidsDungeonDifficultyLevelsDefinitions", "raidsDungeonWavesDefinitions");

    public void update() { }
    public void setRaidBattleCreatureDamage(string raidId, string creatureId, long damage) => mBattleDamage[creatureId] = mBattleDamage.GetValueOrDefault(creatureId) + damage;
}
