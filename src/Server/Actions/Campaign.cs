using System.Text.Json.Nodes;
using Stonewake.Rules.Avatars;
using Stonewake.Rules.Campaign;
using Stonewake.Rules.Json;
using Stonewake.Rules.Missions;
using Stonewake.Rules.Prizes;
using Stonewake.Server.Players;

namespace Stonewake.Server.Actions;

/// <summary>Levels of the campaign.</summary>
internal static class Campaign
{
    /// <summary>Nobody fights where he can't be yet.</summary>
    [GameAction("dungeon/start")]
    public static JsonObject? Start(ServerPlayer player, JsonObject arguments)
    {
        if (IsOpen(player, arguments.Text("dungeonDifficultyLevel")))
            Battles.Begin(player, arguments, Find(player, arguments), arguments.Text("dungeonDifficultyLevel"));
        return null;
    }

    /// <summary>The client has rolled the loot. Experience has no text form, so it is worked out here.</summary>
    [GameAction("dungeon/end")]
    public static JsonObject? End(ServerPlayer player, JsonObject arguments)
    {
        Battles.End(player, arguments, Find(player, arguments), arguments.Text("dungeonDifficultyLevel"), "dungeonsDifficultyLevels");
        return null;
    }

    /// <summary>
    /// The experience for the level is still to come. It takes more than the table names; only on the first and the last level one rests at just that.
    /// </summary>
    private static bool IsLevelAhead(ServerPlayer player)
    {
        var (profile, levels) = (player.State("profile"), player.Content.Table<TAvatarProgressionNode>());
        var (level, missing) = (profile.Int("level", 1), levels[profile.Int("level", 1) - 1].XPNeeded - profile.Number("xp"));
        return missing > 0 || missing == 0 && level > 1 && level < levels.Count;
    }

    /// <summary>Only where the whole region is won on that difficulty, and as often as slips and limit allow.</summary>
    [GameAction("dungeon/instant")]
    public static JsonObject? Instant(ServerPlayer player, JsonObject arguments)
    {
        var (sku, times) = (arguments.Text("dungeonDifficultyLevel"), arguments.Int("tickets"));
        if (Find(player, arguments) is not { } dungeon || LevelOf(player, sku) is not var (level, difficulty)
            || !IsWonThroughout(player, level.Region, difficulty)) return null;
        var name = InstantLimits.Difficulties[difficulty];
        if (times < 1 || times > InstantLimits.Left(player, name) || times > player.Purse.Count("instantTicket")) return null;
        player.Purse.Pay(dungeon.Price, times);
        player.Purse.Take("instantTicket", times);
        player.Grant(arguments.Items("rewards"));
        // A level that this experience brings was told before it, and had filled the energy before the price was taken.
        if (IsLevelAhead(player)) player.Purse.Set("energy", Math.Max(player.Purse.Count("energy"), player.Regeneration.Cap("energy")));
        player.Grant([Battles.AvatarXP(player, dungeon.RewardsInstant, PrizePurpose.Default, -1, times)]);
        InstantLimits.Use(player, name, times);
        if (player.Counting.Place(sku) is not { } place) return null;
        player.Counting.Add(MissionCounters.incByDungeon_PVE_SpendCurrencyDungeon(place, "instantTicket", times));
        foreach (var good in ServerContent.Goods(dungeon.Price))
            player.Counting.Add(MissionCounters.incByDungeon_PVE_SpendCurrencyDungeon(place, good.Good, (int)good.Amount * times));
        return null;
    }

    [GameAction("dungeon/unlocktickets")]
    public static JsonObject? UnlockTickets(ServerPlayer player, JsonObject arguments)
    {
        InstantLimits.Unlock(player, arguments.Text("difficulty"));
        return null;
    }

    /// <summary>
    /// After the level before it, on the same difficulty. A region begins when the one
    /// before is won on easy, and on a higher difficulty when it is won on the one below.
    /// </summary>
    private static bool IsOpen(ServerPlayer player, string difficultyLevel)
    {
        if (LevelOf(player, difficultyLevel) is not var (level, difficulty)) return false;
        if (player.Content.Table<CampaignLevel>()[level.Prev] is { } before && player.Content.Table<CampaignRegion>()[before.Region] is not null)
            return IsWon(player, before.Difficulties[difficulty]);
        if (difficulty > 0) return IsWonThroughout(player, level.Region, difficulty - 1);
        return player.Content.Table<CampaignRegion>()[level.Region] is { } region && (region.Prev is "" || IsWonThroughout(player, region.Prev, difficulty));
    }

