using System.Text.Json.Nodes;
using Stonewake.Rules.Campaign;
using Stonewake.Rules.Creatures;
using Stonewake.Rules.Economy;
using Stonewake.Rules.Json;
using Stonewake.Rules.Missions;
using Stonewake.Server.Actions;

namespace Stonewake.Server.Players;

/// <summary>Counts for missions what the client counts too; it never sends its counts. What content does not know is not counted.</summary>
internal sealed class Counting(ServerPlayer player)
{
    private static readonly string[] Groups = ["achievements", "dailyMissions"], Periods = ["dailyMissions", "weeklyMissions", "monthlyMissions"];

    private readonly Dictionary<string, BattlePlace?> places = [];

    private ServerContent Content => player.Content;

    public void Add(in Progress progress)
    {
        Add(progress, Groups);
        Events.Count(player, progress, player.LastSeen);
        AddToTasks(progress);
        player.Halls.Count(progress);
    }

    /// <summary>Counts once a day, in the missions of that day and in events.</summary>
    public void Visit()
    {
        Add(new("dailyConnection"), ["dailyMissions"]);
        Events.Count(player, new("dailyConnectionInEvent"), player.UtcNow);
    }

    /// <summary>Some places beside the campaign are won once a day, a week or a month.</summary>
    public void Completed(BattlePlace place) => Add(new("completeDungeon", "pve", place.Type, place.Region, place.DifficultyLevel), Periods);

    public void Creature(string sku, Func<CreatureKind, CreatureRow, Progress> what)
    {
        if (Content.Creature(sku) is { } row) Add(what(new(row.Sku, row.Element, row.Class, row.MagicHouseSku, row.CreatureType), row));
    }

    public void Rune(string sku, Func<RuneKind, Progress> what)
    {
        if (Content.Rune(sku) is { } row) Add(what(new(row.Type, row.Shape, row.Rarity, row.MainStat)));
    }

    /// <summary>Where a difficulty level is fought. Regions that are offered to nobody do not count.</summary>
    public BattlePlace? Place(string difficultyLevel)
    {
        if (!places.TryGetValue(difficultyLevel, out var place)) places[difficultyLevel] = place = FindPlace(difficultyLevel);
        return place;
    }

    /// <summary>The part of a price that missions count.</summary>
    public void Spent(string price, string good)
    {
        foreach (var paid in ServerContent.Goods(price).Where(paid => paid.Good == good)) Add(MissionCounters.incSpendCurrency(good, paid.Amount));
    }

    /// <summary>A good that was granted.</summary>
    public void Obtained(string good, string sku, int amount, BattlePlace? battle = null)
    {
        Add(MissionCounters.incObtainedCurrenciesNode(NameOf(good, sku), amount));
        if (good == "creature") Creature(sku, static (creature, _) => MissionCounters.incElementClassNode("obtainCreature", creature));
        if (good == "rune") Rune(sku, static rune => MissionCounters.incTypeRarityNode("obtainRune", rune));
        if (battle is not { } place) return;
        Add(MissionCounters.incByDungeon_PVE_ObtainCurrencyDungeon(place, NameOf(good, sku), amount));
        if (good == "creature") Creature(sku, (creature, _) => MissionCounters.incByDungeon_ObtainCreature(place, creature.Sku));
        if (good == "rune") Rune(sku, rune => MissionCounters.incByDungeon_ObtainRune(place, rune));
    }

    /// <summary>The enemies that fell in a battle.</summary>
    public void Killed(JsonArray? enemies, BattlePlace? battle)
    {
        if (battle is not { } place) return;
        foreach (var kind in Kinds(enemies))
        {
            Add(MissionCounters.incKillCreaturePVE(place.Region, kind));
            Add(MissionCounters.incByDungeon_KillCreature(place, kind));
        }
    }

    /// <summary>The enemies that fell in a contest.</summary>
    public void KilledInArena(JsonArray? enemies)
    {
        foreach (var kind in Kinds(enemies)) Add(MissionCounters.incKillCreaturePVP(kind));
    }

    private IEnumerable<string> Kinds(JsonArray? enemies) =>
        (enemies ?? []).Select(enemy => Content.Table<EnemyRow>()[enemy.AsText()]?.CreatureType).OfType<string>();

    private void Add(in Progress progress, string[] groups)
    {
        foreach (var group in groups) progress.AddTo(TreeOf(player.State(group)));
    }

    /// <summary>Tasks of the current chapter that are not claimed.</summary>
    private void AddToTasks(in Progress progress)
    {
        var state = player.State("bubbles");
        var chapter = state.Text("currentChapter");
        if (chapter.Length == 0) return;
        var tasks = state.EnsureMembers("tasksProgress");
        var claimed = state.Members("completedTasks").Items(chapter) ?? [];
        var open = Content.Table<BubbleTask>().Chain(chapter).Select(static task => task.Sku).Where(sku => !claimed.Any(done => done.AsText() == sku));
        foreach (var task in open.TakersOf(progress, sku => Open(sku, tasks.Members(sku).At("progress"))).ToArray())
            progress.AddTo(TreeOf(tasks.EnsureMembers(task)));

        IEnumerable<(MissionCount, int)> Open(string task, JsonNode? tree) => Content.Table<BubbleMission>()
            .Where(mission => mission.Group == task)
            .Select(mission => Content.CountOf(mission.Goal))
            .OfType<MissionCount>()
            .Select(mission => (mission, mission.Count(tree, new MissionPlayer(player)))).Where(static open => open.Item2 < open.mission.Total);
    }

    private static JsonObject TreeOf(JsonObject state) => state.EnsureMembers("progress");

    /// <summary>
    /// Some goods are described by a general name and a sku, but counted by a name of their own. With guild potions it is the other way round.
    /// </summary>
    private string NameOf(string good, string sku)
    {
        if (Content.Table<GuildPotion>().Any(potion => potion.Name == good)) return "guildPotion";
        if (good != "evolutionItem" || Content.Table<EvolutionItem>()[sku] is not { } item) return good;
        return $"{item.Size}{char.ToUpperInvariant(item.Type[0])}{item.Type[1..]}EvolutionItem";
    }

    private BattlePlace? FindPlace(string difficultyLevel)
    {
        if (Content.Table<CampaignLevel>().FirstOrDefault(level => level.Has(difficultyLevel)) is { } level)
            return In("dungeon", Content.Table<CampaignRegion>()[level.Region]);
        return Content.Table<SpecialLevel>().FirstOrDefault(level => level.DifficultyLevel == difficultyLevel) is { } special
            ? In("specialDungeon", Content.Table<SpecialRegion>()[special.Region])
            : null;

        BattlePlace? In(string type, Region? region) => region is { InGame: true } ? new(type, region.Sku, difficultyLevel) : null;
    }
}
