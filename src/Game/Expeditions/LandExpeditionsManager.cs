using System.Globalization;
using Stonewake.Rules.Economy;
using Stonewake.Rules.Expeditions;

namespace Stonewake.Game.Expeditions;

/// <summary>Trips that creatures make on their own, a boat for each. The more of them, the better the next ones.</summary>
public sealed class LandExpeditionsManager
{
    /// <summary>Seconds until a server that has no new trips yet is asked once more.</summary>
    private const double Pause = 10;

    private readonly HashSet<string> _lockedCreatures = [];
    private double _nextRefreshAt = double.MaxValue, _askAgainAt;
    private bool _expeditionsDataReady, _isAsked;

    /// <summary>All that the server says of a trip. One that lacks any of it can't be made.</summary>
    private static readonly string[] TripKeys =
        ["sku", "id", "status", "start_time", "rarity", "completion_time", "rewards", "requirements", "creatureIds", "golden_chance_rewards"];

    private static readonly string[] RequirementKeys =
        ["min_creatures", "min_level", "min_rank", "min_nat_rank", "nat_rank_amount", "role", "element", "golden_chance_tags"];

    public enum ExpeditionStatus { Unstarted, Ongoing, Completed, Collected }

    public enum Rarity { Common, Uncommon, Rare, Epic, Legendary, Dark }

    /// <param name="Rerolls">How often the player has asked for another trip today.</param>
    public sealed record Slot(string Id, int Rerolls, Expedition CurrentExpedition);

    /// <summary>A trip.</summary>
    public sealed class Expedition(JsonNode trip)
    {
        private readonly JsonNode? asked = trip.At("requirements");
        private readonly long duration = trip.Long("completion_time");
        private readonly string[] golden = trip.Text("golden_chance_rewards").Split(':');
        private readonly TRewardPack rewards = RewardsParser.getRewards(trip.Text("rewards"), new RewardsParser.Option_All());

        public string Id { get; } = trip.Text("id");
        public string Sku => trip.Text("sku");
        public Rarity Rarity { get; } = Enum.TryParse<Rarity>(trip.Text("rarity"), true, out var rarity) ? rarity : Rarity.Common;
        public int MinCreatures => asked.Int("min_creatures");
        public int MinLevel => asked.Int("min_level");
        public int MinRank => asked.Int("min_rank");

        /// <summary>Stars with which some of the crew must have woken up, and how many of them.</summary>
        public int MinNatRank => asked.Int("min_nat_rank");
        public int NatRankAmount => asked.Int("nat_rank_amount");
        public string Role => asked.Text("role").ToLowerInvariant();
        public string Element => asked.Text("element").ToLowerInvariant();

        /// <summary>Somebody aboard for each of them, and there is a golden catch. Any crew has one if there is no wish.</summary>
        public IReadOnlyList<string> GoldenChanceTags { get; } = [.. (trip.At("requirements").Items("golden_chance_tags") ?? [])
            .Select(static tag => tag.AsText())];

        public IReadOnlyList<string> AssignedCreatures { get; internal set; } = [.. (trip.Items("creatureIds") ?? []).Select(static id => id.AsText())];

        /// <summary>The boat has left, and the server hasn't said yet when.</summary>
        public bool WaitingForServerConfirmation { get; internal set; }

        /// <summary>Seconds of the server's clock; 0 before it begins.</summary>
        public double StartTime { get => WaitingForServerConfirmation ? Math.Floor(TimeUtils.NowServerDouble) : field; internal set; } = trip.Long("start_time") / 1000;
        public bool Collected { get; internal set; } = trip.Text("status").Equals("collected", StringComparison.OrdinalIgnoreCase);

        public long Duration => Trip.TimeOf(duration, Golden("cooldownTimeMultiplier"));
        public double TimeLeft => StartTime + Duration - TimeUtils.NowServerDouble;

        public ExpeditionStatus Status => Collected ? ExpeditionStatus.Collected
            : StartTime == 0 ? ExpeditionStatus.Unstarted
            : TimeLeft > 0 ? ExpeditionStatus.Ongoing
            : ExpeditionStatus.Completed;

