namespace Stonewake.Game.Presentation;

/// <summary>The arrow that tells how well an attack would go against a unit.</summary>
public sealed class CreatureCounterArrowsManager : Component
{
    public enum eCounterType { E_GOOD, E_BAD, E_NEUTRAL, E_HEAL, E_NONE }
}
