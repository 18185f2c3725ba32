using Stonewake.Rules.Shops;

namespace Stonewake.Game.Shop;

/// <summary>The season's ladder of rewards, and a second one for those who wear the sash. Steps are reached with season stamps.</summary>
public sealed class BattlePassManager
{
    private const string ENDPOINT_SEASON_USER_DATA = "/api/season/getUserData", NONE = "none";

    /// <summary>One step of the season. A player has reached it who has as many stamps.</summary>
    public sealed class TierReward(SeasonStep step)
    {
        public string Sku => step.Sku;
        public int RequiredCurrency => step.BattleTokens;

        /// <summary>As it is shown.</summary>
        public TRewardPack GetRewardPack(bool premium) => ShopManager.getShownRewards(Formula(premium));

        /// <summary>To be granted. What is left to chance has been drawn.</summary>
        public TRewardPack DrawRewards(bool premium) => RewardsParser.getRewards(Formula(premium));

        public bool IsEmpty(bool premium) => Formula(premium).Length == 0;

        private string Formula(bool premium) => premium ? step.PremiumRewards : step.FreeRewards;
    }

    private ContentData<List<TierReward>> _rewardsDefinitions = null!;
    private readonly HashSet<(string Sku, bool Premium)> collected = [];
    private string _currentSeasonSku = "", _currentSeasonName = "", _battlePassType = NONE;
    private DateTime _endDate;
    private bool _featureEnabled, _seasonDataReady, hasSeenSeason;

    public static BattlePassManager Instance => SingletonManager.Get<BattlePassManager>();

    public event Action? OnContentChanged;

    public bool IsEnabled => AvatarManager.Instance.IsFeatureObtained("battlePass") && _featureEnabled && _seasonDataReady;

    private List<TierReward> Tiers => _rewardsDefinitions.Data;
    private static int Tokens => (int)PlayerProfile.Instance.getCurrency(Currency.eType.E_BATTLE_TOKEN);

    public void addContentCategories() =>
        _rewardsDefinitions = GameContentManager.Instance.addContent<List<TierReward>>(OnContentLoaded, "Content/battlePassSeasonsRewards");

    /// <summary>What is known may be of another player, or of yesterday.</summary>
    public void SetDirty() => _seasonDataReady = false;

    /// <summary>The month has changed while the game was open.</summary>
    public bool HasEnded => hasSeenSeason && !IsSeasonActive();

    /// <summary>Asks for the season, unless it is known.</summary>
    public void InitialiseIfNecessary()
    {
        if (!IsSeasonActive()) SetDirty();
        if (_seasonDataReady) return;
        hasSeenSeason = false;
        var before = Tokens;
        ServerManager.SharedInstance.Ask(ENDPOINT_SEASON_USER_DATA, null, [200, 500], (status, reply) => OnSeasonUserDataResponse(status, reply, before));
    }

    public bool IsSeasonActive() => World.Current.Clock.UtcNow < _endDate;

    /// <summary>Seconds; negative once it is over.</summary>
    public long GetSeasonRemainingTime() => (long)(_endDate - World.Current.Clock.UtcNow).TotalSeconds;
    public string CurrentSeasonSku() => _currentSeasonSku;
    public string CurrentSeasonName() => TranslationsManager.Instance.get(_currentSeasonName);

    /// <summary>"none", "regular" or "premium".</summary>
    public string SubscriptionType() => _battlePassType;
    public bool IsPremiumUnlocked() => _battlePassType != NONE;

    /// <summary>The player has not opened its screen yet.</summary>
    public bool IsNewSeason() => _seasonDataReady && PersistenceManager.Instance.LastBattlePassSeasonSeen != _currentSeasonSku;
    public void PersistSeason() => PersistenceManager.Instance.LastBattlePassSeasonSeen = _currentSeasonSku;

    /// <param name="premium">With the bow.</param>
    public void Purchase(bool premium) => ShopManager.Instance.buy(ShopManager.Instance.get(premium ? Sashes.Premium : Sashes.Regular));

    /// <summary>The store has sold something, a sash or not.</summary>
    public void OnStorePurchaseFinished(string sku, bool success)
    {
        if (success && Sashes.TypeOf(sku) is { } type) _battlePassType = type;
    }

    public int TierCount() => Tiers.Count;

    /// <summary>How many steps are reached.</summary>
    public int CurrentTier() => Tiers.FindIndex(static tier => tier.RequiredCurrency > Tokens) is >= 0 and var next ? next : Tiers.Count;