        /// <summary>What it brings, with the golden catch of the crew that is aboard.</summary>
        public TRewardPack Rewards
        {
            get
            {
                var brought = rewards.getCloned();
                foreach (var reward in brought.Rewards)
                    if (Golden(reward.Type == TSingleReward.eRewardType.expeditionXP ? "expMultiplier" : "rewardsMultiplier") is > 0 and var factor)
                        (reward.Amount, reward.ShowAsGolden) = (reward.AmountWithGoldenMultiplier(factor), true);
                return brought;
            }
        }

        /// <summary>Who would do.</summary>
        public TLevelFilter GetRestricitonsFilter()
        {
            var ranks = MinRank < 1 ? "" : string.Concat(Enumerable.Range(MinRank, Math.Max(0, RankManager.INFINITE_RANK_MIN - MinRank))
                .Select(static rank => string.Create(CultureInfo.InvariantCulture, $";rank{rank}"))) + ";rankI";
            return new(string.Create(CultureInfo.InvariantCulture, $"{GetRestricitonsFilterToCharacterManagement()};creatureLevel{MinLevel}{ranks}"));
        }

        /// <summary>The same without what a creature can still learn.</summary>
        public string GetRestricitonsFilterToCharacterManagement() => $"{Role};Element{Element}";

        /// <summary>All that it asks for, for the record.</summary>
        public string RestrictionsToString() => string.Create(CultureInfo.InvariantCulture,
            $" Role: {Role} Element: {Element} MinRank: {MinRank} MinNatRank: {MinNatRank} NatRankAmount: {NatRankAmount}")
            + string.Create(CultureInfo.InvariantCulture, $" MinCreatures: {MinCreatures} MinLevel: {MinLevel} GoldenChanceTags: ")
            + string.Concat(GoldenChanceTags.Select(static tag => tag + ", "));

        public bool IsFit(CreatureData creature) =>
            creature.Element == Element && creature.Class == Role && creature.Level >= MinLevel && creature.Rank >= MinRank;

        public bool HasNaturalRank(CreatureData creature) => creature.RankBase >= MinNatRank;

        /// <summary>Enough of them have the stars from the beginning.</summary>
        public bool FulfillsNatRankConstraints(IEnumerable<string> crew) =>
            NatRankAmount == 0 || crew.Select(CreatureManager.Instance.get).OfType<CreatureData>().Count(HasNaturalRank) >= NatRankAmount;

        public bool GoldenRewardsObtained(IEnumerable<string> crew)
        {
            var aboard = crew.Select(CreatureManager.Instance.get).OfType<CreatureData>().ToArray();
            return aboard.Length > 0 && GoldenChanceTags.All(tag => Array.Exists(aboard, creature => creature.IsTaggedAs(tag)));
        }

        /// <summary>What the crew that is aboard makes better, and by how much; no kind without a golden catch.</summary>
        public (string Kind, float Factor) GoldenCatch =>
            golden is [var kind, var factor] && GoldenRewardsObtained(AssignedCreatures)
                && float.TryParse(factor, CultureInfo.InvariantCulture, out var multiplier)
                ? (kind, multiplier)
                : ("", 0);

        /// <summary>The same trip as it would be with this crew.</summary>
        public Expedition With(IReadOnlyList<string> crew) => new(trip) { AssignedCreatures = crew };

        private float Golden(string kind) => GoldenCatch is var golden && golden.Kind == kind ? golden.Factor : 0;
    }

    public static LandExpeditionsManager Instance => SingletonManager.Get<LandExpeditionsManager>();

    /// <summary>The trips have changed.</summary>
    public event Action? ExpeditionsDataChanged;

    private IReadOnlyList<Slot> slots = [];
    public IReadOnlyList<Slot> GetExpeditions() => slots;

    /// <summary>The best trips come first. Another one for a boat stays in its place, so that a second press is for the same boat.</summary>
    public void SortByRarity() => slots = [.. slots.OrderByDescending(static slot => slot.CurrentExpedition.Rarity)];

