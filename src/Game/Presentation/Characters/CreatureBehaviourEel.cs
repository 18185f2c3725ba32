/*
 * Picks the eel's actions by its state, where the epic spell goes before invisibility. Idling has
 * names of its own, while attacks and spells get an ending from InMood; speed is fixed at 1 and
 * the camera is always shown.
 */
namespace Stonewake.Game.Presentation;

/// <summary>The eel has a whole set of movements for its rage and one for hiding.</summary>
public sealed class CreatureBehaviourEel : CharacterBehaviour
{
    public override string getIdleActionName(CharacterActions character) =>
        character is not Creature eel ? "ACTION_IDLE"
        : eel.hasPlayedEpicSpell() ? "ACTION_IDLE_HULK"
        : eel.hasInvisiblePermanent() ? "ACTION_IDLE_2"
        : "ACTION_IDLE";

    public override string getAttackActionName(CharacterActions character, string? animation) => InMood(character, animation ?? "ACTION_ATTACK");
    public override string getCastSpellActionName(CharacterActions character, string animation) => InMood(character, animation);
    public override float getSpeedForAction(CharacterActions character, string action, float speed) => 1;
    public override bool getMustShowCameraForAction(CharacterActions character, string action, bool wanted) => true;

    /// <summary>
    /// After the epic spell "ACTION_ATTACK" becomes "ACTION_ATTACK_HULK", while invisible
    /// "ACTION_ATTACK_NT". The endings are tested first so that a name which already has the right
    /// one does not get it twice.
    /// </summary>
    private static string InMood(CharacterActions character, string name) => character is not Creature eel ? name
        : eel.hasPlayedEpicSpell() && !name.EndsWith("_HULK", StringComparison.Ordinal) ? name + "_HULK"
        : eel.hasInvisiblePermanent() && !name.EndsWith("_NT", StringComparison.Ordinal) ? name + "_NT"
        : name;
}