    /// <summary>None if there is no such step.</summary>
    public TierReward? GetTier(int index) => (uint)index < (uint)Tiers.Count ? Tiers[index] : null;
    public TierReward? GetTier(string sku) => Tiers.Find(tier => tier.Sku == sku);
    public int RequiredCurrencyForTier(int index) => GetTier(index)?.RequiredCurrency ?? -1;
    public TRewardPack? GetTierRewards(int index, bool premium) => GetTier(index)?.GetRewardPack(premium);

    /// <summary>Nothing is left to take there. An empty prize counts as taken.</summary>
    public bool IsRewardCollected(int index, bool premium) =>
        GetTier(index) is not { } tier || collected.Contains((tier.Sku, premium)) || tier.IsEmpty(premium);

    /// <summary>The first step with something to take, or the next one to reach.</summary>
    public int FistTierToClaim() => Waiting().Select(static claim => claim.Index).DefaultIfEmpty(CurrentTier()).First();
    public int CountUncollectedRewardsAvailable() => Waiting().Count();

    /// <summary>Everything that can be taken now.</summary>
    public TRewardPack GetUncollectedRewards()
    {
        var all = new TRewardPack();
        foreach (var (index, premium) in Waiting()) all.addReward(GetTierRewards(index, premium));
        return all;
    }

    /// <summary>Nothing happens if it can't be taken any more.</summary>
    public void ClaimRewards(int index, bool premium, Action? onClaimedDone)
    {
        if (Waiting().Contains((index, premium))) Claim([(Tiers[index].Sku, premium)], onClaimedDone);
    }

    public void ClaimRewards(Action? onClaimedDone) => Claim([.. Waiting().Select(claim => (Tiers[claim.Index].Sku, claim.Premium))], onClaimedDone);

    private void Claim((string Sku, bool Premium)[] claims, Action? onClaimedDone) => ManagerGameFlow.getThis().addActionBattlePassTierClaimAll(
        claims.GroupBy(static claim => claim.Sku)
            .ToDictionary(static tier => tier.Key, static tier => new[] { tier.Any(static claim => !claim.Premium), tier.Any(static claim => claim.Premium) }),
        () =>
        {
            collected.UnionWith(claims);
            onClaimedDone?.Invoke();
        });

    private IEnumerable<(int Index, bool Premium)> Waiting()
    {
        // What was not taken by the end comes by letter.
        var reached = _seasonDataReady && IsSeasonActive() ? CurrentTier() : 0;
        for (var index = 0; index < reached; index++)
        {
            if (!IsRewardCollected(index, false)) yield return (index, false);
            if (IsPremiumUnlocked() && !IsRewardCollected(index, true)) yield return (index, true);
        }
    }

    private void OnContentLoaded(string category, ref List<TierReward> content)
    {
        content = [.. DefinitionsManager.SharedInstance.Table<SeasonStep>()
            .Where(step => step.Enabled && step.IsIn(_currentSeasonSku))
            .OrderBy(static step => step.BattleTokens)
            .Select(static step => new TierReward(step))];
        OnContentChanged?.Invoke();
    }

    /// <param name="before">The stamps when the question was asked: the answer does not know those won since.</param>
    private void OnSeasonUserDataResponse(int status, JsonNode? reply, int before)
    {
        if (status == 500) SetDirty();
        var config = ServerManager.SharedInstance.GetServerAuthBConfig().Members("config");
        if (status != 200 || !config.Has("battlePassEnabled") || reply.Items("collectedRewards") is not { } rewards
            || !Array.TrueForAll(["season", "ttl", "battlePass"], reply.Has)) return;
        var isOther = _currentSeasonSku != reply.Text("season");
        (_featureEnabled, _currentSeasonSku, _currentSeasonName, _battlePassType) = (config.Flag("battlePassEnabled"),
            reply.Text("season"), reply.Text("seasonNumber", "#0#"), reply.Text("battlePass"));
        _endDate = World.Current.Clock.UtcNow.AddSeconds(reply.Long("ttl") / 1000.0);
        PlayerProfile.Instance.setCurrency(Currency.eType.E_BATTLE_TOKEN, reply.Int("battleTokens") + Math.Max(0, Tokens - before));
        // Otherwise the steps of two seasons would mix.
        if (isOther) _rewardsDefinitions.reloadContentIfNecessary();
        collected.Clear();
        foreach (var reward in rewards.Where(static reward => reward.Has("sku") && reward.Has("free") && reward.Has("premium")))
        {
            if (reward.Flag("free")) collected.Add((reward.Text("sku"), false));
            if (reward.Flag("premium")) collected.Add((reward.Text("sku"), true));
        }
        _seasonDataReady = true;
        // Between two seasons there is nothing whose end would be worth a question.
        hasSeenSeason = IsSeasonActive();
    }
}