    public Expedition? GetExpeditionBySlotId(string slotId) => slots.FirstOrDefault(slot => slot.Id == slotId)?.CurrentExpedition;

    private static IEnumerable<ExpeditionsLevel> Levels => DefinitionsManager.SharedInstance.Table<ExpeditionsLevel>().OrderBy(static level => level.ExpRequired);
    private static int XP => (int)PlayerProfile.Instance.getCurrency(Currency.eType.E_EXPEDITION_XP);

    public ExpeditionsLevel? GetExpeditionsLevel() => Levels.LastOrDefault(static level => level.ExpRequired <= XP);
    public ExpeditionsLevel? GetExpeditionsNextLevel() => Levels.FirstOrDefault(static level => level.ExpRequired > XP);

    /// <summary>What can still be gained of it before the last level is full; -1 without levels.</summary>
    public int CheckMaxExpeditionXP(int amount) => Levels.LastOrDefault() is { } last ? Math.Min(amount, last.ExpRequired - XP) : -1;

    public int GetSlotUnlockLevel(int slot) => Levels.FirstOrDefault(level => level.SlotAmount > slot)?.Level ?? int.MaxValue;

    /// <summary>In Starmarbles; none if the boat gets no other trip today.</summary>
    public int? GetRerollCost(Slot slot) =>
        slot.Rerolls < GetExpeditionsLevel()?.RerollPerSlot
            ? DefinitionsManager.SharedInstance.Table<RerollInfo>().OrderBy(static price => price.RerollTime).ElementAtOrDefault(slot.Rerolls)?.Hc
            : null;

    public bool IsCreatureBlocked(string id) => _lockedCreatures.Contains(id);
    public bool IsAnyExpeditionReadyToStart => slots.Any(static slot => slot.CurrentExpedition.Status == ExpeditionStatus.Unstarted);

    /// <summary>The server's switch.</summary>
    public static bool IsQuickStartEnabled => Settings.Flag("landExpeditionsQuickStartEnabled");
    public bool IsEnabled => _expeditionsDataReady && Settings.Flag("landExpeditionsEnabled");

    private static JsonNode? Settings => ServerManager.SharedInstance.GetServerAuthBConfig().At("config");

    public bool IsAnyExpeditionReady => _expeditionsDataReady && slots.Any(static slot => slot.CurrentExpedition.Status == ExpeditionStatus.Completed);

    /// <summary>The last boat has been unloaded, and another one could sail.</summary>
    public bool AwaitsNextTrip { get => field && IsAnyExpeditionReadyToStart; private set; }

    /// <summary>Seconds until the first boat is back: 0 if one waits to be unloaded, -1 if none is at sea.</summary>
    public double GetEarliestExpeditionCompletionTime() => !_expeditionsDataReady ? -1
        : slots.Select(static slot => slot.CurrentExpedition)
            .Where(static trip => trip.Status is ExpeditionStatus.Ongoing or ExpeditionStatus.Completed)
            .Select(static trip => Math.Max(0, trip.TimeLeft))
            .DefaultIfEmpty(-1)
            .Min();

    /// <summary>Asks again if the new trips are due, or if the clock was set back.</summary>
    public double GetTimeToNextRefresh()
    {
        var left = _nextRefreshAt - TimeUtils.NowServerDouble;
        if (left < 0) PersistenceManager.Instance.ShowNotifRefreshExpeditions = true;
        var isDue = left < 0 || _expeditionsDataReady && left > TimeUtils.DAY_TO_SECONDS;
        if (isDue && World.Current.Clock.RealTime >= _askAgainAt) RequestExpeditionData();
        return left;
    }

    /// <summary>The trip is still there. At midnight there are others.</summary>
    public bool IsOffered(Expedition trip) => GetTimeToNextRefresh() >= 0 && slots.Any(slot => slot.CurrentExpedition.Id == trip.Id);

    /// <summary>The next visit to the town asks the server. What was asked in an earlier session nobody answers any more.</summary>
    public void SetDirty() => _expeditionsDataReady = _isAsked = false;

