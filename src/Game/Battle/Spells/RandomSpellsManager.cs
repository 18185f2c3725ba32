namespace Stonewake.Game.Battle.Spells;

/// <summary>The spells from which a random cast draws.</summary>
public sealed class RandomSpellsManager
{
    public sealed record TSpellParameters(string Sku, string Params, float Probability);

    public static RandomSpellsManager Instance => SingletonManager.Get<RandomSpellsManager>();

    public IReadOnlyList<TSpellParameters>? getSpellParameters(string? sku) => throw new NotImplementedException();
}
