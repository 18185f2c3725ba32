namespace Stonewake.Game.Battle.Scenes;

/// <summary>One side of a battle.</summary>
public sealed class CharactersManager
{
    /// <summary>In the order in which they came. Dead enemies stay until they are removed.</summary>
    public List<SceneObject> Creatures { get; } = [];

    /// <summary>Dead allies, set aside so that they can come back.</summary>
    public List<SceneObject> CreaturesDied { get; } = [];

    public bool AreAlive => NumAlive > 0;

    public int NumAlive
    {
        get
        {
            var alive = 0;
            foreach (var thing in Creatures)
                if (!thing.Get<Creature>()!.IsDead) alive++;
            return alive;
        }
    }

    public bool Updating
    {
        get
        {
            foreach (var thing in Creatures)
                if (thing.Get<Creature>()!.Updating) return true;
            return false;
        }
    }

    /// <summary>One unit for each owned creature.</summary>
    public void createAllies(IEnumerable<string> ids)
    {
        foreach (var id in ids)
            if (id != "") CreateAndAdd(id, isEnemy: false);
    }

    /// <param name="text">An enemy text or the id of an owned creature.</param>
    public Creature CreateAndAdd(string text, bool isEnemy)
    {
        var unit = Add(isEnemy);
        Creature.configure(unit, text, isEnemy);
        return unit;
    }

    public Creature CreateAndAdd(CreatureData data, bool isEnemy)
    {
        var unit = Add(isEnemy);
        Creature.configure(unit.Owner, data, isEnemy);
        return unit;
    }

    /// <summary>With more texts than places, each of the drawn ones comes once; with fewer, some come again.</summary>
    public void createEnemies(int count, string description)
    {
        var entries = description.Split(';', StringSplitOptions.RemoveEmptyEntries).Where(entry => !entry.StartsWith("ally:", StringComparison.Ordinal)).ToList();
        if (entries.Count == 0) return;
        if (count == entries.Count)
        {
            foreach (var entry in entries) CreateAndAdd(entry, isEnemy: true);
            return;
        }
        var onceEach = count < entries.Count;
        for (var i = 0; i < count; i++)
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

    /// <summary>Sets dead allies aside.</summary>
    public void changeDead()
    {
        for (var i = Creatures.Count - 1; i >= 0; i--)
        {
            var unit = Creatures[i].Get<Creature>()!;
            if (!unit.IsDead || unit.permanent) continue;
            CreaturesDied.Add(Creatures[i]);
            Creatures[i].SetActive(false);
            Creatures.RemoveAt(i);
        }
    }

    /// <summary>The dead come back, and everybody is as new.</summary>
    public void RefreshAllies()
    {
        foreach (var thing in CreaturesDied) thing.SetActive(true);
        Creatures.AddRange(CreaturesDied);
        CreaturesDied.Clear();
        foreach (var thing in Creatures) thing.Get<Creature>()!.ReloadCreatureData();
    }

    public void removeDeadCreatures()
    {
        for (var i = Creatures.Count - 1; i >= 0; i--)
        {
            var unit = Creatures[i].Get<Creature>()!;
            if (unit.IsDead && !unit.permanent) Remove(Creatures[i]);
        }
    }

    public void removeAllCreatures()
    {
        while (Creatures is [.., var last]) Remove(last);
        foreach (var thing in CreaturesDied) thing.Destroy();
        CreaturesDied.Clear();
    }

    public void Remove(SceneObject unit)
    {
        Creatures.Remove(unit);
        unit.Destroy();
    }

    public int GetTeamMembersWithTag(string tag, bool aliveOnly)
    {
        var count = 0;
        foreach (var thing in Creatures)
            if (thing.Get<Creature>()!.IsTaggedAs(tag)) count++;
        if (aliveOnly) return count;
        foreach (var thing in CreaturesDied)
            if (thing.Get<Creature>()!.IsTaggedAs(tag)) count++;
        return count;
    }

    public void setTimeForType(CharacterActions.eTimmingType type, float factor)
    {
        foreach (var thing in Creatures) thing.Get<Creature>()!.setTimeForType(type, factor);
    }

    private Creature Add(bool isEnemy)
    {
        var unit = new SceneObject(isEnemy ? "Enemy" : "Ally");
        Creatures.Add(unit);
        return unit.Add<Creature>();
    }
}
