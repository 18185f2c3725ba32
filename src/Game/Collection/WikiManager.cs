using System.Globalization;
using Stonewake.Rules.Collection;

namespace Stonewake.Game.Collection;

/// <summary>What players think of each creature: stars, and what it is good for. All forms of a creature share one page.</summary>
public sealed class WikiManager
{
    public const int Stars = 5;
    private const int MIN_VOTES_FOR_SHOWING = 20;

    private sealed class TVotesForCreature
    {
        public readonly int[] Stars = new int[WikiManager.Stars];
        public readonly Dictionary<string, int> Likes = [];
        public int MyStars;
        public HashSet<string> MyFields = [];
    }

    private readonly Dictionary<string, TVotesForCreature> opinions = [];

    public static WikiManager Instance => SingletonManager.Get<WikiManager>();

    private static Table<TField> Fields => DefinitionsManager.SharedInstance.Table<TField>();

    public TSection? getSectionByType(eSection section) =>
        DefinitionsManager.SharedInstance.Table<TSection>().FirstOrDefault(row => row.Section == section);

    public TField? getFieldBySku(string sku) => Fields[sku];
    public TField? getFieldByField(string field) => Fields.FirstOrDefault(known => known.Field == field);

    public List<TField> getFieldListBySectionType(eSection section) =>
        getSectionByType(section) is { } row ? [.. Fields.Where(field => field.Section == row.Sku)] : [];

    public int getTotalVotesForStars(string creatureSku, int star) => star is >= 1 and <= Stars ? Of(creatureSku).Stars[star - 1] : 0;
    public int getNumberOfStars(string creatureSku) => Of(creatureSku).Stars.Sum();
    public int getTotalVotesForField(string creatureSku, string fieldSku) => Of(creatureSku).Likes.GetValueOrDefault(fieldSku);
    public int getMyVoteForStars(string creatureSku) => Of(creatureSku).MyStars;
    public bool getMyVoteForField(string creatureSku, string fieldSku) => Of(creatureSku).MyFields.Contains(fieldSku);

    public float getAverageVoteForStars(string creatureSku)
    {
        var stars = Of(creatureSku).Stars;
        return stars.Sum() is var all and > 0 ? stars.Select(static (votes, index) => votes * (index + 1)).Sum() / (float)all : 0;
    }

    /// <summary>The fields of a section that most players name, the best first. None as long as too few have voted.</summary>
    public List<TField> getBestFieldsForSection(string creatureSku, eSection section)
    {
        var likes = Of(creatureSku).Likes;
        var named = getFieldListBySectionType(section).FindAll(field => likes.GetValueOrDefault(field.Sku) > 0);
        return named.Sum(field => likes[field.Sku]) < MIN_VOTES_FOR_SHOWING ? [] : [.. named.OrderByDescending(field => likes[field.Sku])];
    }

    public bool canShowVotes(string creatureSku) => Enum.GetValues<eSection>().Any(section => getBestFieldsForSection(creatureSku, section).Count > 0);
    public bool canShowStars(string creatureSku) => getNumberOfStars(creatureSku) > 0;

    public void setDataForCreature(string creatureSku, JsonNode? data)
    {
        if (creatureSku.Length == 0 || data is null) return;
        var opinion = Of(creatureSku);
        for (var star = 1; star <= Stars; star++)
            opinion.Stars[star - 1] = data.At("rating").Int(star.ToString(CultureInfo.InvariantCulture), opinion.Stars[star - 1]);
        foreach (var (name, votes) in data.Members("likes") ?? [])
            if (getFieldByField(name) is { } field) opinion.Likes[field.Sku] = votes.AsInt();
    }

    /// <summary>Another player may have logged in.</summary>
    public void forgetVotes()
    {
        foreach (var opinion in opinions.Values) (opinion.MyStars, opinion.MyFields) = (0, []);
    }

    /// <summary>Takes the player's vote over from the server, which has it in its totals.</summary>
    public void loadVote(string creatureSku, JsonNode? vote)
    {
        if (vote.Items("likes") is { } likes) addVotedFieldFieldsForCreature(creatureSku, likes.Select(static like => like.AsText()));
        setMyStarsForCreature(creatureSku, vote.Int("score"));
    }

    /// <summary>Only 1 to 5 count.</summary>
    public void setMyStarsForCreature(string creatureSku, int stars)
    {
        if (stars is >= 1 and <= Stars) Of(creatureSku).MyStars = stars;
    }

    /// <summary>His vote no longer counts, so that he can give another one.</summary>
    public void decrementMyStarsForCreature(string creatureSku)
    {
        var opinion = Of(creatureSku);
        if (opinion.MyStars > 0 && opinion.Stars[opinion.MyStars - 1] > 0) opinion.Stars[opinion.MyStars - 1]--;
    }

    public void incrementMyStarsForCreature(string creatureSku, int stars)
    {
        if (stars is >= 1 and <= Stars) Of(creatureSku).Stars[stars - 1]++;
    }

    /// <summary>The same for what he says about it.</summary>
    public void decreaseMyVotedFieldSkusForCreatureFromVoted(string creatureSku)
    {
        var opinion = Of(creatureSku);
        foreach (var field in opinion.MyFields) opinion.Likes[field] = Math.Max(0, opinion.Likes.GetValueOrDefault(field) - 1);
    }

    /// <param name="fields">As the server calls them. They take the place of the former ones.</param>
    public void addVotedFieldFieldsForCreature(string creatureSku, IEnumerable<string> fields) =>
        Of(creatureSku).MyFields = [.. fields.Select(getFieldByField).OfType<TField>().Select(static field => field.Sku)];

    public void increaseMyVotedFieldSkusForCreatureFromVoted(string creatureSku)
    {
        var opinion = Of(creatureSku);
        foreach (var field in opinion.MyFields) opinion.Likes[field] = opinion.Likes.GetValueOrDefault(field) + 1;
    }

    private TVotesForCreature Of(string creatureSku)
    {
        var first = CreatureManager.Instance.getTopParent(CreatureManager.Instance.get(creatureSku)?.Sku ?? creatureSku);
        if (!opinions.TryGetValue(first, out var opinion)) opinions[first] = opinion = new();
        return opinion;
    }
}
