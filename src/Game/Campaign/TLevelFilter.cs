using System.Globalization;

namespace Stonewake.Game.Campaign;

/// <summary>Which creatures, and which avatars, may go somewhere. Content writes it as words with ";" between them: "Elementfire;rank4;rank5".
/// Words of one kind are alternatives, the kinds must all hold.</summary>
public class TLevelFilter : ICreatureFilter
{
    private static readonly string[] Houses = ["anima", "materia", "chimera"], Roles = ["attacker", "saboteur", "support", "defender"],
        RuneSets =
        [
            "vitality", "strenght", "resistance", "protection", "precision", "meditation",
            "lifesteal", "immunity", "haste", "frenzy", "destruction", "appeasement"
        ],
        RuneCounts = ["noGlyphs", "1Glyph", "2Glyph", "3Glyph", "4Glyph", "5Glyph", "6Glyph"];

    public TLevelFilter(string filter)
    {
        AllFilters = filter.Length == 0 ? [] : [.. filter.Split(';')];
        AllFilters.ForEach(Read);
    }

    /// <summary>Every word, known or not.</summary>
    public List<string> AllFilters { get; }
    public List<string> AllowedCreatureElements { get; } = [];
    public List<string> AllowedCreatureHouse { get; } = [];
    public List<string> AllowedCreatureRole { get; } = [];
    public List<int> AllowedCreatureRank { get; } = [];
    public List<int> AllowedCreatureNaturalRank { get; } = [];
    public List<int> AllowedGlyphsNumber { get; } = [];
    public List<string> AllowedGlyphsType { get; } = [];
    public List<string> AllowedTags { get; } = [];
    public List<string> AllowedFamilies { get; } = [];

    // -1 if the filter says nothing of it. The sums are for whoever checks a whole team.
    public int MinimumAllowedCreatureLevel { get; private set; } = -1;
    public int MinimumAllowedAvatarLevel { get; private set; } = -1;
    public int AllowedSumRank { get; private set; } = -1;
    public int AllowedSumRankBase { get; private set; } = -1;

    /// <summary>Pictures of who is allowed, with their names.</summary>
    public IEnumerable<(string Icon, string TID)> Signs => [.. ElementSigns, .. HouseSigns, .. RoleSigns, .. NaturalRankSigns, .. RankSigns, .. TagSigns];

    public IEnumerable<(string Icon, string TID)> ElementSigns =>
        AllowedCreatureElements.Select(static element => ("icon-" + element, CreatureData.getElementName(element)));

    public IEnumerable<(string Icon, string TID)> HouseSigns =>
        AllowedCreatureHouse.Select(static house => ("icon-house-" + house, MagicHouseManager.Instance.getMagicHouseTIDByName(house)));

    public IEnumerable<(string Icon, string TID)> RoleSigns =>
        AllowedCreatureRole.Select(static role => ("icon-class-" + role, CreatureData.getTIDClassName(role)));

    public IEnumerable<(string Icon, string TID)> NaturalRankSigns => Stars(AllowedCreatureNaturalRank, "NATURAL_STARS");
    public IEnumerable<(string Icon, string TID)> RankSigns => Stars(AllowedCreatureRank, "STARS");

    public IEnumerable<(string Icon, string TID)> TagSigns =>
        AllowedTags.Select(CreatureManager.Instance.getCreatureTag).Where(static tag => tag is { Visible: true }).Select(static tag => (tag!.Icon, tag.TID));

    public bool hasCreatureFilters() => AllFilters is [var first, ..] && !first.StartsWith("avatarLevel", StringComparison.Ordinal);
    public bool hasAvatarFilters() => MinimumAllowedAvatarLevel > 1;
    public bool isAvatarValid() => AvatarManager.Instance.Level >= MinimumAllowedAvatarLevel;

    /// <summary>"rank3" and "naturalRank3" are 3, "rankI" is the first of the infinite ranks, anything else 0.</summary>
    public static int getRankLevel(string word) => word.Replace("naturalRank", "rank") switch
    {
        "rank1" => 1,
        "rank2" => 2,
        "rank3" => 3,
        "rank4" => 4,
        "rank5" => 5,
        "rankI" => RankManager.INFINITE_RANK_MIN,
        _ => 0,
    };