    public void InitialiseIfNecessary()
    {
        // There are new trips, and the town says so until the player has seen them.
        if (PersistenceManager.Instance.TimeRefreshExpeditions <= TimeUtils.NowServer) PersistenceManager.Instance.ShowNotifRefreshExpeditions = true;
        if (!_expeditionsDataReady || TimeUtils.NowServerDouble > _nextRefreshAt) RequestExpeditionData();
    }

    /// <summary>The creatures that would do, the weakest first, with those for a golden catch before them if there is room for them.</summary>
    /// <param name="taken">Those who are meant for other trips.</param>
    public IReadOnlyList<string> GetCreatureSuggestionsForExpedition(Expedition trip, IReadOnlySet<string>? taken = null)
    {
        var free = CreatureManager.Instance.Obtained.items()
            .Where(creature => trip.IsFit(creature) && !Whereabouts.IsAway(creature.ID) && taken?.Contains(creature.ID) != true)
            .OrderBy(static creature => creature.Level)
            .ToList();
        var born = free.FindAll(trip.HasNaturalRank);
        var crew = GoldenCrew(trip, free, born);
        if (trip.MinCreatures - crew.Count < StarsMissing()) crew.Clear();
        crew.AddRange(born.Except(crew).Take(StarsMissing()).ToArray());
        crew.AddRange(free.Except(crew).Take(trip.MinCreatures - crew.Count).ToArray());
        return crew.Count == trip.MinCreatures && StarsMissing() == 0 ? [.. crew.Select(static creature => creature.ID)] : [];

        int StarsMissing() => Math.Max(0, trip.NatRankAmount - crew.Count(trip.HasNaturalRank));
    }

    /// <summary>As few as have all that a golden catch takes; nobody if something of it is missing.</summary>
    private static List<CreatureData> GoldenCrew(Expedition trip, List<CreatureData> free, List<CreatureData> born)
    {
        var crew = new List<CreatureData>();
        foreach (var tag in trip.GoldenChanceTags.Where(tag => !crew.Exists(creature => creature.IsTaggedAs(tag))))
        {
            if ((born.Find(creature => creature.IsTaggedAs(tag)) ?? free.Find(creature => creature.IsTaggedAs(tag))) is not { } found) return [];
            crew.Add(found);
        }
        return crew;
    }

    public void Start(Expedition trip, IReadOnlyList<string> crew)
    {
        (trip.WaitingForServerConfirmation, trip.AssignedCreatures) = (true, crew);
        _lockedCreatures.UnionWith(crew);
        AwaitsNextTrip = false;
        ManagerGameFlow.getThis().addActionLandExpeditionsStart(trip.Id, crew);
        Record(TrackingStatesManager.eLandExpeditionAction.Start, trip, slots.FirstOrDefault(slot => slot.CurrentExpedition == trip));
        ExpeditionsDataChanged?.Invoke();
    }

    /// <summary>Everything that has come home is the player's now.</summary>
    public TRewardPack CollectAll()
    {
        var home = slots.Where(static slot => slot.CurrentExpedition.Status == ExpeditionStatus.Completed).ToArray();
        var brought = new TRewardPack();
        foreach (var slot in home)
        {
            brought.join(slot.CurrentExpedition.Rewards);
            slot.CurrentExpedition.Collected = true;
            Record(TrackingStatesManager.eLandExpeditionAction.Collect, slot.CurrentExpedition, slot);
            _lockedCreatures.ExceptWith(slot.CurrentExpedition.AssignedCreatures);
        }
        if (home.Length > 0) AwaitsNextTrip = !slots.Any(static slot => slot.CurrentExpedition.Status == ExpeditionStatus.Ongoing);
        brought.joinRewards();
        brought.trackRewards(InboxTray.Letter.eSource.landExpeditions, TrackingStatesManager.eWhere.Expedition, null);
        brought.collectRewards(TrackingStatesManager.eWhere.Expedition, InboxTray.Letter.eSource.landExpeditions, false);
        if (home.Length > 0) ManagerGameFlow.getThis().addActionLandExpeditionsCollect([.. home.Select(static slot => slot.Id)]);
        return brought;
    }

