using System.Globalization;
using System.Text.Json.Nodes;
using Stonewake.Rules.Economy;
using Stonewake.Rules.Json;
using Stonewake.Rules.Missions;
using Stonewake.Rules.Time;
using Stonewake.Server.Players;

namespace Stonewake.Server.Actions;

/// <summary>Gifts that wait in the player's inbox.</summary>
internal static class Letters
{
    private const string Kind = "letter";
    private const long LongestWay = 366L * TimeSpan.MillisecondsPerDay;

    /// <summary>Letters that have run out stay, unseen: the clock may be wrong. So many at most.</summary>
    private const int MostRunOut = 100;
    private static readonly TimeSpan Valid = TimeSpan.FromDays(30), ValidForOneOfAKind = TimeSpan.FromDays(365);

    /// <param name="inDays">It arrives later; nobody sees it before.</param>
    public static void Add(ServerPlayer player, string source, string good, int amount, int inDays = 0) =>
        Write(player, source, good, amount, inDays, Valid);

    /// <summary>Somebody, or a rune.</summary>
    /// <param name="prize">A formula that says who or which, or from which the game draws.</param>
    public static void AddOne(ServerPlayer player, string source, string prize) =>
        Write(player, source, prize.StartsWith("creature", StringComparison.Ordinal) ? "creature" : "rune", 1, 0, ValidForOneOfAKind)["prize"] = prize;

    /// <summary>All that formulas promise. What they have in common comes in one letter for each good.</summary>
    public static void AddAll(ServerPlayer player, string source, IEnumerable<string> formulas)
    {
        var goods = new OrderedDictionary<string, int>();
        foreach (var prize in formulas.SelectMany(static formula => formula.Split(';', StringSplitOptions.RemoveEmptyEntries)))
            if (ServerContent.Goods(prize).FirstOrDefault() is { Sku.Length: 0 } good) goods[good.Good] = goods.GetValueOrDefault(good.Good) + good.Amount;
            else AddOne(player, source, prize);
        foreach (var (good, amount) in goods) Add(player, source, good, amount);
    }

    private static JsonObject Write(ServerPlayer player, string source, string good, int amount, int inDays, TimeSpan valid)
    {
        var arrives = player.Now + inDays * TimeSpan.MillisecondsPerDay;
        var counter = player.State("letters");
        var number = counter.Int("last") + 1;
        counter["last"] = number;
        var letter = new JsonObject
        {
            ["src"] = source, ["type"] = good, ["qty"] = amount, ["creation"] = arrives, ["validUntil"] = arrives + (long)valid.TotalMilliseconds,
            ["isHere"] = inDays == 0,
        };
        player.Documents.Put(Kind, "gift#" + number.ToString(CultureInfo.InvariantCulture), letter);
        return letter;
    }

    [GameAction("inbox/getall")]
    public static JsonObject All(ServerPlayer player, JsonObject arguments)
    {
        var letters = new JsonArray();
        var runOut = player.Documents.All(Kind).Where(letter => letter.Value.Long("validUntil") < player.Now).ToDictionary();
        foreach (var (id, _) in runOut.OrderByDescending(static letter => letter.Value.Long("validUntil")).Skip(MostRunOut)) player.Documents.Remove(Kind, id);
        foreach (var (id, letter) in player.Documents.All(Kind))
        {
            if (runOut.ContainsKey(id) || !HasArrived(player, letter)) continue;
            var shown = (JsonObject)letter.DeepClone();
            shown["id"] = id;
            // So the season's letters were called before.
            if (shown.Text("src") == "bpass") shown["src"] = "evs";
            letters.Add((JsonNode)shown);
        }
        return new() { ["inbox"] = letters };
    }

    [GameAction("inbox/collect")]
    public static JsonObject? Collect(ServerPlayer player, JsonObject arguments)
    {
        var id = arguments.Text("id");
        if (player.Documents.Find(Kind, id) is not { } letter || !HasArrived(player, letter)) return null;
        player.Documents.Remove(Kind, id);
        Claims.Open(player, "inbox/collect", letter.Text("prize", $"{letter.Text("type")}:{letter.Int("qty").ToString(CultureInfo.InvariantCulture)}"));
        return null;
    }

