namespace Stonewake.Game.Battle.Ingredients;

/// <summary>What an ingredient shares with all its clones. Made on first use: most clones never ask.</summary>
internal sealed class IngredientIdentity
{
    private string? uid;
    private RandomCombatGenerator.BattleRandom? random;

    public string UID => uid ??= Guid.NewGuid().ToString();
    public RandomCombatGenerator.BattleRandom Random => random ??= RandomCombatGenerator.GetBattleRandom();
}
