namespace Stonewake.Game.Battle.Spells;

/// <summary>The queue of spells. Each waits as three phases, and a phase waits until the one before it has played.</summary>
public sealed partial class CharacterHitManager
{
    private readonly Queue<TPending> mPendings = [];
    private TPending? mExecuting;

    public void addPending(Spell spell, CharacterActions launcher, SceneObject? target, bool reset, bool markAsExecuting)
    {
        foreach (var phase in (ReadOnlySpan<TPending.ePhase>)[TPending.ePhase.COST, TPending.ePhase.SPELL, TPending.ePhase.CONSEQUENCE])
            mPendings.Enqueue(new TPending(spell, launcher, target, reset, markAsExecuting, phase));
    }

    /// <summary>Starts what can start, and tells whether something still runs.</summary>
    public bool hasPending()
    {
        if (mExecuting is { IsUpdating: true }) return true;
        mExecuting = null;
        while (!isUpdating() && mPendings.TryDequeue(out var next))
        {
            mExecuting = next;
            next.execute();
        }
        return isUpdating();
    }

    public bool isUpdating()
    {
        foreach (var ingredient in mIngredients)
            if (ingredient.Updating) return true;
        return mExecuting is { IsUpdating: true };
    }

    private readonly record struct TPending(Spell Spell, CharacterActions Launcher,
        SceneObject? Target, bool Reset, bool MarkAsExecuting, TPending.ePhase Phase)
    {
        public enum ePhase { COST, SPELL, CONSEQUENCE }

        public bool IsUpdating => Spell.isUpdatingFirstIngredient();

        public void execute()
        {
            if (Launcher == null || Launcher.IsDead && Spell.containsAttack()) return;
            if (Phase == ePhase.COST) Spell.executeCost(Launcher, Target);
            else if (Phase == ePhase.CONSEQUENCE) Spell.executeConsequence(Launcher, Target);
            else
            {
                // Before its pause starts, which is for ever then.
                if (Spell.IsEpic) Spell.IsEpicUsed = true;
                Spell.executeIngredients(Launcher, Target, Reset, MarkAsExecuting);
                if (Launcher is not Creature creature) return;
                // Its life bar tells that the spell was cast.
                creature.Effects.Dirty |= Spell.IsEpic;
                if (Spell.targetsOpponent()) creature.RemoveInvisible();
            }
        }
    }
}
