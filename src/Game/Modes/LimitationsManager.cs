namespace Stonewake.Game.Modes;

/// <summary>What players may carry, do and get.</summary>
public sealed class LimitationsManager
{
    public static LimitationsManager Instance => SingletonManager.Get<LimitationsManager>();

    /// <summary>The runes must be counted again.</summary>
    public bool RunesAreDirty { get; private set; } = true;

    public void update() { }
    public void runesDirty() => RunesAreDirty = true;
}
