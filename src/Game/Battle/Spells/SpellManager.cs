namespace Stonewake.Game.Battle.Spells;

/// <summary>The spells, auras, prices and consequences of the content.</summary>
public sealed class SpellManager
{
    public static SpellManager Instance => SingletonManager.Get<SpellManager>();

    public CreatureSpell? getCreatureSpellCloned(string? sku) => throw new NotImplementedException();
    public bool existsCreatureSpell(string? sku) => throw new NotImplementedException();
    public int GetDiminishingFactor(string key) => throw new NotImplementedException();
    public void AddDiminishingFactor(string key) => throw new NotImplementedException();
    public void ResetDinimishingFactors() => throw new NotImplementedException();
}
