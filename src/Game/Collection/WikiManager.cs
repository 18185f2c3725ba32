namespace Stonewake.Game.Collection;

/// <summary>What players think of each creature: stars, and what it is good for.</summary>
public sealed class WikiManager
{
    public sealed record TField(string Sku, string Field);

    private sealed class Opinion
    {
        public readonly int[] Stars = new int[5];
        public readonly Dictionary<string, int> Likes = [];
        public int MyStars;
        public List<string> MyFields = [];
    }

    private readonly Dictionary<string, Opinion> opinions = [];
    private ContentData<List<TField>> mFields = null!;

    public static WikiManager Instance => SingletonManager.Get<WikiManager>();

    public void addContentCategories() => mFields = GameContentManager.Instance.addContent(
        static (string category, ref List<TField> content) => content = DefinitionsManager.SharedInstance.GetDefinitionsList(category).ConvertAll(static row => new TField(row.sku, row.Get("field"))), "Content/wikiFieldsDefinitions");

    public TField? getFieldBySku(string sku) => mFields.Data.Find(field => field.Sku == sku);
    public TField? getFieldByField(string field) => mFields.Data.Find(known => known.Field == field);

    /// <summary>How many gave so many stars, or named the field.</summary>
    public int getStars(string creatureSku, int stars) => stars is >= 1 and <= 5 ? Of(creatureSku).Stars[stars - 1] : 0;
    public int getLikes(string creatureSku, string field) => Of(creatureSku).Likes.GetValueOrDefault(field);
    public int getMyStars(string creatureSku) => Of(creatureSku).MyStars;

    public void setDataForCreature(string creatureSku, JsonNode? data)
    {
        if (creatureSku.Length == 0 || data is null) return;
        var opinion = Of(creatureSku);
        for (var star = 1; star <= 5; star++) opinion.Stars[star - 1] = data.At("rating").Int(star.ToString(System.Globalization.CultureInfo.InvariantCulture), opinion.Stars[star - 1]);
        foreach (var (field, votes) in data.Members("likes") ?? [])
            if (getFieldByField(field) is not null) opinion.Likes[field] = votes.AsInt();
    }

    /// <summary>Only 1 to 5 count.</summary>
    public void setMyStarsForCreature(string creatureSku, int stars)
    {
        if (stars is >= 1 and <= 5) Of(creatureSku).MyStars = stars;
    }

    /// <summary>Takes the player's vote over from the server, which has it in its totals.</summary>
    public void loadVote(string creatureSku, JsonNode? vote)
    {
        if (vote.Items("likes") is { } likes) Of(creatureSku).MyFields = [.. likes.Select(static like => like.AsText()).Where(field => getFieldByField(field) is not null)];
        setMyStarsForCreature(creatureSku, vote.Int("score"));
    }

    /// <summary>The player votes anew; his vote counts once.</summary>
    public void voteStars(string creatureSku, int stars)
    {
        var opinion = Of(creatureSku);
        if (opinion.MyStars > 0 && opinion.Stars[opinion.MyStars - 1] > 0) opinion.Stars[opinion.MyStars - 1]--;
        setMyStarsForCreature(creatureSku, stars);
        if (stars is >= 1 and <= 5) opinion.Stars[stars - 1]++;
    }

    public void voteFields(string creatureSku, IReadOnlyList<string> fields)
    {
        var opinion = Of(creatureSku);
        foreach (var field in opinion.MyFields) opinion.Likes[field] = Math.Max(0, opinion.Likes.GetValueOrDefault(field) - 1);
        opinion.MyFields = [.. fields];
        foreach (var field in fields) opinion.Likes[field] = opinion.Likes.GetValueOrDefault(field) + 1;
    }

    private Opinion Of(string creatureSku)
    {
        if (!opinions.TryGetValue(creatureSku, out var opinion)) opinions[creatureSku] = opinion = new();
        return opinion;
    }
}
