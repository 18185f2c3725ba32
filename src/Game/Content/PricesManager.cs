namespace Stonewake.Game.Content;

/// <summary>Prices that belong to no feature in particular.</summary>
public sealed class PricesManager
{
    private sealed record TConstants(int HCLevelRetry, string GuildCreation);

    private ContentData<TConstants> constants = null!;

    public static PricesManager Instance => SingletonManager.Get<PricesManager>();

    /// <summary>Starmarbles for another try at a lost level.</summary>
    public int hcLevelRetry => constants.Data?.HCLevelRetry ?? 0;

    /// <summary>A reward text: what founding a guild costs.</summary>
    public string GuildCreation => constants.Data?.GuildCreation ?? "";

    public void addContentCategories() => constants = GameContentManager.Instance.addContent<TConstants>(Fill, "Content/pricesDefinitions");

    private static void Fill(string category, ref TConstants content)
    {
        var row = DefinitionsManager.SharedInstance.GetDefinitionsList(category).FirstOrDefault();
        if (row is not null && row.Has("hcLevelRetry") && row.Has("guildCreation"))
            content = new TConstants(row.GetAsInt("hcLevelRetry"), row.Get("guildCreation"));
    }
}
