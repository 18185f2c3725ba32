namespace Stonewake.Game.Battle.Scenes;

/// <summary>One side of a battle.</summary>
public sealed class CharactersManager
{
    /// <summary>In the order in which they came. Dead enemies stay until they are removed.</summary>
    public List<SceneObject> Creatures { get; } = [];

    /// <summary>The same as <see cref="Creatures"/>.</summary>
    public List<Creature> Units { get; } = [];

    /// <summary>Dead allies, set aside so that they can come back.</summary>
    public List<Creature> CreaturesDied { get; } = [];

    public bool AreAlive => Units.Exists(static unit => !unit.IsDead);
    public int NumAlive => Units.Count(static unit => !unit.IsDead);
    public bool Updating => Units.Exists(static unit => unit.Updating);
    public bool LifeBarsFinishedUpdating => !Units.Exists(static unit => unit.LifeBarNeedsUpdates);

    /// <summary>One unit for each owned creature.</summary>
    public void createAllies(IEnumerable<string> ids)
    {
        foreach (var id in ids)
            if (id != "" && CreateAndAdd(id, isEnemy: false).Exists(out var unit)) unit.CreatureId = id;
    }

    /// <param name="text">An enemy text or the id of an owned creature.</param>
    /// <returns>None for a creature that nobody knows.</returns>
    public Creature? CreateAndAdd(string text, bool isEnemy)
    {
        var unit = Make(isEnemy);
        Creature.configure(unit, text, isEnemy);
        if (unit.Data is not null) return Joined(unit);
        unit.Owner.DestroyNow();
        return null;
    }

    public Creature CreateAndAdd(CreatureData data, bool isEnemy)
    {
        var unit = Make(isEnemy);
        Creature.configure(unit.Owner, data, isEnemy);
        return Joined(unit);
    }

    /// <summary>With more texts than places, each of the drawn ones comes once; with fewer, some come again.</summary>
    public void createEnemies(int count, string description)
    {
        var entries = description.Split(';', StringSplitOptions.RemoveEmptyEntries).Where(entry => !entry.StartsWith("ally:", StringComparison.Ordinal))
            .ToList();
        if (entries.Count == 0) return;
        if (count == entries.Count)
        {
            foreach (var entry in entries) CreateAndAdd(entry, isEnemy: true);
            return;
        }
        var onceEach = count < entries.Count;
        if (onceEach) entries.RemoveAll(static entry => !entry.StartsWith("sku", StringComparison.Ordinal));
        for (var i = 0; i < count && entries.Count > 0; i++)
        {
            var drawn = World.Current.Random.Range(0, entries.Count);
            CreateAndAdd(entries[drawn], isEnemy: true);
            if (onceEach) entries.RemoveAt(drawn);
        }
    }

    public void createEnemies(IEnumerable<CreatureData> enemies)
    {
        foreach (var enemy in enemies) CreateAndAdd(enemy, isEnemy: true);
    }

    public void Join(Creature unit)
    {
        Units.Add(unit);
        Creatures.Add(unit.Owner);
    }

    public bool Leave(Creature unit)
    {
        Creatures.Remove(unit.Owner);
        return Units.Remove(unit);
    }

    /// <summary>Sets dead allies aside.</summary>
    public void changeDead()
    {
        for (var i = Units.Count - 1; i >= 0; i--)
        {
            var unit = Units[i];
            if (!unit.IsDead || unit.permanent) continue;
            Leave(unit);
            CreaturesDied.Add(unit);
            // What still fades would go on when the unit is back.
            unit.Appearance?.update(float.MaxValue);
            unit.Appearance = null;
            // The others of the team get its place.
            var model = unit.Model == null ? unit.Owner : unit.Model;
            model.Node.SetParent(null, keepWorld: true);
            model.SetActive(false);
        }
    }

    /// <summary>The dead come back, and everybody is as new.</summary>
    public void RefreshAllies()
    {
        foreach (var unit in CreaturesDied)
        {
            (unit.Model == null ? unit.Owner : unit.Model).SetActive(true);
            Join(unit);
        }
        CreaturesDied.Clear();
        foreach (var unit in Units) unit.ReloadCreatureData();
    }

    public void removeDeadCreatures()
    {
        for (var i = Units.Count - 1; i >= 0; i--)
            if (Units[i].IsDead && !Units[i].permanent) Remove(Units[i]);
    }

    public void removeAllCreatures()
    {
        while (Units is [.., var last]) Remove(last);
        foreach (var unit in CreaturesDied) unit.Owner.Destroy();
        CreaturesDied.Clear();
    }

    public void Remove(Creature unit)
    {
        Leave(unit);
        unit.Owner.Destroy();
    }

    public int GetTeamMembersWithTag(string tag, bool aliveOnly) =>
        Units.Count(unit => unit.IsTaggedAs(tag)) + (aliveOnly ? 0 : CreaturesDied.Count(unit => unit.IsTaggedAs(tag)));

    public void setTimeForType(CharacterActions.eTimmingType type, float factor)
    {
        foreach (var unit in Units) unit.setTimeForType(type, factor);
    }

    private static Creature Make(bool isEnemy) => new SceneObject(isEnemy ? "Enemy" : "Ally").Add<Creature>();

    private Creature Joined(Creature unit)
    {
        if (unit.IsEnemy) Scene.Current?.Mode.Prepare(unit);
        Join(unit);
        return unit;
    }
}
