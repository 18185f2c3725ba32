namespace Stonewake.Game.Battle.Ingredients;

public abstract partial class ISpellIngredient
{
    /// <summary>One use of an ingredient: who casts it on whom.</summary>
    public sealed class TAction(CharacterActions launcher, List<Creature> targets, Creature? targetedTarget, bool isAllTargets)
    {
        public enum eState { E_NOT_STARTED, E_STARTED, E_FINISHED }

        public readonly CharacterActions mLauncher = launcher;
        public readonly List<Creature> mTargets = targets;

        /// <summary>The creature that was tapped; none for random and automatic choices.</summary>
        public readonly Creature? mTargetedTarget = targetedTarget;

        /// <summary>Aims at a whole side.</summary>
        public readonly bool mIsAllTargets = isAllTargets;
        public eState mState;
    }
}
