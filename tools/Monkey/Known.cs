using System.Collections;
using System.Reflection;
using Microsoft.Data.Sqlite;
using Stonewake.Engine.Ui;
using Stonewake.Rules.Economy;

namespace Stonewake.Monkeys;

/// <summary>The few things that the game itself has to tell: they cannot be seen.</summary>
internal static class Known
{
    /// <summary>Who asks for a manager too early makes it himself.</summary>
    public static bool IsUp(World world) => world.Roots.Any(static root => root.Get<ManagerGameFlow>().Exists());

    /// <summary>Everything that is open has what it shows.</summary>
    public static bool IsLoaded(World world) =>
        !world.Service<CanvasList>().Canvases.Any(static canvas => canvas.Node.Parent is null
            && canvas.Node.Children.Any(static child => child.Owner.ActiveSelf && child.Owner.Get<UIBase>() is { IsFullyLoaded: false }));

    /// <summary>
    /// What can be pressed in vain: places without a glyph, the choice that holds already,
    /// votes before their level, settings that are as they were, and what is to be held.
    /// </summary>
    public static IReadOnlyList<string> Quiet { get; } =
    [
        "ScreenCharacterRunes/RightPanel/Slot", "/Difficulties/ButtonDifficulty", "PopupSpellUpgradeSelection/Body/Selection",
        "/ListWikiItem", "QualitySetting/ButtonReset", "RightPanel/Row/SkillIcon"
    ];

    public static string State => ManagerGameFlow.getThis().CurrentState.ToString();

    /// <summary>Whoever has something open closes it first. In the guild hall there is little to do for somebody without a guild.</summary>
    public static bool Go(string state)
    {
        var (place, guilds) = (Enum.Parse<ManagerGameFlow.eGameState>(state), ManagerGuilds.getThis());
        if (PopupManager.Instance.PopupsOpen) return false;
        if (place == ManagerGameFlow.eGameState.E_GUILDS_MAIN && guilds is { IsInitialized: true, IsIdle: true, UserGuildId: "" }
            && guilds.LastSuggestedGuildIds.Find(id => guilds.getGuild(id) is { m_bPublic: true } guild && guilds.isGuildAvailable(guild)) is { } open)
            guilds.joinToGuild(open, static () => { }, static _ => { });
        return ManagerGameFlow.getThis().changeState(place);
    }

    public static string[] AllStates => Enum.GetNames<ManagerGameFlow.eGameState>();
    public static bool HasSession => GameSessionManager.SharedInstance.IsLogged();
    public static bool IsSettled => ManagerGameFlow.getThis().finishedPendingActions();
    public static void Flush() => GameSessionManager.SharedInstance.FlushAllGamePlayActions();

    /// <summary>Everything that the player has, as numbers to compare.</summary>
    public static SortedDictionary<string, double> Holdings()
    {
        var all = new SortedDictionary<string, double>(StringComparer.Ordinal);
        for (var type = Currency.eType.E_SOFT; type < Currency.eType.E_COUNT; type++)
            if (type is not (Currency.eType.E_REAL or Currency.eType.E_MAP_DETAIL)) all["balance " + type] = PlayerProfile.Instance.getCurrency(type);
        all["avatar level"] = AvatarManager.Instance.Level;
        all["avatar experience"] = AvatarManager.Instance.XP;
        foreach (var (id, rune) in RuneManager.Instance.Obtained) all[$"rune {id} {rune.Sku}, level"] = rune.Level;
        foreach (var level in LevelManager.Instance.DifficultyLevelsCompleted) all["won " + level] = 1;
        foreach (var sku in EvolveItemsManager.Instance.Skus) all["evolveItems " + sku] = EvolveItemsManager.Instance.countObtainedItem(sku);
        foreach (var sku in PotionsManager.Instance.Skus) all["potions " + sku] = PotionsManager.Instance.countObtained(sku);
        foreach (var sku in GuildPotionsManager.Instance.Skus) all["guildPotions " + sku] = GuildPotionsManager.Instance.countObtainedPotions(sku);
        var stones = GatchaManager.Instance;
        foreach (var sku in stones.ChestsSkus) all["gatchas " + sku] = stones.countObtainedChest(sku);
        foreach (var sku in stones.StonesSkus) all["gatchas " + sku] = stones.countObtainedStone(sku, checkNotElemental: false);
        foreach (var sku in stones.StonePartsSkus) all["gatchaCreatureParts " + sku] = stones.countObtainedStonePart(sku);
        foreach (var sku in stones.JokerGatchaSkus)
            (all["joker " + sku], all["jokerParts " + sku]) = (stones.getNumObtainedJoker(sku), stones.getNumObtainedJokerPart(sku));
        foreach (var size in Enum.GetValues<GatchaManager.eRewardSize>())
            if (GatchaManager.keyEnumToStr(size) is var key && GatchaManager.keyStrToEnum(key) == size) all["keys " + key] = stones.obtainedKeys(size);
        foreach (var sku in ExclusiveStonesManager.Instance.Skus)
            (all["exclusiveStones " + sku], all["exclusiveStoneParts " + sku]) = (ExclusiveStonesManager.Instance.getObtainedExclusive(sku),
                ExclusiveStonesManager.Instance.getObtainedExclusivePart(sku));
        foreach (var creature in CreatureManager.Instance.Obtained.items())
        {
            all[$"creature {creature.ID} {creature.Sku}, level"] = creature.Level;
            all[$"creature {creature.ID} {creature.Sku}, rank"] = creature.Rank;
        }
        return all;
    }

