namespace Stonewake.Game.Economy;

/// <summary>The scratch cards of the daily lottery.</summary>
public sealed class LotteryRewardsManager
{
    private ContentData<List<string>> mCards = null!;

    public static LotteryRewardsManager Instance => SingletonManager.Get<LotteryRewardsManager>();

    public int CountLotteryRewards => mCards.Data.Count;
    public string getLotteryRewardSkuAt(int index) => mCards.Data.ElementAtOrDefault(index) ?? "";

    public void addContentCategories() => mCards = GameContentManager.Instance.addContent(
        static (string category, ref List<string> content) => content = DefinitionsManager.SharedInstance.GetDefinitionsList(category).ConvertAll(static row => row.sku), "Content/dailyLotteryDefinitions");
}
