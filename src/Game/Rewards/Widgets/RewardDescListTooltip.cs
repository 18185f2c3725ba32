namespace Stonewake.Game.Rewards;

/// <summary>Everything that an item of the shop holds.</summary>
public sealed class RewardDescListTooltip : ITooltip
{
    [Part("RewardsList")] private SceneObject list = null!;
    private string mSku = "";

    public override void configure(string[] parameters)
    {
        if (parameters is [var sku]) mSku = sku;
        list.Node.DestroyChildren();
        if (ShopManager.Instance.get(mSku) is not { } item) return;
        var rewards = RewardsParser.getRewards(item.Rewards, new RewardsParser.Option_All());
        rewards.sortRewards();
        for (var i = 0; rewards.getRewardAt(i) is { } reward; i++)
            Reward.configureExternalText(list.Node.Make("UI/Prefabs/Rewards/RewardInlineDesc"),
                reward, reward.IsDaily ? reward.translatedText() : reward.AmountTID);
    }

    public override void translate() { }
}
