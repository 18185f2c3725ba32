namespace Stonewake.Game.Battle.Scenes;

/// <summary>The turn bars of a battle in the order in which their fighters act.</summary>
public sealed class CreatureSort
{
    private readonly List<TSpeedCell> mSpeedCharacters = [];
    private bool mNeedsChange;

    /// <summary>The bars stand still while somebody acts.</summary>
    public bool CanUpdateTurnTime { get; set; }

    public IReadOnlyList<TSpeedCell> Cells => mSpeedCharacters;

    public Creature? NextCreature => (Creature?)Next(avatar: false);
    public CharacterActions? NextAvatar => Next(avatar: true);

    /// <param name="initialTurnTime">How full the bar begins; 1 and more is a full bar.</param>
    public void Add(CharacterActions? character, float initialTurnTime)
    {
        if (character != null) mSpeedCharacters.Add(new TSpeedCell(character, initialTurnTime));
    }

    public void clear() => mSpeedCharacters.Clear();
    public void removeCreature(Creature creature) => mSpeedCharacters.RemoveAll(cell => cell.Character == creature);
    public void removeDead() => mSpeedCharacters.RemoveAll(static cell => cell.Character.IsDead);
    public void clearEnemies() => mSpeedCharacters.RemoveAll(static cell => cell.Character.IsEnemy);

    /// <summary>Once a frame while the battle waits for the next fighter.</summary>
    public void update()
    {
        if (CanUpdateTurnTime) Advance();
        if (!mNeedsChange) return;
        mNeedsChange = false;
        Sort();
        CatchUp();
    }

    public void decSpeedPercentage(CharacterActions character, float percentage) => Find(character)?.decSpeedPercentage(percentage);

    /// <summary>What one lacks to lose, the other gains all the same.</summary>
    public void exchangeSpeedPercentage(CharacterActions from, CharacterActions to, float percentage)
    {
        if (Find(from) is not { } loser || Find(to) is not { } winner) return;
        loser.decSpeedPercentage(percentage);
        winner.decSpeedPercentage(-percentage);
    }

    public void resetTurnTime(CharacterActions character) => Find(character)?.Empty();

    /// <summary>Gives another turn.</summary>
    public void reTurn(CharacterActions character) => Find(character)?.Repeat();

    /// <summary>Whoever falls before his other turn comes holds up nothing.</summary>
    public bool creatureHasReturn() => mSpeedCharacters.Exists(static cell => cell.Return && !cell.Character.IsDead);

    public void resetAllTurnTimes(bool onlyCreatures)
    {
        foreach (var cell in mSpeedCharacters)
            if (!onlyCreatures || !cell.Character.IsAvatar) cell.Empty();
    }

    /// <summary>0 for a side without an avatar.</summary>
    public float getAvatarProgress(bool enemy)
    {
        foreach (var cell in mSpeedCharacters)
            if (cell.Character.IsAvatar && cell.Character.IsEnemy == enemy) return cell.Progress;
        return 0;
    }

    /// <summary>Among equals, who has acted waits behind the others.</summary>
    public void endOfTurn(CharacterActions character)
    {
        if (Find(character) is not { } cell) return;
        mSpeedCharacters.Remove(cell);
        mSpeedCharacters.Add(cell);
    }

    /// <summary>Brings the bars on by exactly what the fastest creature still needs.</summary>
    private void Advance()
    {
        mSpeedCharacters.RemoveAll(static cell => !cell.Character.Exists());
        var ready = mSpeedCharacters.Exists(static cell => !cell.Character.IsAvatar && cell.TimeTurnFinished && !cell.Character.IsDead);
        if (ready && !mSpeedCharacters.Exists(static cell => cell.ResetTurnTime || cell.Return)) return;
        var turns = float.MaxValue;
        foreach (var cell in mSpeedCharacters)
        {
            var left = cell.TurnsLeft();
            if (!cell.Character.IsAvatar) turns = Math.Min(turns, left);
        }
        foreach (var cell in mSpeedCharacters) mNeedsChange |= cell.Advance(turns);
    }

    /// <summary>Equal cells keep their order.</summary>
    private void Sort()
    {
        foreach (var cell in mSpeedCharacters) cell.AttacksFirst = cell.Character.attacksFirst();
        for (var i = 1; i < mSpeedCharacters.Count; i++)
        {
            var cell = mSpeedCharacters[i];
            var place = i;
            for (; place > 0 && speedCompare(cell, mSpeedCharacters[place - 1]) < 0; place--) mSpeedCharacters[place] = mSpeedCharacters[place - 1];
            mSpeedCharacters[place] = cell;
        }
    }

    /// <summary>Negative when the first goes before the second.</summary>
    public static int speedCompare(TSpeedCell a, TSpeedCell b)
    {
        if (a.AttacksFirst != b.AttacksFirst) return a.AttacksFirst ? -1 : 1;
        if (a.Return != b.Return) return a.Return ? -1 : 1;
        return a.Difference.CompareTo(b.Difference);
    }

    /// <summary>Who attacks first is never further from its turn than the creature behind it.</summary>
    private void CatchUp()
    {
        TSpeedCell? follower = null;
        for (var i = mSpeedCharacters.Count - 1; i >= 0; i--)
        {
            var cell = mSpeedCharacters[i];
            if (cell.AttacksFirst && follower is not null) cell.Progress = follower.Progress;
            if (!cell.Character.IsAvatar) follower = cell;
        }
    }

    private CharacterActions? Next(bool avatar)
    {
        TSpeedCell? next = null;
        foreach (var cell in mSpeedCharacters)
        {
            if (cell.Character.IsAvatar != avatar || cell.Character.IsDead) continue;
            if (cell.Return)
            {
                next = cell;
                break;
            }
            if (next is null && cell.TimeTurnFinished) next = cell;
        }
        next?.Return = false;
        return next?.Character;
    }

    private TSpeedCell? Find(CharacterActions character)
    {
        foreach (var cell in mSpeedCharacters)
            if (cell.Character == character) return cell;
        return null;
    }
}
