namespace Stonewake.Game.Presentation;

/// <summary>The eel has a whole set of movements for its rage and one for hiding.</summary>
public sealed class CreatureBehaviourEel : CharacterBehaviour
{
    public override string getIdleActionName(CharacterActions character) => Mood(character) switch
    {
        "_HULK" => "ACTION_IDLE_HULK",
        "_NT" => "ACTION_IDLE_2",
        _ => "ACTION_IDLE"
    };

    public override string getAttackActionName(CharacterActions character, string? animation) => InMood(character, animation ?? "ACTION_ATTACK");
    public override string getCastSpellActionName(CharacterActions character, string animation) => InMood(character, animation);
    public override float getSpeedForAction(CharacterActions character, string action, float speed) => 1;
    public override bool getMustShowCameraForAction(CharacterActions character, string action, bool wanted) => true;

    private static string InMood(CharacterActions character, string name) =>
        Mood(character) is { } mood && !name.EndsWith(mood, StringComparison.Ordinal) ? name + mood : name;

    private static string? Mood(CharacterActions character) =>
        character is not Creature eel ? null : eel.hasPlayedEpicSpell() ? "_HULK" : eel.hasInvisiblePermanent() ? "_NT" : null;
}
