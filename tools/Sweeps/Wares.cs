using System.Globalization;
using System.Text.RegularExpressions;
using Stonewake.Engine.Ui;

namespace Stonewake.Sweeps;

/// <summary>Goods as players know them: a picture, and a number beside it.</summary>
internal static partial class Wares
{
    public const string Glyph = "glyph", Creature = "creature";

    /// <summary>A number belongs to the picture that stands in one frame with it, or in a frame around that.</summary>
    private const int FramesAround = 3;

    /// <summary>They come back by themselves, or are counted with everything that one does.</summary>
    private static readonly string[] ComeAnyway = ["energy", "pvpEnergy", "exclusiveTicket", "battleToken", "xp", "xpAvatar", "xpGuild"];

    private static World? known;

    /// <summary>By their files: what nobody shows for a while is loaded anew.</summary>
    private static readonly Dictionary<string, List<string>> Pictures = [];
    private static readonly Dictionary<string, TSingleReward> Goods = [];

    /// <summary>What the player has of everything that is counted.</summary>
    public static Dictionary<string, double> Held()
    {
        Learn();
        var held = Goods.ToDictionary(static good => good.Key, static good => (double)good.Value.CurrentAmount);
        held[Glyph] = RuneManager.Instance.Obtained.Count;
        held[Creature] = CreatureManager.Instance.CountObtained;
        return held;
    }

    /// <summary>What is more or less since then.</summary>
    public static Dictionary<string, double> Changes(Dictionary<string, double> before) => Held()
        .Select(held => (held.Key, Change: held.Value - before.GetValueOrDefault(held.Key)))
        .Where(static held => Math.Abs(held.Change) >= 1 && !ComeAnyway.Contains(held.Key))
        .ToDictionary(static held => held.Key, static held => held.Change);

    public static Dictionary<string, double> Came(Dictionary<string, double> before) =>
        Changes(before).Where(static held => held.Value > 0).ToDictionary();

    /// <summary>All amounts of a good that were said, for people to read.</summary>
    public static string Of(IEnumerable<(string Ware, double Amount)> said, string ware) =>
        string.Join(" or ", said.Where(seen => seen.Ware == ware).Select(static seen => seen.Amount).Distinct().DefaultIfEmpty());

    /// <summary>All that can be seen now. Several numbers beside one picture are several entries, none is a 1.</summary>
    public static List<(string Ware, double Amount)> Seen(Player player) => [.. player.Game.Places().SelectMany(In)];

    public static IEnumerable<(string Ware, double Amount)> In(SceneObject place)
    {
        Learn();
        foreach (var picture in place.GetAllBelow<ImageView>())
            if (picture.Sprite.Exists() && Pictures.TryGetValue(picture.Sprite.Name, out var goods) && TextSweep.IsSeen(picture.Owner))
                foreach (var amount in Beside(picture.Node))
                    foreach (var good in goods) yield return (good, amount);
    }

    /// <summary>"+1,234", "x5" and "2.5K" have one number, "3 / 5" has two.</summary>
    public static IEnumerable<double> Numbers(string text) => Number().Matches(Tag().Replace(text, "")).Select(static match =>
        double.Parse(match.Groups[1].Value, NumberStyles.Number, CultureInfo.InvariantCulture)
            * match.Groups[2].Value switch { "K" => 1e3, "M" => 1e6, _ => 1 });

    private static IEnumerable<double> Beside(Node picture)
    {
        var frame = picture.Parent;
        for (var i = 0; i < FramesAround && frame is not null; i++, frame = frame.Parent)
        {
            var numbers = frame.Owner.GetAllBelow<TextView>().Where(static text => TextSweep.IsSeen(text.Owner))
                .SelectMany(static text => Numbers(text.Text)).ToArray();
            if (numbers.Length > 0) return numbers;
        }
        return [1];
    }

    private static void Learn()
    {
        if (known == World.Current) return;
        known = World.Current;
        Pictures.Clear();
        Goods.Clear();
        foreach (var type in Enum.GetValues<TSingleReward.eRewardType>())
        {
            if (type is TSingleReward.eRewardType.rune or TSingleReward.eRewardType.creature or TSingleReward.eRewardType.multiRune
                || TSingleReward.createReward(type, 1) is not { Icon.Length: > 0 } good
                || !known.Assets.Load<Sprite>(good.Icon).Exists(out var picture)) continue;
            Goods[type.ToString()] = good;
            (Pictures.TryGetValue(picture.Name, out var same) ? same : Pictures[picture.Name] = []).Add(type.ToString());
        }
        LearnGlyphs();
    }

    /// <summary>One picture stands for all glyphs of a rarity, others for one type.</summary>
    private static void LearnGlyphs()
    {
        var runes = RuneManager.Instance;
        string[] icons = [.. runes.Obtained.Values.Select(static rune => RuneManager.getMultiIconPath(rune.RaritySku)),
            .. runes.Obtained.Values.Select(static rune => new TSingleReward_Rune(1, rune.Sku).Icon)];
        foreach (var icon in icons.Distinct())
            if (known!.Assets.Load<Sprite>(icon).Exists(out var picture)) Pictures.TryAdd(picture.Name, [Glyph]);
    }

    [GeneratedRegex(@"(\d[\d,]*(?:\.\d+)?)([KM]?)")] private static partial Regex Number();
    [GeneratedRegex("<[^>]*>")] private static partial Regex Tag();
}
