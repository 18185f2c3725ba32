using static Stonewake.Game.Battle.Spells.Spell;

namespace Stonewake.Game.Battle.Scenes;

public sealed partial class Scene
{
    private static readonly int KindsOfMessages = Enum.GetValues<eLaunchCondition>().Length;

    private Course course = new();

    /// <summary>What a battle forgets when it begins anew: whose turn it is, what was chosen, and what has happened.</summary>
    private sealed class Course
    {
        public readonly CreatureSort mCreatureSort = new();
        public Creature? mNextAttacker, mNextTarget;
        public int mNextSpellIdx = -1;
        public bool IsAvatarSpellSelected;

        /// <summary>Touched by the player since the last frame.</summary>
        public Creature? Tapped;

        public Creature? mSelectedEnemyAutoMode;
        public eGameState? mForcedNextGameState;

        public readonly Queue<TTrigger> Triggers = [];
        public eGameState AfterTriggers;

        /// <summary>By what has happened.</summary>
        public readonly List<TBattleMessage>?[] mMessages = new List<TBattleMessage>?[KindsOfMessages];
        public readonly List<Creature> mCreaturesKilledThisTurn = [];
        public bool mReflectingHeal;

        public readonly List<string> mDeadEnemies = [];
        public BattleOutcome? Outcome;
        public bool HaveDeadFaded;

        /// <summary>The one that the raid is about, in its last wave. Its companions don't matter any more.</summary>
        public bool HasBeastFallen;

        /// <summary>The end that the flow has not taken yet, and where it would not.</summary>
        public TEnd? Untold;
        public ManagerGameFlow.eGameState? RefusedIn;

        public int Turns, Failures;
    }
}
