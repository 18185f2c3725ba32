namespace Stonewake.Game.Battle.Scenes;

/// <summary>What scripted events make a boss do with its helpers.</summary>
public sealed partial class Scene
{
    /// <summary>Calls the creatures that the wave lists for this number.</summary>
    public void BossCasts(int invocationAt)
    {
        var boss = GetBossCreature();
        if (boss == null) return;
        mEnemiesMgr.removeDeadCreatures();
        foreach (var sku in (CurrentSceneConfig?.WaveRecord?.getInvocationAt(invocationAt) ?? "").Split(';', StringSplitOptions.RemoveEmptyEntries))
        {
            if (!mEnemiesMgr.CreateAndAdd(sku, isEnemy: true).Exists(out var unit)) continue;
            unit.IsCreatureSummonedAfterStart = true;
            course.mCreatureSort.Add(unit, unit.InitialSpeed);
        }
        PlaceAnchors();
        boss.castSpell(null, boss.getCastSpellActionName(null), alive: true, speedx1: true);
        foreach (var unit in mEnemiesMgr.Units)
            if (unit != boss) unit.summoned(0);
        setTimeForCharacterActions(actionSpeed);
        __lifebarsVisible(true, damagePointsAffected: true);
        BeginSequence();
    }

    /// <summary>The boss kills its helpers with a spell.</summary>
    public void BossDestroysBossAllies()
    {
        var boss = GetBossCreature();
        if (boss == null) return;
        if (SpellManager.Instance.getCreatureSpellCloned(GlobalConstants.SPELL_DEATH_ALL_MINUS_SELF_SKU) is { } spell)
        {
            spell.configureIngredients("animation:ACTION_DEATHTOUCH", 0);
            spell.enqueue(boss, boss.Owner);
        }
        foreach (var helper in Helpers(boss)) course.mCreatureSort.removeCreature(helper);
    }

    /// <summary>The helpers die by themselves.</summary>
    public void DestroyBossAllies()
    {
        var boss = GetBossCreature();
        if (boss == null) return;
        foreach (var helper in Helpers(boss))
        {
            course.mCreatureSort.removeCreature(helper);
            helper.die();
            helper.playAction(null, "ACTION_DEATH", false, 1, 0);
        }
    }

    /// <summary>Dead helpers fade.</summary>
    public void BossRemovesAllies()
    {
        __fadeOutDeadCreatures(enemies: true, allies: false);
        BeginSequence();
    }

    public void BossCanalizes()
    {
        var boss = GetBossCreature();
        if (boss != null) boss.Canalize(1);
    }

    private void __setBossSpells()
    {
        if (View is null) return;
        var boss = mEnemiesMgr.Units.FindLast(static unit => unit.IsBoss);
        if (boss != null) View.configureBossSpells(boss, mEnemiesMgr.Units.FindAll(unit => unit != boss));
    }

    /// <summary>What another action of the same event has begun, like a heal, goes on.</summary>
    private static void BeginSequence()
    {
        if (!CharacterHitManager.Instance.isUpdating()) CharacterHitManager.Instance.start();
    }

    private List<Creature> Helpers(Creature boss) => mEnemiesMgr.Units.FindAll(unit => unit != boss && !unit.IsDead);
}
