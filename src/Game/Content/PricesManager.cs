using Stonewake.Rules.Economy;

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
        if (DefinitionsManager.SharedInstance.Records<Prices>(category).FirstOrDefault() is { } row)
            content = new TConstants(row.HcLevelRetry, row.GuildCreation);
    }
}
