using System.Text.Json.Nodes;

namespace Stonewake.RandomBattles;

/// <summary>What a raid remembers from one of its battles to the next, as the server would.</summary>
internal static class RaidBook
{
    public const string Id = "raid";

    private const long Day = 24 * 60 * 60 * 1000;
    private const int MostLeftOfBeast = 20_000;

    private static RaidInstance Raid => RaidsManager.Instance.getRaidInstanceByRaidId(Id)!;

    /// <summary>The guild has fought for days: a beast with all its life would outlive any battle.</summary>
    public static void Begin(string region, Random random)
    {
        var lives = RaidsManager.Instance.getWaveLives(region);
        var wave = random.Next(lives.Length);
        RaidsManager.Instance.createInstance(new JsonObject
        {
            ["raid"] = new JsonObject
            {
                ["raidId"] = Id, ["raidSku"] = region, ["startedAt"] = 0, ["timeToExpire"] = Day, ["timeActive"] = 0,
                ["totalDamageDealt"] = lives.Take(wave + 1).Sum() - random.NextInt64(1, Math.Min(lives[wave], MostLeftOfBeast))
            }
        });
    }

    /// <summary>The beast keeps its wounds, and whoever has fled may come again.</summary>
    public static void Note(Scene battle)
    {
        var (raid, wave) = (Raid, battle.CurrentSceneConfig!.Wave);
        var beast = battle.GetBossCreature();
        raid.DamageDone = raid.DamagePerWaves.Take(wave).Sum()
            + (beast == null ? raid.DamagePerWaves.ElementAtOrDefault(wave) : (long)(beast.TotalLife - beast.Life));
        if (beast != null) raid.CooldownsPerWave[wave] = [.. beast.ActiveSpells.Select(static spell => spell.RemainingTurns)];
        foreach (var (id, life) in battle.EscapedCreatures) raid.addCreature(id, 0, (int)life, [1, 1, 1]);
    }

    public static bool IsOver => Raid.IsFinished;
}
