using System.Runtime.InteropServices;

namespace Stonewake.Game.Battle.Ingredients;

/// <summary>What an ingredient shares with all its clones. Made on first use: most clones never ask.</summary>
internal sealed class IngredientIdentity
{
    private string? uid;
    private RandomCombatGenerator.BattleRandom? random;

    /// <summary>How often the effect has had its chance lately. One that was never asked for its name was never counted.</summary>
    public int Uses => uid is null ? 0 : SpellManager.Instance.GetDiminishingFactor(uid);

    public string UID => uid ??= NewId().ToString();
    public RandomCombatGenerator.BattleRandom Random => random ??= RandomCombatGenerator.GetBattleRandom();

    /// <summary>The system's own ids take longer than the blow that asks for one. The dice are not those of the battle.</summary>
    private static Guid NewId()
    {
        var dice = World.Current.Service<UniformRandom>();
        return new Guid(MemoryMarshal.AsBytes((ReadOnlySpan<long>)[dice.Long(long.MinValue, long.MaxValue), dice.Long(long.MinValue, long.MaxValue)]));
    }
}
