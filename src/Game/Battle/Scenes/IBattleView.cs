namespace Stonewake.Game.Battle.Scenes;

/// <summary>Shows a battle. Battles without pictures run without one, by the same rules.</summary>
public interface IBattleView
{
    void ShakeCamera();
}
