namespace Stonewake.Game.Rewards;

/// <summary>Turns prize formulas into rewards.</summary>
public static partial class RewardsParser
{
    /// <summary>What a formula is evaluated for. None of them is an ordinary grant or a price.</summary>
    public abstract record IOption;

    /// <summary>Everything that the formula can give.</summary>
    public sealed record Option_All : IOption;

    /// <summary>The most that the formula can give.</summary>
    public sealed record Option_Expanded : IOption;

    /// <summary>A won battle.</summary>
    public sealed record Option_Victory : IOption;

    /// <summary>A battle that was lost in a wave, counted from 1.</summary>
    public sealed record Option_Wave(int Wave = -1) : IOption;

    /// <summary>How reward widgets are laid out.</summary>
    public enum eUIType { E_INLINE, E_GRID, E_FLAG, E_GRID_NAME, E_GRID_AMOUNT, E_BIG, E_GOLDEN_CHANCE }
}
