namespace Stonewake.Game.Creatures;

/// <summary>The place of a creature in a screen.</summary>
public static class CreatureHolder
{
    public enum eMode { E_CHARACTER_SELECTION_POPUP, E_CHARACTER_MANAGEMENT_SCREEN, E_CHARACTER_VIEWER_SCREEN, E_CHARACTER_COMPARE_SCREEN, E_CHARACTER_COLLECTION_DETAIL }
}
