using System.Collections;
using static Stonewake.Game.Battle.Ingredients.ISpellIngredient;

namespace Stonewake.Game.Battle.Units;

/// <summary>The lasting effects of one unit, in the order in which they came.</summary>
public sealed class EffectList : IReadOnlyList<ISpellIngredient>
{
    /// <summary>Effects with an end that fit on one unit.</summary>
    public const int MaxTimed = 8;

    private readonly List<ISpellIngredient> list = [];

    /// <summary>Which types are in the list: most questions are about types that are not.</summary>
    private readonly bool[] types = new bool[(int)eType.E_ERROR + 1];

    /// <summary>Set by every change, cleared by whoever shows the effects.</summary>
    public bool Dirty { get; set; } = true;

    public int Count => list.Count;
    public ISpellIngredient this[int index] => list[index];

    public bool HasPermanent
    {
        get
        {
            foreach (var effect in list)
                if (effect.Permanent) return true;
            return false;
        }
    }

    public bool IsFull => Timed(static _ => true) >= MaxTimed;

    public void Add(ISpellIngredient effect)
    {
        list.Add(effect);
        types[(int)effect.Type] = true;
        Dirty = true;
    }

    public void Remove(ISpellIngredient effect)
    {
        if (list.Remove(effect)) NoteRemoval();
    }

    public void RemoveAll(Predicate<ISpellIngredient> test)
    {
        if (list.RemoveAll(test) > 0) NoteRemoval();
    }

    public void RemoveAll(eType type)
    {
        if (!Has(type)) return;
        for (var i = list.Count - 1; i >= 0; i--)
            if (list[i].Type == type) list.RemoveAt(i);
        NoteRemoval();
    }

    public bool Contains(ISpellIngredient effect) => list.Contains(effect);

    public bool Has(eType type) => types[(int)type];

    public ISpellIngredient? First(eType type)
    {
        if (!Has(type)) return null;
        foreach (var effect in list)
            if (effect.Type == type) return effect;
        return null;
    }

    public ISpellIngredient? Last(eType type) => list.FindLast(effect => effect.Type == type);

    /// <summary>The effects of one or two types as they are now, so that the list may change while they act.</summary>
    public ISpellIngredient[] All(eType type, eType orType = eType.E_ERROR)
    {
        if (!Has(type) && !Has(orType)) return [];
        var count = 0;
        foreach (var effect in list)
            if (effect.Type == type || effect.Type == orType) count++;
        var found = new ISpellIngredient[count];
        foreach (var effect in list)
            if (effect.Type == type || effect.Type == orType) found[^count--] = effect;
        return found;
    }

    public float Sum(eType type, eType orType, Func<ISpellIngredient, float> value)
    {
        var sum = 0f;
        if (!Has(type) && !Has(orType)) return sum;
        foreach (var effect in list)
            if (effect.Type == type || effect.Type == orType) sum += value(effect);
        return sum;
    }

    public float Amounts(eType type, eType orType = eType.E_ERROR) => Sum(type, orType, static effect => effect.Amount);
    public float SecAmounts(eType type, eType orType = eType.E_ERROR) => Sum(type, orType, static effect => effect.SecAmount);
    public float Percentages(eType type, eType orType = eType.E_ERROR) => Sum(type, orType, static effect => effect.Percentage);

    /// <summary>How many effects that will end meet the test.</summary>
    public int Timed(Func<ISpellIngredient, bool> test)
    {
        var count = 0;
        foreach (var effect in list)
            if (!effect.Permanent && test(effect)) count++;
        return count;
    }

    private void NoteRemoval()
    {
        Array.Clear(types);
        foreach (var effect in list) types[(int)effect.Type] = true;
        Dirty = true;
    }

    public List<ISpellIngredient>.Enumerator GetEnumerator() => list.GetEnumerator();
    IEnumerator<ISpellIngredient> IEnumerable<ISpellIngredient>.GetEnumerator() => list.GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => list.GetEnumerator();
}
