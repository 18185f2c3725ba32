using System.Globalization;

namespace Stonewake.Game.Battle.Scenes.Events;

/// <summary>What must hold for an event to happen.</summary>
public sealed class BattleCondition(Predicate<Scene> check)
{
    public bool Check(Scene scene) => check(scene);

    /// <summary>None for an unknown word or a missing number.</summary>
    public static BattleCondition? GetCondition(string word, string parameter) =>
        (word, float.TryParse(parameter, CultureInfo.InvariantCulture, out var number)) switch
        {
            ("bossDies", _) => OfBoss(static (scene, boss) => boss.IsDead && scene.AnimationsFinished(allies: !boss.IsEnemy)),
            ("bossLifeUnder", true) => OfBoss((_, boss) => boss.LifeRatio() <= number),
            ("bossLifeOver", true) => OfBoss((_, boss) => boss.LifeRatio() > number),
            ("waveBegins", _) => new(static scene => scene.IsBeginningOfWave),
            ("waveIsNumber", _) => new(scene => scene.CurrentSceneConfig?.Wave == (int)number),
            _ => null
        };

    private static BattleCondition OfBoss(Func<Scene, Creature, bool> check) =>
        new(scene => scene.GetBossCreature() is var boss && boss != null && check(scene, boss));
}
