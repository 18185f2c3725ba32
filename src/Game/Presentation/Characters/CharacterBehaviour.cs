/*
 * Decides which named action a model plays when it idles, attacks or casts. A subclass must supply
 * those names, while the wished speed and camera pass through unchanged unless it overrides them.
 */
namespace Stonewake.Game.Presentation;

/// <summary>Lets a model rename its actions and set their speed.</summary>
public abstract class CharacterBehaviour
{
    public abstract string getIdleActionName(CharacterActions character);
    public abstract string? getAttackActionName(CharacterActions character, string? animation);
    public abstract string getCastSpellActionName(CharacterActions character, string animation);
    public virtual float getSpeedForAction(CharacterActions character, string action, float speed) => speed;
    public virtual bool getMustShowCameraForAction(CharacterActions character, string action, bool wanted) => wanted;
}
