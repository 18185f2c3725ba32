namespace Stonewake.Game.Battle.Ingredients;

/// <summary>What an ingredient shares with all its clones. Made on first use: most clones never ask.</summary>
internal sealed class IngredientIdentity
{
    private string? uid;
    private RandomCombatGenerator.BattleRandom? random;

    /// <summary>How often the effect has had its chance lately. One that was never asked for its name was never counted.</summary>
    public int Uses => uid is null ? 0 : SpellManager.Instance.GetDiminishingFactor(uid);

    public string UID => uid ??= Guid.NewGuid().ToString();
    public RandomCombatGenerator.BattleRandom Random => random ??= RandomCombatGenerator.GetBattleRandom();
}
