namespace Stonewake.Game.Battle.Spells;

public sealed partial class CharacterHitManager
{
    /// <summary>One moment of an action at which effects land.</summary>
    /// <param name="creature">Whom it strikes; none for a hit meant for all targets.</param>
    /// <param name="onlyIngredients">It carries effects but no damage.</param>
    /// <param name="showsNumbers">Damage is dealt and shown.</param>
    public sealed class THitInfo(Creature? creature, bool onlyIngredients, bool showsNumbers)
    {
        public Creature? Creature => creature;
        public bool HitOnlyIngredients => onlyIngredients;
        public bool HitShowsNumbers => showsNumbers;
        public List<IReceiver> Receivers { get; } = [];

        public void consume()
        {
            foreach (var receiver in Receivers) receiver.execute();
        }
    }
}
