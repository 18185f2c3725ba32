using static Stonewake.Game.Battle.Ai.AIManager.eWho;

namespace Stonewake.Game.Battle.Ai;

/// <summary>Decides for fighters that nobody plays.</summary>
public static class AI
{
    /// <summary>Sets spell and target in the battle; false if the creature has nothing to do.</summary>
    public static bool getBestMovement(Creature? creature, Scene scene)
    {
        if (creature == null) return false;
        var friends = scene.Units(creature.IsEnemy);
        var opponents = scene.Units(!creature.IsEnemy);
        var who = !creature.IsEnemy ? E_ALLY : creature.IsBoss ? E_BOSS : E_ENEMY;
        // In the arena both sides choose their spells alike.
        var chances = AIManager.Instance.Of(scene.IsPVP ? E_ALLY : who);
        var playersTarget = creature.IsEnemy ? null : scene.GetPlayersTarget();
        var index = Pick(SpellChoice.getSpellsToUse(creature, friends, opponents, chances, playersTarget), chances);
        var target = creature.getActiveSpellAt(index) is { } spell
            ? TargetChoice.selectTargetForSpell(spell, creature, friends, opponents, AIManager.Instance.Of(who), playersTarget, ProtectedBoss(creature, scene))
            : null;
        // The player may have pressed the avatar's button before the AI took over.
        scene.resetToCreatureSpell(scene.Selected);
        scene.setSpellIdxSelected(target == null ? 0 : index);
        if (target == null) return false;
        scene.setCombatTarget(creature, target);
        return true;
    }

    /// <summary>The avatar saves its spell while a single ordinary enemy is left and more are to come.</summary>
    public static bool getBestMovementAvatar(Avatar? avatar, Scene scene)
    {
        if (avatar == null || !avatar.hasValidSpells()) return false;
        var opponents = scene.Units(!avatar.IsEnemy);
        if (opponents.Count(static unit => !unit.IsDead) <= 1 && !opponents.Exists(static unit => unit.IsBoss || unit.IsMiniBoss)
            && scene.CurrentSceneConfig is { IsLastWave: false }) return false;
        var index = World.Current.Random.Range(0, avatar.CountSpells);
        if (avatar.getSpellAt(index) is not { } spell) return false;
        var target = AvatarTarget(avatar, spell, scene);
        if (target == null) return false;
        scene.setSpellIdxSelected(index);
        scene.setCombatTarget(avatar, target);
        return true;
    }

    /// <summary>The avatar helps who needs it most. It strikes whom the player wants to see fall, or anybody.</summary>
    public static Creature? AvatarTarget(Avatar avatar, Spell spell, Scene scene)
    {
        if (!spell.targetsOpponent()) return scene.Units(avatar.IsEnemy).Where(static unit => !unit.IsDead).MinBy(static unit => unit.LifeRatio());
        var wanted = avatar.IsEnemy ? null : scene.GetPlayersTarget();
        return wanted != null ? wanted : selectAliveCreature(avatar.IsEnemy ? scene.Allies : scene.Enemies, avoidInvisible: true);
    }

    /// <summary>A random living unit; none when nobody is left, or when all who are left are hidden and hidden ones are avoided.</summary>
    public static Creature? selectAliveCreature(IReadOnlyList<SceneObject> units, bool avoidInvisible) =>
        Scene.selectRandomCharacter(units, avoidInvisible ? static unit => !unit.IsDead && !unit.hasInvisible() : static unit => !unit.IsDead);

    /// <summary>Mostly the last spell that makes sense: it is the strongest.</summary>
    private static int Pick(List<int> spells, AIProbabilitiesInstance chances)
    {
        var roll = World.Current.Random.Value;
        if (spells.Count == 1 || roll >= 1 - chances.probThreeSpellsAvailable3rd) return spells[^1];
        return spells.Count > 2 && roll >= 1 - chances.probThreeSpellsAvailable3rd - chances.probThreeSpellsAvailable2nd ? spells[1] : spells[0];
    }

    /// <summary>In special dungeons everything that helps goes to the boss.</summary>
    private static Creature? ProtectedBoss(Creature caster, Scene scene) =>
        scene.CurrentSceneConfig is { IsSpecialDungeon: true, IsToT: false } && caster.IsEnemy ? scene.GetBossCreature() : null;
}
