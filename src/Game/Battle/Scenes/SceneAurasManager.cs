using static Stonewake.Game.Battle.Ingredients.ISpellIngredient.eType;

namespace Stonewake.Game.Battle.Scenes;

/// <summary>The creature auras that are in force in the running battle, and what they give to whom.</summary>
public sealed partial class SceneAurasManager
{
    private const int MaxKinds = 16;

    private readonly List<Aura> mActiveAurasAllyTeam = [];
    private readonly List<Aura> mActiveAurasEnemyTeam = [];
    private readonly ISpellIngredient[] mIngredientsToGet = new ISpellIngredient[Aura.MAX_COUNT];
    private readonly Aura.ParamResult[] mParamResultsArray = [.. Enumerable.Range(0, MaxKinds).Select(_ => new Aura.ParamResult())];

    public static SceneAurasManager Instance => SingletonManager.Get<SceneAurasManager>();

    /// <summary>The enemies removed the player's auras for this wave.</summary>
    public bool MutedAlliesAuras { get; private set; }

    public void Clear()
    {
        mActiveAurasAllyTeam.Clear();
        mActiveAurasEnemyTeam.Clear();
    }

    /// <summary>A creature has one aura. Who was something else meanwhile comes back with a new one.</summary>
    public void RegisterAura(Aura aura, Creature holder)
    {
        UnregisterAura(holder);
        Of(holder.IsEnemy).Add(aura);
    }

    public void UnregisterAura(Creature holder) => Of(holder.IsEnemy).RemoveAll(aura => aura.Holder == holder);

    /// <summary>Whoever has changed sides takes his aura along.</summary>
    public void Follow(Creature holder)
    {
        var left = Of(!holder.IsEnemy);
        Of(holder.IsEnemy).AddRange(left.FindAll(aura => aura.Holder == holder));
        left.RemoveAll(aura => aura.Holder == holder);
    }

    /// <summary>The first one that an aura gives, those of the receiver's own team before the others.</summary>
    public ISpellIngredient? GetActiveIngredient(ISpellIngredient.eType type, Creature receiver) =>
        First(Of(receiver.IsEnemy), type, receiver) ?? First(Of(!receiver.IsEnemy), type, receiver);

    public ISpellIngredient? GetActiveIngredient(ISpellIngredient.eType type, Creature receiver, Creature holder)
    {
        foreach (var aura in Of(holder.IsEnemy))
            if (aura.Holder == holder && aura.GetIngredient(type, receiver) is { } found) return found;
        return null;
    }

    public ISpellIngredient? GetActiveIngredientWithHighestAmount(ISpellIngredient.eType type, Creature receiver) =>
        Best(type, receiver, static (candidate, best) => candidate.Amount > best.Amount);

    public ISpellIngredient? GetActiveIngredientWithHighestAmount2(ISpellIngredient.eType type, Creature receiver) =>
        Best(type, receiver, static (candidate, best) => (candidate.SecAmount, candidate.Amount).CompareTo((best.SecAmount, best.Amount)) > 0);

    public bool HasImmunityTo(string ingredient, Creature receiver) =>
        IsImmune(Of(receiver.IsEnemy), ingredient, receiver) || IsImmune(Of(!receiver.IsEnemy), ingredient, receiver);

    public float GetAmountForIngredient(ISpellIngredient.eType type, Creature receiver)
    {
        if (NoAuras) return 0;
        ResetDiminishingArray();
        foreach (var aura in mActiveAurasAllyTeam) aura.GetAmountForIngredient(type, receiver, ResultOf(aura));
        foreach (var aura in mActiveAurasEnemyTeam) aura.GetAmountForIngredient(type, receiver, ResultOf(aura));
        return Sum();
    }

    public float GetSecAmountForIngredient(ISpellIngredient.eType type, Creature receiver)
    {
        if (NoAuras) return 0;
        ResetDiminishingArray();
        foreach (var aura in mActiveAurasAllyTeam) aura.GetSecAmountForIngredient(type, receiver, ResultOf(aura));
        foreach (var aura in mActiveAurasEnemyTeam) aura.GetSecAmountForIngredient(type, receiver, ResultOf(aura));
        return Sum();
    }

