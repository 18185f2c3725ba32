using System.Globalization;

namespace Stonewake.Game.Battle.Scenes.Events;

/// <summary>What a battle event does, and when that is over.</summary>
public sealed class BattleAction(Action<Scene> perform, Predicate<Scene>? isDone = null)
{
    private static readonly Predicate<Scene> EnemiesRest = static scene => scene.AnimationsFinished(allies: false);

    public void Perform(Scene scene) => perform(scene);
    public bool IsDone(Scene scene) => isDone is null || isDone(scene);

    /// <summary>None for an unknown word.</summary>
    public static BattleAction? GetAction(string word, string parameter) => word switch
    {
        "bossSetDeathAnimName" => OfBoss(boss => boss.setDeathAction(parameter)),
        "bossPlaysAnimation" => OfBoss(boss => boss.playAction(null, parameter, true, 1, 0), EnemiesRest),
        "makeBossPermanent" => OfBoss(static boss => boss.permanent = true),
        "bossHeals" => OfBoss(Heal, EnemiesRest),
        "bossCastsWave" when int.TryParse(parameter, CultureInfo.InvariantCulture, out var call) => new(scene => scene.BossCasts(call), EnemiesRest),
        "bossCanalizes" => new(static scene => scene.BossCanalizes(), EnemiesRest),
        "bossDestroysAllies" => new(static scene => scene.BossDestroysBossAllies(),
            static scene => EnemiesRest(scene) && !CharacterHitManager.Instance.hasPending()),
        "destroyAllies" => new(static scene => scene.DestroyBossAllies(), EnemiesRest),
        "bossRemovesAllies" => new(static scene => scene.BossRemovesAllies(), EnemiesRest),
        "enemiesWaveInAnim" when bool.TryParse(parameter, out var on) => new(scene => scene.EnemiesWaveInAnimEnabled = on),
        "targetIsDefeatBoss" => new(static scene => scene.TargetIsDefeatBoss = true),
        "waitForNextWave" => new(static scene => scene.WaitForNextWaveInput = true),
        "nextWave" => new(static scene => scene.prepareToNextWave()),
        _ => null
    };

    private static BattleAction OfBoss(Action<Creature> perform, Predicate<Scene>? isDone = null) => new(scene =>
    {
        if (scene.GetBossCreature() is var boss && boss != null) perform(boss);
    }, isDone);

    /// <summary>To full life, from death too.</summary>
    private static void Heal(Creature boss)
    {
        boss.prepareToRevive(checkBlockRevive: false);
        if (ISpellIngredient.GetIngredient("heal", "self", asAvatar: false, "", permanent: false, avoidAccRes: false) is not { } heal) return;
        heal.configure("percentage:1,baseStat:selfmaxHP", null);
        CharacterHitManager.Instance.Run(boss, boss.Owner, [heal]);
    }
}
