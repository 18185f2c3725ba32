namespace Stonewake.Game.Expeditions;

/// <summary>Journeys that creatures make on their own. The more of them, the better the next ones.</summary>
public sealed class LandExpeditionsManager
{
    private ContentData<List<int>> mExperience = null!;

    public static LandExpeditionsManager Instance => SingletonManager.Get<LandExpeditionsManager>();

    /// <summary>What can still be gained of it before the last level is full; -1 without levels.</summary>
    public int CheckMaxExpeditionXP(int amount) =>
        mExperience.Data is [.., var most] ? Math.Min(amount, most - (int)PlayerProfile.Instance.getCurrency(Currency.eType.E_EXPEDITION_XP)) : -1;

    public void addContentCategories() => mExperience = GameContentManager.Instance.addContent<List<int>>(static (string category, ref List<int> content) =>
        content = [.. DefinitionsManager.SharedInstance.GetDefinitionsList(category).Select(static row => row.GetAsInt("expRequired"))], "Content/expeditionsProgressionDefinitions");
}
