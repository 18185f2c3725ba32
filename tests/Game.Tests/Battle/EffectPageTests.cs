using System.Text;
using System.Text.RegularExpressions;

namespace Stonewake.Game.Tests.Battle;

/// <summary>What content can say about effects.</summary>
[Trait("Checks", "Content")]
public sealed partial class EffectPageTests
{
    /// <summary>Parameters that must hold more than a number.</summary>
    private static readonly Dictionary<string, string> Words = new()
    {
        ["overflow"] = "true", ["blockRevive"] = "true", ["willPassive"] = "true",
        ["unresistable"] = "true", ["baseStat"] = "selfattack", ["spell"] = "random_nightmare",
    };

    private static readonly string[] ForAll = ["prob", "cleanChance", "permanent", "unresistable"];

    private static readonly string Assets = AssetFolder.Find().Root;
    private readonly TestGame game = new();

    [Fact]
    public void Every_effect_has_its_name_and_its_icon()
    {
        var icons = InGameIconsManager.Instance;
        var faults = new List<string>();
        foreach (var keyword in IngredientKinds.Keywords)
        {
            var effect = IngredientKinds.Create(keyword, asAvatar: false)!;
            var name = Capital().Replace(keyword, "_$0").ToLowerInvariant();
            var texts = $"""tidTitle="TID_EFFECT_{name.ToUpperInvariant()}" tidDesc="TID_EFFECT_{name.ToUpperInvariant()}_DESC"/>""";
            if (icons.getTitleTid(keyword).Contains("MISSING") || icons.getDescTid(keyword).Contains("MISSING"))
                faults.Add($"""spellTidsDefinitions.xml lacks <Definition sku="tid_{name}" spell="{keyword}" {texts}""");
            var icon = name.Replace('_', '-');
            if (effect.NeedsIcon && icons.getBySpell(keyword) is null)
                faults.Add(
                    $"""spellIconsDefinitions.xml lacks <Definition sku="icon_{name}" spell="{keyword}" buff="true or false" icon="effect-{icon}" iconBattle="effect-small-{icon}" {texts}""");
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    /// <summary>The page is made from the code. An old one is written anew, and only has to be committed.</summary>
    [Fact]
    public void The_page_of_effects_is_up_to_date()
    {
        var file = Path.Combine(Assets, "Content", "effects.md");
        var page = Page();
        Assert.DoesNotContain(page.Split('\n'), static effect => effect.Contains("TID_"));
        if (File.Exists(file) && File.ReadAllText(file) == page) return;
        File.WriteAllText(file, page);
        Assert.Fail("assets/Content/effects.md was old. It has been written anew: commit it.");
    }

    private string Page()
    {
        var keys = Directory.GetFiles(Path.Combine(Assets, "../src/Game/Battle/Ingredients"), "*.cs")
            .SelectMany(static file => Key().Matches(File.ReadAllText(file)))
            .Select(static match => match.Groups[1].Value)
            .Distinct()
            .Except(ForAll)
            .Except(ISpellIngredient.TIngredientModifier.Keys)
            .Order(StringComparer.Ordinal)
            .ToArray();
        var page = new StringBuilder("""
            # Effects of spells

            The tests make this page from the code.

            A creature gives its spells their values in `spell0Params` to `spell3Params`, like `amount:0.9;turns:2,percentage:0.3`: a ";" parts the effects of the spell, a "," the values of one.

            All effects can have `prob`, the chance from 0 to 1 that they happen (`deathAlly` and `deathEnemy` always do), `cleanChance` to go early at each turn, `permanent:1` and `unresistable:true`. `incStat`, `incAmount` and `incBase` raise a stat of the caster while the effect is computed.

            | effect | as players know it | needs | can have |
            |---|---|---|---|

            """);
        foreach (var keyword in IngredientKinds.Keywords.Order(StringComparer.OrdinalIgnoreCase))
        {
            var read = keys.Except(Configured(keyword, keys).UnreadParameters).ToArray();
            var needed = Choices(read).First(choice => Configured(keyword, choice).Configured);
            page.Append(
                $"| `{keyword}` | {TranslationsManager.Instance.get(InGameIconsManager.Instance.getTitleTid(keyword))} | {Code(needed)} | {Code(read.Except(needed))} |\n");
        }
        return page.ToString();
    }

    /// <summary>Every choice of some of them, the smallest first.</summary>
    private static IEnumerable<string[]> Choices(string[] keys) =>
        Enumerable.Range(0, 1 << keys.Length)
            .OrderBy(static bits => BitOperations.PopCount((uint)bits))
            .Select(bits => keys.Where((_, place) => (bits >> place & 1) != 0).ToArray());

    private static ISpellIngredient Configured(string keyword, IEnumerable<string> keys)
    {
        var made = IngredientKinds.Create(keyword, asAvatar: false)!;
        made.configure(Text(keys), null);
        return made;
    }

    private static string Code(IEnumerable<string> keys) => string.Join(", ", keys.Select(static key => $"`{key}`"));

    private static string Text(IEnumerable<string> keys) => string.Join(',', keys.Select(static key => $"{key}:{Words.GetValueOrDefault(key, "1")}"));

    [GeneratedRegex("(?<=[a-z])[A-Z]")]
    private static partial Regex Capital();

    [GeneratedRegex("""(?:given|Parameters)(?:\.\w+\(|\[)"(\w+)"[)\]]""")]
    private static partial Regex Key();
}
