namespace Stonewake.Game.Content;

/// <summary>What tables say in colours and chances.</summary>
public static class DefinitionValues
{
    private static UniformRandom Dice => World.Current.Service<UniformRandom>();

    /// <summary>Six or eight digits. Anything else is red, so that it is seen.</summary>
    public static Colour GetAsColor(this DefinitionNode row, string name)
    {
        try { return Colors.ParseHexString(row.Get(name).ToLowerInvariant()); }
        catch (Exception error) when (DefinitionsManager.IsDamage(error)) { return new Colour(1, 0, 0); }
    }

    public static float GetRandom(this Range range) => Dice.Range(range.min, range.max);
    public static int GetRandom(this RangeInt range) => (int)Dice.Long(range.min, range.max);
    public static long GetRandom(this RangeLong range) => Dice.Long(range.min, range.max);
}
