using System.Globalization;

namespace Stonewake.Game.Battle.Scenes;

/// <summary>The tuning numbers of battles.</summary>
public sealed class BattleManager
{
    /// <summary>Lives below the maximum get so many dividers on their bar.</summary>
    [Table("lifebarSplitsDefinitions")]
    public sealed record TPartsInfo(int Max, int Splits);

    [Table("defenseFormulaDefinitions")]
    public sealed record TDefenseConstants(
        float InitialValue = 1, [Column("defBuffer")] float Buffer = 1,
        [Column("defDiviser")] float Diviser = 1, [Column("defImpactDiviser")] float ImpactDiviser = 1,
        [Column("minimumDamage")] float MinDamage = 1);

    /// <param name="HeroicParams">What heroism adds to stats, like "attack:0.25,accuracy:0.15".</param>
    [Table("ingredientConstantsDefinitions")]
    public sealed record TIngredientConstants(
        float ProbConfuseAfterStun = 1, float FreezeDamageEOTPercentage = 1, float FreezeDamageReflectionPercentage = 1, float StoneBufferAmount = 1,
        string HeroicParams = "", string CorruptionParams = "")
    {
        private readonly Dictionary<string, float> heroic = ReadStats(HeroicParams), corruption = ReadStats(CorruptionParams);

        public float GetHeroicParam(string stat) => heroic.GetValueOrDefault(stat);
        public float GetCorruptionParam(string stat) => corruption.GetValueOrDefault(stat);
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

    private static void FillParts(string category, ref List<TPartsInfo> content) =>
        content = [.. DefinitionsManager.SharedInstance.Records<TPartsInfo>(category)];

    private static void FillDefense(string category, ref TDefenseConstants content) =>
        content = DefinitionsManager.SharedInstance.Records<TDefenseConstants>(category).LastOrDefault() ?? new();

    private static void FillIngredients(string category, ref TIngredientConstants content) =>
        content = DefinitionsManager.SharedInstance.Records<TIngredientConstants>(category).LastOrDefault() ?? new();

    /// <summary>"attack:0.25,accuracy:0.15"; what does not read as a stat and a number is left out.</summary>
    private static Dictionary<string, float> ReadStats(string text)
    {
        var stats = new Dictionary<string, float>();
        foreach (var piece in text.Split(','))
            if (piece.Split(':') is [var stat, var number] && float.TryParse(number, CultureInfo.InvariantCulture, out var value)) stats[stat] = value;
        return stats;
    }
}
