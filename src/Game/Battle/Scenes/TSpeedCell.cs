namespace Stonewake.Game.Battle.Scenes;

/// <summary>The turn bar of one fighter.</summary>
public sealed class TSpeedCell(CharacterActions character, float initialTurnTime)
{
    public const float TOTAL_TIME = 20;
    private const float FillPerSpeed = 0.5f;

    /// <summary>Somebody acts even if all are slowed to a standstill.</summary>
    private const float LeastSpeed = 0.000001f;

    /// <summary>Keeps the bars creeping while somebody is ready and a bar was emptied, so that the order is looked at again.</summary>
    private const float LeastTurns = 0.0001f;

    /// <summary>The tree of spells that it comes from does not change in a battle.</summary>
    private readonly float avatarSpeed = character is Creature ? 0 : AvatarManager.Instance.Speed;
    private float fill = Math.Min(TOTAL_TIME, TOTAL_TIME * initialTurnTime);
    private float fillPerTurn;

    public CharacterActions Character => character;

    /// <summary>Another turn is due, whatever the bars say.</summary>
    public bool Return { get; set; }
    public bool ResetTurnTime { get; private set; }

    /// <summary>Whether the fighter goes before all others; known while the cells are sorted.</summary>
    internal bool AttacksFirst { get; set; }

    public bool TimeTurnFinished => fill == TOTAL_TIME;
    public float Difference => TOTAL_TIME - fill;

    public float Progress
    {
        get => fill / TOTAL_TIME;
        set => fill = Math.Min(TOTAL_TIME, TOTAL_TIME * value);
    }

    public float Speed => character is Creature creature ? Math.Max(creature.getTotalSpeed(), LeastSpeed) : avatarSpeed;

    /// <summary>How many turns of the bars are missing until this one is full.</summary>
    public float TurnsLeft()
    {
        if (character.IsDead) return int.MaxValue;
        fillPerTurn = Speed * FillPerSpeed;
        return fillPerTurn > 0 ? Difference / fillPerTurn : float.MaxValue;
    }

    /// <summary>As fast as <see cref="TurnsLeft"/> has found. True if the order may have changed.</summary>
    public bool Advance(float turns)
    {
        if (character.IsDead) return false;
        var before = fill;
        fill = Math.Min(TOTAL_TIME, fill + Math.Max(turns, LeastTurns) * fillPerTurn);
        Show();
        var wasReset = ResetTurnTime;
        ResetTurnTime = false;
        return wasReset || fill != before;
    }

    /// <summary>A negative percentage fills the bar.</summary>
    public void decSpeedPercentage(float percentage)
    {
        fill = Math.Clamp(fill - TOTAL_TIME * percentage * 0.01f, 0, TOTAL_TIME);
        Show();
    }

    public void Empty()
    {
        fill = 0;
        ResetTurnTime = true;
    }

    public void Repeat()
    {
        Return = true;
        fill = TOTAL_TIME;
        Show();
    }

    private void Show() => character.Speed = Progress;
}
