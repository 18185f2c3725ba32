namespace Stonewake.Rules.Campaign;

/// <summary>What the first enemy to fall in a battle leaves lying there.</summary>
public static class Pickup
{
    public const string Good = "sc";
    public const int Amount = 5;
}