    /// <summary>The same things as far as the server has them in its file, without those that come back by themselves.</summary>
    public static SortedDictionary<string, double> Stored(string file)
    {
        var all = new SortedDictionary<string, double>(StringComparer.Ordinal);
        using var connection = new SqliteConnection(new SqliteConnectionStringBuilder { DataSource = file, Mode = SqliteOpenMode.ReadOnly, Pooling = false }
            .ToString());
        connection.Open();
        using var command = connection.CreateCommand();
        command.CommandText = "SELECT kind, id, json FROM document WHERE uid = $0 AND (kind IN ('creature', 'rune') OR kind = 'state' AND id = 'profile')";
        command.Parameters.AddWithValue("$0", long.Parse(GameSessionManager.SharedInstance.GetUID()));
        using var reader = command.ExecuteReader();
        while (reader.Read())
        {
            var (kind, id, json) = (reader.GetString(0), reader.GetString(1), JsonNode.Parse(reader.GetString(2)));
            if (kind == "rune") all[$"rune {id} {json.Text("sku")}, level"] = json.Number("level");
            else if (kind == "creature")
            {
                all[$"creature {id} {json.Text("sku")}, level"] = json.Number("level");
                all[$"creature {id} {json.Text("sku")}, rank"] = json.Number("rank");
            }
            else
            {
                foreach (var good in GoodNames.Balances.Where(static good => good is not ("energy" or "pvpEnergy")))
                    all["balance " + Currency.nameStrToEnum(good)] = json.Number(GoodNames.KeyOf(good));
                foreach (var group in (string[])
                [
                    "evolveItems", "potions", "guildPotions", "gatchas", "gatchaCreatureParts",
                    "joker", "jokerParts", "keys", "exclusiveStones", "exclusiveStoneParts"
                ])
                    foreach (var (sku, amount) in json.Members(group) ?? []) all[$"{group} {sku}"] = amount.AsNumber();
                foreach (var (good, amount) in json.Members("heroic") ?? []) all["balance " + Currency.nameStrToEnum(good)] = amount.AsNumber();
                all["avatar level"] = json.Number("level");
            }
        }
        return all;
    }

    /// <summary>The actions on their way to the server, oldest first.</summary>
    public static List<string> Sent()
    {
        var session = GameSessionManager.SharedInstance;
        var sent = new List<string>();
        foreach (var batch in Hidden(Hidden(session, "unconfirmed"), "batches") as IEnumerable ?? Array.Empty<object>())
            foreach (var action in (batch.GetType().GetProperty("Body")!.GetValue(batch) as JsonObject).Items("args") ?? [])
                sent.Add($"{action.Text("action")} {action.At("args")?.ToJsonString()}");
        foreach (var action in Hidden(session, "m_kGamePlayActionsStack") as IEnumerable ?? Array.Empty<object>())
            sent.Add(
                $"{action.GetType().GetProperty("Action")!.GetValue(action)} {(action.GetType().GetProperty("Arguments")!.GetValue(action) as JsonObject)?.ToJsonString()}");
        return sent;
    }

    private static object? Hidden(object? of, string name) => of?.GetType().GetField(name, BindingFlags.Instance | BindingFlags.NonPublic)?.GetValue(of);
}
