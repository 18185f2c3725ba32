namespace Stonewake.Game.Battle.Scenes;

/// <summary>What the content says about the fight: its waves, how many allies may come, and what they win.</summary>
public sealed class SceneConfig
{
    private readonly DungeonContent? content;
    private readonly List<DungeonContent.TWave> waves;
    private string? anchorName;

    /// <param name="explicitEnemies">Fight these, in a single wave, instead of those of the level.</param>
    public SceneConfig(string difficultyLevelSku, string explicitEnemies = "")
    {
        (DifficultyLevelSku, ExplicitEnemies) = (difficultyLevelSku, explicitEnemies);
        content = DungeonContent.Of(difficultyLevelSku);
        Difficulty = content?.getDifficultyLevel(difficultyLevelSku);
        waves = content?.getWaves(difficultyLevelSku).ToList() ?? [];
    }

    public string DifficultyLevelSku { get; }
    public string ExplicitEnemies { get; }
    public DungeonContent.TDifficultyLevel? Difficulty { get; }

    public int NumAllies => Difficulty?.Allies ?? 0;

    /// <summary>Raids reward by the damage that the guild does, not by the battle.</summary>
    public string Rewards => IsRaid ? "" : Difficulty?.Rewards ?? "";
    public string RewardsInstant => Difficulty?.RewardsInstant ?? "";

    /// <summary>The current wave, from 0.</summary>
    public int Wave { get; private set; }
    public int TotalWaves => ExplicitEnemies == "" ? waves.Count : Math.Min(1, waves.Count);
    public bool IsLastWave => Wave + 1 >= TotalWaves;
    public DungeonContent.TWave? WaveRecord => Wave < waves.Count ? waves[Wave] : null;


    /// <summary>Where the enemies stand; empty for a place by their number.</summary>
    public string AnchorBossName { get => anchorName ?? WaveRecord?.AnchorBossName ?? ""; set => anchorName = value; }
    public string AnchorAlliesSuffix => WaveRecord?.AnchorAlliesSuffix ?? "";
    public string AutofocusID => WaveRecord?.AutofocusID ?? "";
    public List<string> EnemiesSkus => WaveRecord?.EnemiesSkus ?? [];

    /// <summary>Percent of its life that each ally gets back when the wave is over.</summary>
    public float LifeIncrementAfterWaveEnds => WaveRecord?.IncLife ?? 0;

    public bool IsSpecialDungeon => content is SpecialDungeonManager;
    public bool IsRaid => content is RaidsManager;
    public bool IsToT => IsSpecialDungeon && SpecialDungeonManager.Instance.isToT(DifficultyLevelSku);

    /// <summary>A wave that doesn't exist leaves the current one.</summary>
    public void SetWave(int wave)
    {
        if (wave < 0 || wave >= TotalWaves) return;
        Wave = wave;
        anchorName = null;
    }

    public void CreateEnemies(CharactersManager roster)
    {
        if (ExplicitEnemies != "") roster.createEnemies(ExplicitEnemies.Split(';').Length, ExplicitEnemies);
        else if (WaveRecord is { } wave) roster.createEnemies(wave.NumEnemies, wave.Enemies);
    }
}
