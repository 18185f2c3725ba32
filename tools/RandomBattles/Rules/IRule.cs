namespace Stonewake.RandomBattles.Rules;

/// <summary>Something that must hold in every battle.</summary>
internal interface IRule
{
    /// <summary>What is broken after this frame.</summary>
    IEnumerable<string> Broken(Scene battle);
}
