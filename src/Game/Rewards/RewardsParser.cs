using Stonewake.Rules.Prizes;

namespace Stonewake.Game.Rewards;

/// <summary>Turns prize formulas and the server's lists into rewards.</summary>
public static class RewardsParser
{
    /// <summary>What a formula is evaluated for. None of them is an ordinary grant or a price.</summary>
    public abstract record IOption(PrizePurpose Purpose);

    /// <summary>Everything that the formula can give.</summary>
    public sealed record Option_All() : IOption(PrizePurpose.All);

    /// <summary>The most that the formula can give.</summary>
    public sealed record Option_Expanded() : IOption(PrizePurpose.Expanded);

    /// <summary>What the formula gives every time.</summary>
    public sealed record Option_Certain() : IOption(PrizePurpose.Certain);

    /// <summary>A won battle.</summary>
    public sealed record Option_Victory() : IOption(PrizePurpose.Victory);

    /// <summary>A battle that was lost in a wave, counted from 1.</summary>
    public sealed record Option_Wave(int Wave = -1) : IOption(PrizePurpose.Wave);

    /// <summary>How reward widgets are laid out.</summary>
    public enum eUIType { E_INLINE, E_GRID, E_FLAG, E_GRID_NAME, E_GRID_AMOUNT, E_BIG, E_GOLDEN_CHANCE }

    public static TRewardPack getRewards(string formula, IOption? option = null) => getRewards(formula, 1, option);

    /// <summary>One pack with the rewards of so many evaluations. It is empty where nothing is to be had.</summary>
    public static TRewardPack getRewards(string formula, int count, IOption? option = null)
    {
        var pack = new TRewardPack();
        if (formula.Length == 0) return pack;
        var evaluation = new PrizeEvaluation(new FormulaContent(), option?.Purpose ?? PrizePurpose.Default, (option as Option_Wave)?.Wave ?? -1);
        for (var i = 0; i < count; i++)
            foreach (var prize in evaluation.Evaluate(formula, Tell)) pack.addReward(Make(prize));
        return pack;
    }

    private static void Tell(string message) => Debug.TaggedLogWarning(LogManager.REWARDS, message);

    public static int maxAmountByRewardType(string formula, TSingleReward.eRewardType type) =>
        getRewards(formula, new Option_All()).maxAmountByRewardType(type);

    public static int maxAmountByRewardTypeExpanded(string formula, TSingleReward.eRewardType type) =>
        getRewards(formula, new Option_Expanded()).maxAmountByRewardType(type);

    public static int countRunesByRuneType(string formula, string runeTypeSku) => getRewards(formula, new Option_All()).countRunesByRuneType(runeTypeSku);

    public static int countRunesByRuneTypeExpanded(string formula, string runeTypeSku) =>
        getRewards(formula, new Option_Expanded()).maxRunesByRuneType(runeTypeSku);

    /// <summary>A rule's name as the name of a group, in which no other rule's name can be found.</summary>
    public static string encryptNodeName(string name) => $"___{string.Concat(name.Select(static letter => letter + "_"))}___";

    /// <summary>An array of rewards, one reward, or a map from names to amounts with groups in it.</summary>
    public static TRewardPack JSONToList(JsonNode? list)
    {
        var pack = new TRewardPack();
        if (list is JsonArray rewards)
            foreach (var reward in rewards) pack.addReward(One(reward));
        else if (list.Has("type") || list.Has("currency")) pack.join(One(list));
        else
            foreach (var (key, value) in list as JsonObject ?? [])
            {
                if (key is "gatchas" or "chests" or "gatchaStoneParts" or "gatchaStones" or "keys") pack.join(JSONToList(value));
                else if (key is "potions" or "guildPotions")
                    foreach (var (sku, count) in value as JsonObject ?? [])
                        pack.addReward(key == "potions" ? Potion(sku, count.AsInt()) : new TSingleReward_PotionGuild(count.AsInt(), sku));
                else pack.addReward(TSingleReward.createRewards(key, value.AsInt(), list.Text("sku"), list.At("stats"), list.Text("seed")));
            }
        return pack;
    }

    private static TRewardPack One(JsonNode? reward)
    {
        var type = reward.Text("type", reward.Text("currency"));
        return type is "" or "false"
            ? new TRewardPack()
            : TSingleReward.createRewards(type, reward.Int("amount", 1), reward.Text("sku"), reward.At("stats"), reward.Text("seed"));
    }

    private static TSingleReward? Potion(string sku, int amount) =>
        PotionsManager.Instance.get(sku) is { } potion ? TSingleReward.createReward(TSingleReward.getRewardTypeFromPotionItem(potion.Size), amount) : null;

    private static TSingleReward? Make(Prize prize)
    {
        if (prize.Refill)
            return prize.Good == "energy"
                ? new TSingleReward_Energy((int)AvatarManager.Instance.MaxRefillEnergy, true)
                : new TSingleReward_PVPEnergy(CurrenciesManager.Instance.MaxPVPEnergy, true);
        if (prize.Good == "rune") return new TSingleReward_Rune(prize.Amount, prize.Sku, prize.Rolled);
        var reward = TSingleReward.createReward(prize.Good, prize.Amount, prize.Sku);
        if (prize.Days > 0) reward?.setAsDaily(prize.Days);
        return reward;
    }
}