    /// <param name="other">The creature on the other end of the damage, for effects that ask for its tags.</param>
    public float GetPercentageForIngredient(ISpellIngredient.eType type, Creature receiver, Creature? other = null)
    {
        if (NoAuras) return 0;
        ResetDiminishingArray();
        foreach (var aura in mActiveAurasAllyTeam) aura.GetPercentageForIngredient(type, receiver, ResultOf(aura), other);
        foreach (var aura in mActiveAurasEnemyTeam) aura.GetPercentageForIngredient(type, receiver, ResultOf(aura), other);
        return Sum();
    }

    /// <summary>Auras that grow with the state of the teams take a new look at them.</summary>
    public void UpdateAmounts(Scene? scene)
    {
        if (scene is null) return;
        foreach (var aura in mActiveAurasAllyTeam) aura.UpdateMultipliers(scene.Allies, scene.Enemies);
        foreach (var aura in mActiveAurasEnemyTeam) aura.UpdateMultipliers(scene.Enemies, scene.Allies);
    }

    public void ExecuteAuras(Spell.eLaunchCondition condition, Creature launcher, SceneObject? target)
    {
        var auras = Of(launcher.IsEnemy);
        for (var i = 0; i < auras.Count; i++) auras[i].ExecuteAuras(condition, launcher, target);
    }

    /// <summary>Some creatures take the other side's auras away when a wave begins.</summary>
    public void NextWave(List<SceneObject> allies, List<SceneObject> enemies)
    {
        var enemiesLoseTheirs = RemovesAuras(allies, enemies);
        MutedAlliesAuras = RemovesAuras(enemies, allies);
        if (enemiesLoseTheirs) mActiveAurasEnemyTeam.Clear();
        if (MutedAlliesAuras) mActiveAurasAllyTeam.Clear();
        UpdateAmounts(Scene.Current);
        foreach (var aura in mActiveAurasEnemyTeam) aura.NextWave(enemies, allies);
        foreach (var aura in mActiveAurasAllyTeam) aura.NextWave(allies, enemies);
    }

    private bool NoAuras => mActiveAurasAllyTeam.Count + mActiveAurasEnemyTeam.Count == 0;

    internal List<Aura> Of(bool enemy) => enemy ? mActiveAurasEnemyTeam : mActiveAurasAllyTeam;

    private bool RemovesAuras(List<SceneObject> team, List<SceneObject> others)
    {
        if (others.Count == 0) return false;
        var removed = false;
        foreach (var thing in team)
        {
            var unit = thing.Get<Creature>()!;
            var remover = GetActiveIngredient(E_REMOVE_ENEMY_AURAS, others[0].Get<Creature>()!, unit);
            var luck = World.Current.Random.Value;
            if (remover is null || luck >= remover.Amount) continue;
            unit.MustCastRemoveAuras = true;
            removed = true;
        }
        return removed;
    }

    private static ISpellIngredient? First(List<Aura> auras, ISpellIngredient.eType type, Creature receiver)
    {
        foreach (var aura in auras)
            if (aura.GetIngredient(type, receiver) is { } found) return found;
        return null;
    }

    private ISpellIngredient? Best(ISpellIngredient.eType type, Creature receiver, Func<ISpellIngredient, ISpellIngredient, bool> isBetter)
    {
        ISpellIngredient? best = null;
        if (NoAuras) return best;
        foreach (var enemy in (ReadOnlySpan<bool>)[receiver.IsEnemy, !receiver.IsEnemy])
            foreach (var aura in Of(enemy))
                if (aura.GetIngredient(type, receiver) is { } candidate && (best is null || isBetter(candidate, best))) best = candidate;
        return best;
    }

    private bool IsImmune(List<Aura> auras, string ingredient, Creature receiver)
    {
        foreach (var aura in auras)
            foreach (var immunity in mIngredientsToGet.AsSpan(0, aura.GetIngredients(mIngredientsToGet, E_IMMUNE_TO_X, receiver)))
                if (immunity.Covers(ingredient)) return true;
        return false;
    }

    private void ResetDiminishingArray()
    {
        foreach (var result in mParamResultsArray) result.Reset();
    }

    /// <summary>Auras of one kind share a result, so that they diminish each other.</summary>
    private Aura.ParamResult ResultOf(Aura aura)
    {
        foreach (var result in mParamResultsArray)
        {
            if (result.sku == "") result.sku = aura.Sku;
            if (result.sku == aura.Sku) return result;
        }
        return mParamResultsArray[0];
    }

    private float Sum()
    {
        var sum = 0f;
        foreach (var result in mParamResultsArray) sum += result.Compute();
        return sum;
    }
}