    private static (CampaignLevel Level, int Difficulty)? LevelOf(ServerPlayer player, string difficultyLevel) =>
        player.Content.Table<CampaignLevel>().FirstOrDefault(level => level.Has(difficultyLevel)) is { } found
            ? (found, found.Difficulties.IndexOf(difficultyLevel))
            : null;

    public static bool IsWonThroughout(ServerPlayer player, string region, int difficulty) =>
        player.Content.Table<CampaignLevel>().Where(level => level.Region == region).All(level => IsWon(player, level.Difficulties[difficulty]));

    /// <summary>New content may have put levels where the player has passed already: they are won, too.</summary>
    public static void FillGaps(ServerPlayer player)
    {
        Fill("dungeonsDifficultyLevels", player.Content.Table<CampaignLevel>());
        Fill("specialDungeonsLevels", player.Content.Table<SpecialLevel>());

        void Fill(string list, IEnumerable<DungeonLevel> levels)
        {
            var won = player.List("pve", list).Select(static level => level.AsText()).ToHashSet();
            foreach (var region in levels.GroupBy(static level => level.Region, static level => level.Difficulties))
            {
                var way = DungeonLevel.Way(region).ToList();
                foreach (var passed in way.Take(way.FindLastIndex(won.Contains))) player.Once("pve", list, passed);
            }
        }
    }

    private static bool IsWon(ServerPlayer player, string difficultyLevel) =>
        difficultyLevel is "" || player.List("pve", "dungeonsDifficultyLevels").Any(won => won.AsText() == difficultyLevel);

    /// <summary>The lessons have easier versions of some levels.</summary>
    private static CampaignFight? Find(ServerPlayer player, JsonObject arguments)
    {
        var (sku, fight) = (arguments.Text("dungeonDifficultyLevel"), player.Content.Table<CampaignFight>()[arguments.Text("dungeonDifficultyLevel")]);
        var easier = arguments.Flag("isTutorial") ? player.Content.Table<TTutorialDifficultyLevel>().FirstOrDefault(easier => easier.DifficultyLevel == sku) : null;
        return easier is null || fight is null ? fight : fight with { Price = easier.Price, Rewards = easier.Rewards };
    }
}

/// <summary>How often a difficulty may be cleared without a fight. A used-up one opens again after some hours, or for a price that grows.</summary>
internal static class InstantLimits
{
    /// <summary>In the order of the levels' own.</summary>
    public static readonly string[] Difficulties = ["easy", "medium", "hard"];

    private const long Grace = TimeSpan.MillisecondsPerMinute;

    public static JsonObject Status(ServerPlayer player) =>
        new(Difficulties.Select(name => KeyValuePair.Create<string, JsonNode?>(name, Of(player, name).DeepClone())));

    public static int Left(ServerPlayer player, string difficulty) => (Limit(player, difficulty)?.Max ?? 0) - Of(player, difficulty).Int("spentTickets");

    public static void Use(ServerPlayer player, string difficulty, int times)
    {
        if (Limit(player, difficulty) is not { } limit) return;
        var state = Of(player, difficulty);
        state["spentTickets"] = state.Int("spentTickets") + times;
        if (state.Int("spentTickets") < limit.Max) return;
        if (state.Long("dateNextUse") < player.Now) state["spentHc"] = new JsonArray();
        state["dateNextUse"] = player.Now + (long)(limit.Hour * TimeSpan.MillisecondsPerHour);
    }

    public static void Unlock(ServerPlayer player, string difficulty)
    {
        if (Limit(player, difficulty) is not { } limit) return;
        var state = Of(player, difficulty);
        var paid = (JsonArray)state["spentHc"]!;
        var price = paid.Count == 0 ? limit.ResetPriceHc : paid[^1].AsInt() * limit.ResetPriceMultiplier;
        player.Spend("hc", price);
        paid.Add(price);
        state["spentTickets"] = 0;
    }

    /// <summary>Whoever waits for the last second is not refused because his message was quicker than the one before.</summary>
    private static JsonObject Of(ServerPlayer player, string difficulty)
    {
        var all = player.State("tickets");
        if (all[difficulty] is not JsonObject state)
            all[difficulty] = state = new JsonObject { ["spentTickets"] = 0, ["dateNextUse"] = 0, ["spentHc"] = new JsonArray() };
        var limit = Limit(player, difficulty);
        if (state.Int("spentTickets") >= (limit?.Max ?? 0) && Calendar.Left(state, "dateNextUse", player, (limit?.Hour ?? 0) / 24) < Grace)
            state["spentTickets"] = 0;
        return state;
    }

    private static TInstantTicketLimitation? Limit(ServerPlayer player, string difficulty) =>
        player.Content.Table<TInstantTicketLimitation>().FirstOrDefault(row => row.Difficulty == difficulty);
}
