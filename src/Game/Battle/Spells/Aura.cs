namespace Stonewake.Game.Battle.Spells;

/// <summary>A creature's standing effect on a battle, made of up to eight parts.</summary>
public sealed class Aura
{
    public const int MAX_COUNT = 8;

    public string Sku { get; } = "";
    public Creature? Holder { get; set; }

    public void UpdateMultipliers(IReadOnlyList<SceneObject> friends, IReadOnlyList<SceneObject> opponents) => throw new NotImplementedException();
    public void NextWave(IReadOnlyList<SceneObject> friends, IReadOnlyList<SceneObject> opponents) => throw new NotImplementedException();
    public void ExecuteAuras(Spell.eLaunchCondition condition, Creature launcher, SceneObject? target) => throw new NotImplementedException();
    public ISpellIngredient? GetIngredient(ISpellIngredient.eType type, Creature receiver) => throw new NotImplementedException();
    public int GetIngredients(ISpellIngredient[] found, ISpellIngredient.eType type, Creature receiver) => throw new NotImplementedException();
    public void GetAmountForIngredient(ISpellIngredient.eType type, Creature receiver, ParamResult result) => throw new NotImplementedException();
    public void GetSecAmountForIngredient(ISpellIngredient.eType type, Creature receiver, ParamResult result) => throw new NotImplementedException();
    public void GetPercentageForIngredient(ISpellIngredient.eType type, Creature receiver, ParamResult result, Creature? other) => throw new NotImplementedException();

    /// <summary>What all auras of one kind give to one question. Each holder after the first gives a little less.</summary>
    public sealed class ParamResult
    {
        public string sku = "";
        public readonly float[] amounts = new float[MAX_COUNT];
        public readonly float[] diminishings = new float[MAX_COUNT];
        public readonly int[] occurrences = new int[MAX_COUNT];

        public void Reset()
        {
            sku = "";
            Array.Clear(amounts);
            Array.Clear(diminishings);
            Array.Clear(occurrences);
        }

        public float Compute()
        {
            var sum = 0f;
            for (var part = 0; part < MAX_COUNT; part++) sum += amounts[part] - diminishings[part] * (occurrences[part] - 1);
            return sum;
        }
    }
}
