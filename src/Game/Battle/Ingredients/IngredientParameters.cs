using System.Globalization;
using static Stonewake.Game.Battle.Ingredients.ISpellIngredient;
using eType = Stonewake.Game.Battle.Spells.ISpellIngredientSkillUp.eType;

namespace Stonewake.Game.Battle.Ingredients;

/// <summary>What a spell gives one of its effects: values by key, and the skill-ups that raise them.</summary>
public sealed class IngredientParameters
{
    public static readonly IngredientParameters Empty = new("", null);

    private readonly Dictionary<string, string> values = [];
    private readonly HashSet<string> unread;
    private readonly Lazy<TIngredientModifier?>? modifier;

    public IReadOnlyList<ISpellIngredientSkillUp> SkillUps { get; }

    public IngredientParameters(string text, IReadOnlyList<ISpellIngredientSkillUp>? skillUps)
    {
        SkillUps = skillUps ?? [];
        foreach (var piece in text.Split(','))
            if (piece.Split(':') is [var key, var value]) values[key] = value;
        unread = [.. values.Keys];
        if (values.ContainsKey("incStat")) modifier = new(() => TIngredientModifier.Read(this));
    }

    /// <summary>What changes a stat while the effect is computed; whose stat is known when it is cast.</summary>
    public TIngredientModifier? Modifier => modifier?.Value;

    /// <summary>Keys for which nobody has asked yet.</summary>
    public IReadOnlyCollection<string> Unread => unread;

    /// <summary>Empty when the key is missing.</summary>
    public string this[string key]
    {
        get
        {
            if (unread.Count > 0) unread.Remove(key);
            return values.GetValueOrDefault(key, "");
        }
    }

    public bool Has(string key) => this[key] != "";
    public float Number(string key) => float.Parse(this[key], CultureInfo.InvariantCulture);
    public int Whole(string key) => int.Parse(this[key], CultureInfo.InvariantCulture);

    /// <summary>Sum of the skill-ups of one kind.</summary>
    public float Raise(eType kind)
    {
        var sum = 0f;
        foreach (var skillUp in SkillUps)
            if (skillUp.Type == kind) sum += skillUp.Amount;
        return sum;
    }

    /// <summary>Each skill-up adds whole turns only.</summary>
    public int RaiseTurns()
    {
        var sum = 0;
        foreach (var skillUp in SkillUps)
            if (skillUp.Type == eType.E_TURNS) sum += (int)skillUp.Amount;
        return sum;
    }
}
