using System.Globalization;
using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.City;

/// <summary>What the town has gathered while nobody was there. It is the player's as soon as this opens.</summary>
public sealed class PopupRudovuDuzuvoRewards : IPopup
{
    public const string NAME = "RudovuDuzuvoRewards";

    [Part("Timer")] private TextView mTimer = null!;
    [Part("Heaps")] private SceneObject heaps = null!;
    [Part("Items")] private RewardPanel items = null!;
    [Part("ButtonCollect")] private PushButton mButtonCollect = null!;

    private TRewardPack? brought;

    /// <summary>The three great goods have a place of their own.</summary>
    private static readonly TSingleReward.eRewardType[] Great = [TSingleReward.eRewardType.sc, TSingleReward.eRewardType.hc, TSingleReward.eRewardType.amber];

    /// <summary>The server has said what there was.</summary>
    public override bool IsFullyLoaded => brought is not null;

    public override void configure(string parameters)
    {
        var idle = RudovuDuzuvoManager.Instance;
        UIUtils.setText(mTimer, TimeUtils.getShortTime(idle.TimeToExpire));
        // What there should be, until the server has said it.
        IdleHeap.Fill(heaps, (_, perSecond) => UIUtils.formatWhole((int)(idle.TimeToExpire * perSecond + 0.5)));
        mButtonCollect.Interactable = false;
        ManagerGameFlow.getThis().addActionAfkRewardsStatus();
        ManagerGameFlow.getThis().addActionAfkRewardsCollect(showExclusiveRewards);
    }

    /// <summary>Nobody leaves before he knows what there was.</summary>
    [Tap("ButtonCollect")]
    public override void forceClose()
    {
        if (brought is null || !ManagerGameFlow.getThis().changeState(E_CITY_BUILDING, close)) return;
        RudovuDuzuvoManager.Instance.CollectingRewards = brought;
        ManagerGameFlow.getThis().addActionAfkRewardsStatus();
    }

    [Tap("ButtonInfo")]
    private void __infoRewards() =>
        ManagerGameFlow.getThis().changeState(E_COLLECT_INFO, null, AvatarManager.Instance.Level.ToString(CultureInfo.InvariantCulture));

    private void showExclusiveRewards(TRewardPack rewards)
    {
        brought = rewards;
        if (!Owner.Exists()) return;
        mButtonCollect.Interactable = true;
        IdleHeap.Fill(heaps, (good, _) => UIUtils.formatWhole(rewards.Rewards.Where(reward => reward.Type == good).Sum(static reward => reward.Amount)));
        items.show(new TRewardPack(rewards.Rewards.Where(static reward => !Great.Contains(reward.Type))));
    }
}

/// <summary>What the town gathers at the player's level. Its parameter is that level.</summary>
public sealed class PopupRudovuDuzuvoInfo : IPopup
{
    [Part("Title")] private TextView mGOTitle = null!;
    [Part("Heaps")] private SceneObject heaps = null!;
    [Part("Items")] private RewardPanel items = null!;

    private (string First, string Last)? mTitleLevels;

    public override void configure(string parameters)
    {
        mTitleLevels = RudovuDuzuvoManager.Instance.getRangeLevelsByLevel(parameters);
        IdleHeap.Fill(heaps, null);
        var finds = RudovuDuzuvoManager.Instance.getExclusiveRewardsByLevel(int.TryParse(parameters, CultureInfo.InvariantCulture, out var level)
            ? level
            : AvatarManager.Instance.Level).getOneRuneOfEachRarity();
        finds.joinRewardsRuneTypes();
        items.show(finds);
    }

    /// <summary>For which levels this holds. After the last range there is no other.</summary>
    public override void translate()
    {
        if (mTitleLevels is not var (first, last)) return;
        var texts = TranslationsManager.Instance;
        UIUtils.setText(mGOTitle, last.EndsWith('+') ? texts.get("TID_LEVEL", last) : texts.get("TID_DRAGON_UTOPIA_INFO", first, last));
    }

    public override void forceClose() => ManagerGameFlow.getThis().changeState(E_COLLECT_REWARD, close);
}

/// <summary>One good that gathers by itself: how much there is, and how fast it comes.</summary>
public sealed class IdleHeap : Component
{
    [Part("Icon")] private SceneObject icon = null!;
    [Part("Amount")] private TextView amount = null!;
    [Part("Rate")] private TextView rate = null!;

    /// <param name="amountOf">Gets the good and how much of it comes in a second. None to show only the rates.</param>
    public static void Fill(SceneObject row, Func<TSingleReward.eRewardType, double, string>? amountOf)
    {
        row.Node.DestroyChildren();
        foreach (var (good, perSecond) in RudovuDuzuvoManager.Instance.getConstantCurrenciesPerSecondListByLevel(AvatarManager.Instance.Level)?.Rates ?? new Dictionary<string, double>())
        {
            if (perSecond == 0 || TSingleReward.createReward(good, 1) is not { } reward) continue;
            var heap = row.Node.Make<IdleHeap>("UI/Popups/PopupAFKreward Items/Heap");
            reward.loadIconInGO(heap.icon);
            var perHour = perSecond * 3600;
            var speed = TranslationsManager.Instance.get("TID_AFK_PER_HOUR", perHour < 10 ? StringUtils.FormatNumber(perHour, 2) : UIUtils.formatWhole(perHour));
            UIUtils.setText(heap.amount, amountOf?.Invoke(reward.Type, perSecond) ?? speed);
            UIUtils.setText(heap.rate, amountOf is null ? TranslationsManager.Instance.get(reward.TID) : speed);
        }
    }
}
