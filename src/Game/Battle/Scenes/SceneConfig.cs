namespace Stonewake.Game.Battle.Scenes;

/// <summary>What the content says about the fight: its waves, how many allies may come, and what they win.</summary>
public sealed class SceneConfig
{
    private readonly DungeonContent? content;
    private readonly List<DungeonContent.TWave> waves;
    private string? anchorName;

    public SceneConfig(string difficultyLevelSku)
    {
        DifficultyLevelSku = difficultyLevelSku;
        content = DungeonContent.Of(difficultyLevelSku);
        Difficulty = content?.getDifficultyLevel(difficultyLevelSku);
        waves = content?.getWaves(difficultyLevelSku).ToList() ?? [];
    }

    public string DifficultyLevelSku { get; }
    public DungeonContent.TDifficultyLevel? Difficulty { get; }

    public int NumAllies => Difficulty?.Allies ?? 0;

    /// <summary>Raids reward by the damage that the guild does, not by the battle.</summary>
    public string Rewards => IsRaid ? "" : Difficulty?.Rewards ?? "";
    public string RewardsInstant => Difficulty?.RewardsInstant ?? "";

    /// <summary>The current wave, from 0.</summary>
    public int Wave { get; private set; }
    public int TotalWaves => waves.Count;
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

    /// <param name="explicitEnemies">Fight these instead of those of the wave.</param>
    public void CreateEnemies(CharactersManager roster, string explicitEnemies = "")
    {
        if (explicitEnemies != "") roster.createEnemies(explicitEnemies.Split(';').Length, explicitEnemies);
        else if (WaveRecord is { } wave) roster.createEnemies(wave.NumEnemies, wave.Enemies);
    }
}