    /// <summary>An empty place in a team always passes.</summary>
    public virtual bool isValid(CreatureData? cd) => cd is null
        || Allows(AllowedCreatureElements, cd.Element)
        && Allows(AllowedCreatureHouse, MagicHouseManager.Instance.getMagicHouse(cd.MagicHouseSku)?.Name ?? "")
        && Allows(AllowedCreatureRole, cd.Class)
        && (Allows(AllowedCreatureRank, cd.Rank) || cd.Rank > RankManager.INFINITE_RANK_MIN && AllowedCreatureRank.Contains(RankManager.INFINITE_RANK_MIN))
        && Allows(AllowedCreatureNaturalRank, cd.RankBase)
        && cd.Level >= MinimumAllowedCreatureLevel
        && Allows(AllowedGlyphsNumber, cd.CountEquippedRunes)
        && (AllowedGlyphsType.Count == 0 || cd.hasRuneType(AllowedGlyphsType))
        && (AllowedTags.Count == 0 || cd.Tags is null || cd.IsTaggedAs(AllowedTags))
        && Allows(AllowedFamilies, cd.Family);

    private static IEnumerable<(string, string)> Stars(List<int> ranks, string name) => ranks.Select(rank =>
        (string.Create(CultureInfo.InvariantCulture, $"icon-creature-{rank}star"),
         string.Create(CultureInfo.InvariantCulture, $"PID_RESTRICTION_SIGN_{name}~{rank}{(rank == RankManager.INFINITE_RANK_MIN ? "+" : "")}")));

    private static bool Allows<T>(List<T> allowed, T value) => allowed.Count == 0 || allowed.Contains(value);

    private void Read(string word)
    {
        if (word.StartsWith("Element", StringComparison.Ordinal)) AllowedCreatureElements.Add(word["Element".Length..]);
        else if (Houses.Contains(word)) AllowedCreatureHouse.Add(word);
        else if (Roles.Contains(word)) AllowedCreatureRole.Add(word);
        else if (RuneSets.Contains(word)) AllowedGlyphsType.Add(word);
        else if (word.StartsWith("rank", StringComparison.Ordinal)) AllowedCreatureRank.Add(getRankLevel(word));
        else if (word.StartsWith("naturalRank", StringComparison.Ordinal)) AllowedCreatureNaturalRank.Add(getRankLevel(word));
        else if (Array.IndexOf(RuneCounts, word) is >= 0 and var count) AllowedGlyphsNumber.Add(count);
        else if (Number(word, "sumRank:") is { } sum) AllowedSumRank = sum;
        else if (Number(word, "sumNaturalRank:") is { } naturalSum) AllowedSumRankBase = naturalSum;
        else if (Number(word, "creatureLevel") is { } level) MinimumAllowedCreatureLevel = level;
        else if (Number(word, "avatarLevel") is { } avatarLevel) MinimumAllowedAvatarLevel = avatarLevel;
        else if (word.StartsWith("tag:", StringComparison.Ordinal))
        {
            var tags = word["tag:".Length..].Split('|');
            AllowedCreatureHouse.AddRange(tags.Where(Houses.Contains));
            AllowedTags.AddRange(tags.Where(static tag => !Houses.Contains(tag) && CreatureManager.Instance.getCreatureTag(tag) is not null));
        }
        else if (word.StartsWith("family:", StringComparison.Ordinal)) AllowedFamilies.AddRange(word["family:".Length..].Split(','));
    }

    /// <summary>A number that cannot be read restricts nothing; the log tells of it.</summary>
    private static int? Number(string word, string prefix)
    {
        if (!word.StartsWith(prefix, StringComparison.Ordinal)) return null;
        if (int.TryParse(word[prefix.Length..], CultureInfo.InvariantCulture, out var number)) return number;
        World.Current.Log.Warning($"A filter of creatures says \"{word}\", which is no number.");
        return null;
    }
}
