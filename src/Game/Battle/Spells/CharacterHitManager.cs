namespace Stonewake.Game.Battle.Spells;

/// <summary>Runs the phases of queued spells one after the other and lands their effects at the hits of the launcher's action.</summary>
public sealed class CharacterHitManager
{
    /// <summary>One moment of an action at which effects land.</summary>
    public sealed class THitInfo;

    public static CharacterHitManager Instance => SingletonManager.Get<CharacterHitManager>();

    public void addPending(Spell spell, CharacterActions launcher, SceneObject? target, bool reset, bool markAsExecuting) => throw new NotImplementedException();
    public void reset() => throw new NotImplementedException();
    public void start() => throw new NotImplementedException();
    public void clearHistory() => throw new NotImplementedException();
    public void addIngredient(ISpellIngredient ingredient, CharacterActions launcher, SceneObject? tapped) => throw new NotImplementedException();
    public void endTeamUps(CharacterActions launcher, SceneObject? tapped) => throw new NotImplementedException();
    public void end() => throw new NotImplementedException();
    public void update() => throw new NotImplementedException();
    public void consume(SceneObject launcher) => throw new NotImplementedException();
    public bool hasPending() => throw new NotImplementedException();
    public bool isUpdating() => throw new NotImplementedException();
    public bool HasRemainingHitInfo(SceneObject launcher) => throw new NotImplementedException();
    public bool areIngredientsUpdating(CharacterActions launcher) => throw new NotImplementedException();
    public bool isCriticalAttackPending(CharacterActions? launcher) => throw new NotImplementedException();
    public bool wasLaunched(ISpellIngredient.eType type, CharacterActions launcher) => throw new NotImplementedException();
    public bool isTeamUp() => throw new NotImplementedException();
    public bool tryAddFirstIngredientTargetsToList(List<Creature> list) => throw new NotImplementedException();
}
