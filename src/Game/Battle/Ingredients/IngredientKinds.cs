using System.Reflection;

namespace Stonewake.Game.Battle.Ingredients;

/// <summary>All effects that content can name, found by their keywords.</summary>
internal static class IngredientKinds
{
    private static readonly Dictionary<Type, IngredientAttribute> ByClass = Find();
    private static readonly Dictionary<string, (IngredientAttribute Kind, Type Class)> ByKeyword =
        ByClass.ToDictionary(entry => entry.Value.Keyword, entry => (entry.Value, entry.Key));

    public static IEnumerable<string> Keywords => ByKeyword.Keys;

    public static IngredientAttribute Of(Type type) => ByClass[type];

    public static IngredientAttribute? Find(string keyword) => ByKeyword.TryGetValue(keyword, out var entry) ? entry.Kind : null;

    public static ISpellIngredient? Create(string keyword, bool asAvatar) =>
        ByKeyword.TryGetValue(keyword, out var entry) && !(asAvatar && entry.Kind.NotForAvatar)
            ? (ISpellIngredient)Activator.CreateInstance(entry.Class)!
            : null;

    private static Dictionary<Type, IngredientAttribute> Find() =>
        typeof(ISpellIngredient).Assembly.GetTypes()
            .Select(type => (Type: type, Kind: type.GetCustomAttribute<IngredientAttribute>(false)))
            .Where(entry => entry.Kind is not null)
            .ToDictionary(entry => entry.Type, entry => entry.Kind!);
}