    public void Reroll(Slot slot)
    {
        Record(TrackingStatesManager.eLandExpeditionAction.Reroll, slot.CurrentExpedition, slot, slot.Rerolls + 1);
        ManagerGameFlow.getThis().addActionLandExpeditionsReroll(slot.Id);
    }

    private void Record(TrackingStatesManager.eLandExpeditionAction action, Expedition trip, Slot? slot, int rerolls = 0) =>
        TrackingStatesManager.Instance.TrackLandExpeditions(
            trip.Id, action, trip.Sku, GetExpeditionsLevel()?.Level ?? 0, trip.RestrictionsToString(), rerolls, slot?.Id ?? "", trip.GoldenRewardsObtained(trip.AssignedCreatures));

    public void RequestExpeditionData()
    {
        if (_isAsked) return;
        _isAsked = true;
        ServerManager.SharedInstance.Ask("/api/expeditions/status", null, [200, 500], OnExpeditionsDataResponse);
    }

    /// <summary>The trip as the server knows it now. If it wasn't allowed, the boat still lies there.</summary>
    internal void OnExpeditionStartedResponse(JsonObject? answer)
    {
        if (ParseExpedition(answer) is not { } trip)
        {
            // It may not have left at all.
            SetDirty();
            return;
        }
        slots = [.. slots.Select(slot => slot.CurrentExpedition.Id == trip.Id ? slot with { CurrentExpedition = trip } : slot)];
        LockCrews();
        ExpeditionsDataChanged?.Invoke();
    }

    internal void OnExpeditionRerollResponse(JsonObject? answer)
    {
        if (Read(answer) is not { } boat) return;
        slots = [.. slots.Select(slot => slot.Id == boat.Id ? boat : slot)];
        ExpeditionsDataChanged?.Invoke();
    }

    private void OnExpeditionsDataResponse(int status, JsonNode? reply)
    {
        (_isAsked, _askAgainAt) = (false, World.Current.Clock.RealTime + Pause);
        // The server may have written this before it heard what has been done since. That deed's own answer asks again.
        if (status == 500 || ManagerGameFlow.getThis().isAwaiting<IFerryAction>()) _expeditionsDataReady = false;
        else if (status == 200 && reply.Has("slots") && reply.Has("xp") && reply.Has("secondsUntilRefresh")
            && Settings.Has("landExpeditionsEnabled") && Settings.Has("landExpeditionsQuickStartEnabled")) Take(reply);
    }

    private void Take(JsonNode? reply)
    {
        _nextRefreshAt = TimeUtils.NowServerDouble + reply.Number("secondsUntilRefresh");
        PersistenceManager.Instance.TimeRefreshExpeditions = TimeUtils.NowServer.AddSeconds(reply.Number("secondsUntilRefresh"));
        PlayerProfile.Instance.setCurrency(Currency.eType.E_EXPEDITION_XP, reply.Number("xp"));
        _lockedCreatures.Clear();
        if (reply.Items("slots") is not { Count: > 0 } received) return;
        slots = [.. received.Select(Read).OfType<Slot>()];
        SortByRarity();
        LockCrews();
        _expeditionsDataReady = true;
        ExpeditionsDataChanged?.Invoke();
    }

    private void LockCrews()
    {
        _lockedCreatures.Clear();
        foreach (var slot in slots)
            if (!slot.CurrentExpedition.Collected) _lockedCreatures.UnionWith(slot.CurrentExpedition.AssignedCreatures);
    }

    /// <summary>None if something of it is missing.</summary>
    private static Expedition? ParseExpedition(JsonNode? trip) =>
        Array.TrueForAll(TripKeys, trip.Has) && Array.TrueForAll(RequirementKeys, trip.At("requirements").Has) ? new(trip!) : null;

    private static Slot? Read(JsonNode? slot) => slot.Has("id") && slot.Has("reroll_times") && ParseExpedition(slot.At("expedition")) is { } trip
        ? new(slot.Text("id"), slot.Items("reroll_times")?.Count ?? 0, trip)
        : null;
}