    /// <summary>One that came at once has arrived, whatever the clock said then.</summary>
    private static bool HasArrived(ServerPlayer player, JsonObject letter) =>
        letter.Flag("isHere") || letter.Long("creation") - player.Now is <= 0 or > LongestWay;
}

/// <summary>The login calendar of the month.</summary>
internal static class Monthlies
{
    public static JsonObject Status(ServerPlayer player)
    {
        var calendar = player.State("monthlies");
        return new() { ["last"] = calendar.Text("last"), ["remaining"] = Calendar.Left(calendar, "next", player) };
    }

    [GameAction("monthly/collect")]
    public static JsonObject Collect(ServerPlayer player, JsonObject arguments)
    {
        var sku = arguments.Text("sku");
        var (calendar, rewards) = (player.State("monthlies"), player.Content.Table<TDailyReward>());
        if (Calendar.Left(calendar, "next", player) == 0)
        {
            calendar["last"] = sku;
            calendar["next"] = Calendar.NextDay(calendar, "next", player);
            Claims.Open(player, "monthly/collect", rewards[sku]?.Reward ?? "", "mre");
        }
        var reply = player.Purse.Balances();
        reply["rewardSku"] = TDailyReward.After(rewards, player.UtcNow.Month, sku)?.Sku ?? "";
        return reply;
    }
}

/// <summary>Scratch cards. One that was begun is paid out once, with something that it shows.</summary>
internal static class Lottery
{
    [GameAction("lottery/start")]
    public static JsonObject? StartLottery(ServerPlayer player, JsonObject arguments)
    {
        if (player.Content.Table<TLotteryReward>()[arguments.Text("lotterySku")] is not { } card) return null;
        var isFree = arguments.Flag("isFree") && Freebies.Remaining(player).Long("lottery") == 0;
        player.Counting.Add(MissionCounters.incLotteries(isFree));
        if (isFree) Freebies.Use(player, "lottery");
        else player.Spend("hc", card.HcToRetry);
        player.State("lottery")["card"] = card.Sku;
        return null;
    }

    [GameAction("lottery/end")]
    public static JsonObject EndLottery(ServerPlayer player, JsonObject arguments)
    {
        var (good, amount) = (arguments.Text("reward"), arguments.Int("amount"));
        if (Begun(player)?.CanWin(good, amount) != true) throw new NotCoveredException($"No card shows {amount} {good}.");
        player.State("lottery").Remove("card");
        player.Grant([new JsonObject { ["type"] = good, ["quantity"] = amount }]);
        var reply = player.Purse.Balances();
        reply["freebies"] = Freebies.Remaining(player);
        return reply;
    }

    /// <summary>Nobody knows what a player would have scratched who never came to it.</summary>
    public static void Settle(ServerPlayer player)
    {
        if (Begun(player) is not { Cells.Count: > 0 } card) return;
        player.State("lottery").Remove("card");
        var (good, amount) = card.Cells[Random.Shared.Next(card.Cells.Count)];
        Letters.Add(player, "dlo", good, amount);
    }

    private static TLotteryReward? Begun(ServerPlayer player) => player.Content.Table<TLotteryReward>()[player.Documents.Find("state", "lottery").Text("card")];
}

/// <summary>What may be used once without paying, and when again. The moments are stored.</summary>
internal static class Freebies
{
    private static readonly TimeSpan ChestPause = TimeSpan.FromHours(8);

    public static JsonObject Remaining(ServerPlayer player)
    {
        var moments = player.State("freebies");
        return new(new[] { "lottery", "gatchaCreature", "gatchaItem" }.Select(use => KeyValuePair.Create<string, JsonNode?>(use,
            Calendar.Left(moments, use, player))));
    }

    /// <summary>False if it has to be paid for today.</summary>
    public static bool UseNow(ServerPlayer player, string use)
    {
        if (Remaining(player).Long(use) > 0) return false;
        Use(player, use);
        return true;
    }

    public static void Use(ServerPlayer player, string use)
    {
        var moments = player.State("freebies");
        moments[use] = use == "gatchaItem" ? player.Now + (long)ChestPause.TotalMilliseconds : Calendar.NextDay(moments, use, player);
    }
}
