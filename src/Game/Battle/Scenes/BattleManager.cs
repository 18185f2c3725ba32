using System.Globalization;

namespace Stonewake.Game.Battle.Scenes;

/// <summary>The tuning numbers of battles.</summary>
public sealed class BattleManager
{
    /// <summary>Lives below the maximum get so many dividers on their bar.</summary>
    public readonly record struct TPartsInfo(int Max, int Splits);

    public sealed record TDefenseConstants(float InitialValue, float Buffer, float Diviser, float ImpactDiviser, float MinDamage);

    public sealed record TIngredientConstants(
        float ProbConfuseAfterStun, float FreezeDamageEOTPercentage, float FreezeDamageReflectionPercentage, float StoneBufferAmount,
        IReadOnlyDictionary<string, float> HeroicParams, IReadOnlyDictionary<string, float> CorruptionParams)
    {
        /// <summary>What heroism adds to a stat.</summary>
        public float GetHeroicParam(string stat) => HeroicParams.GetValueOrDefault(stat);
        public float GetCorruptionParam(string stat) => CorruptionParams.GetValueOrDefault(stat);
    }

    private ContentData<List<TPartsInfo>> parts = null!;
    private ContentData<TDefenseConstants> defense = null!;
    private ContentData<TIngredientConstants> ingredients = null!;

    public static BattleManager Instance => SingletonManager.Get<BattleManager>();

    public float DefenseInitialValue => defense.Data.InitialValue;
    public float DefenseBuffer => defense.Data.Buffer;
    public float DefenseDiviser => defense.Data.Diviser;
    public float DefenseImpactDiviser => defense.Data.ImpactDiviser;
    public float DefenseMinDamage => defense.Data.MinDamage;
    public TIngredientConstants IngredientConstants => ingredients.Data;

    public void addContentCategories()
    {
        parts = GameContentManager.Instance.addContent<List<TPartsInfo>>(FillParts, "Content/lifebarSplitsDefinitions");
        defense = GameContentManager.Instance.addContent<TDefenseConstants>(FillDefense, "Content/defenseFormulaDefinitions");
        ingredients = GameContentManager.Instance.addContent<TIngredientConstants>(FillIngredients, "Content/ingredientConstantsDefinitions");
    }

    /// <summary>Dividers on the life bar of a unit with this total life.</summary>
    public int getSplits(int life)
    {
        foreach (var band in parts.Data)
            if (band.Max > life) return band.Splits;
        return parts.Data is [.., var last] ? last.Splits : 0;
    }

    private static void FillParts(string category, ref List<TPartsInfo> content) => content =
        [.. DefinitionsManager.SharedInstance.GetDefinitionsList(category)
            .Where(row => row.Has("max") && row.Has("splits"))
            .Select(row => new TPartsInfo(row.GetAsInt("max"), row.GetAsInt("splits")))];

    private static void FillDefense(string category, ref TDefenseConstants content)
    {
        var row = DefinitionsManager.SharedInstance.GetDefinitionsList(category).LastOrDefault() ?? new DefinitionNode();
        content = new TDefenseConstants(
            row.GetAsFloat("initialValue", 1), row.GetAsFloat("defBuffer", 1), row.GetAsFloat("defDiviser", 1),
            row.GetAsFloat("defImpactDiviser", 1), row.GetAsFloat("minimumDamage", 1));
    }

    private static void FillIngredients(string category, ref TIngredientConstants content)
    {
        var row = DefinitionsManager.SharedInstance.GetDefinitionsList(category).LastOrDefault() ?? new DefinitionNode();
        content = new TIngredientConstants(
            row.GetAsFloat("probConfuseAfterStun", 1), row.GetAsFloat("freezeDamageEOTPercentage", 1),
            row.GetAsFloat("freezeDamageReflectionPercentage", 1), row.GetAsFloat("stoneBufferAmount", 1),
            ReadStats(row.Get("heroicParams")), ReadStats(row.Get("corruptionParams")));
    }

    /// <summary>"attack:0.25,accuracy:0.15"; what does not read as a stat and a number is left out.</summary>
    private static Dictionary<string, float> ReadStats(string text)
    {
        var stats = new Dictionary<string, float>();
        foreach (var piece in text.Split(','))
            if (piece.Split(':') is [var stat, var number] && float.TryParse(number, CultureInfo.InvariantCulture, out var value)) stats[stat] = value;
        return stats;
    }
}
