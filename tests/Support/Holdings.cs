/*
 * Writes the state of the game's managers down as text, so that two moments can be compared key by
 * key. Now reads the singletons of this process, so it must be called while they hold the state
 * that is wanted, and the result does not change with them afterwards. Differences takes two such
 * snapshots and gives a line for each key whose texts differ, with "-" for a key that one side
 * lacks; equal snapshots give an empty text.
 */
using System.Globalization;

namespace Stonewake.Tests;

/// <summary>Everything that the player has, a line for each thing, to compare two moments.</summary>
public static class Holdings
{
    /// <summary>
    /// Numbers are rounded and lists mostly sorted before they are written, since each difference
    /// in the text counts as a difference in what the player has.
    /// </summary>
    public static SortedDictionary<string, string> Now()
    {
        var all = new SortedDictionary<string, string>(StringComparer.Ordinal);
        // Stops before E_COUNT, whereas the loop over key sizes below includes its last value.
        for (var type = Currency.eType.E_SOFT; type < Currency.eType.E_COUNT; type++) Add(type.ToString(), PlayerProfile.Instance.getCurrency(type));
        foreach (var sku in EvolveItemsManager.Instance.Skus) Add(sku, EvolveItemsManager.Instance.countObtainedItem(sku));
        foreach (var sku in PotionsManager.Instance.Skus) Add(sku, PotionsManager.Instance.countObtained(sku));
        foreach (var sku in GatchaManager.Instance.ChestsSkus) Add(sku, GatchaManager.Instance.countObtainedChest(sku));
        foreach (var sku in GatchaManager.Instance.StonesSkus) Add(sku, GatchaManager.Instance.countObtainedStone(sku, false));
        foreach (var sku in GatchaManager.Instance.StonePartsSkus) Add(sku, GatchaManager.Instance.countObtainedStonePart(sku));
        foreach (var sku in GatchaManager.Instance.JokerGatchaSkus) Add(sku, GatchaManager.Instance.getNumObtainedJoker(sku));
        for (var size = GatchaManager.eRewardSize.E_SMALL; size <= GatchaManager.eRewardSize.E_DARK; size++)
            Add("key " + size, GatchaManager.Instance.obtainedKeys(size));
        Add("books", EvolveItemsManager.Instance.ObtainedBook);
        Add("light books", EvolveItemsManager.Instance.ObtainedLightBook);
        Add("dark books", EvolveItemsManager.Instance.ObtainedDarkBook);

        // Experience is written without decimals, so fractions do not count. Spells and runes stay
        // in the order in which the creature gives them, so a changed order does show.
        foreach (var creature in CreatureManager.Instance.Obtained.items())
            all["creature " + creature.ID] = string.Create(CultureInfo.InvariantCulture,
                $"{creature.Sku} rank {creature.Rank} level {creature.Level} xp {creature.XP:0} heroic {creature.HeroicRank} {creature.HeroicStat} skin {creature.SkinSku} favourite {creature.IsFavorite} spells {string.Join(',', creature.AllSpells().Select(spell => spell.Level))} runes {string.Join(',', creature.getNonEmptyRunes())}");
        // The stats are sorted as finished texts, so their order in the rune does not matter. Each
        // is formatted with the invariant culture by itself, because the outer call no longer
        // reaches into a text that is already made. With three decimals, 0.12 and 0.1200001 are
        // the same.
        foreach (var (id, rune) in RuneManager.Instance.Obtained)
            all["rune " + id] = string.Create(CultureInfo.InvariantCulture,
                $"{rune.Sku} level {rune.Level} seed {rune.seed} stats {string.Join(' ', rune.SecondaryStats.Select(stat => string.Create(CultureInfo.InvariantCulture, $"{stat.Stat}:{stat.Value:0.###}")).Order())}");

        Add("avatar level", AvatarManager.Instance.Level);
        Add("avatar xp", AvatarManager.Instance.XP);
        all["house"] = $"{AvatarManager.Instance.HouseSku} last spells {AvatarManager.Instance.countLastNode()}";
        all["won"] = string.Join(',', LevelManager.Instance.DifficultyLevelsCompleted.Order());
        var missions = MissionsManager.Instance;
        // After the last chapter the game goes on naming its last task.
        all["bubbles"] =
            $"{missions.getCurrentBubbleChapterSku()} {(missions.getCurrentBubbleChapterSku().Length > 0 ? missions.getCurrentBubbleTaskSku() : "")} {string.Join(',', missions.ClaimedBubbleTasks.Concat(missions.ClaimedBubbleGauges).Order())}";
        all["skins"] = string.Join(',', SkinsManager.Instance.ObtainedSkins.Order());
        AddTree("achievements", MissionsManager.Instance.AchievementsProgress);
        AddTree("today", MissionsManager.Instance.DailyProgress);
        return all;

        // At most two decimals and no trailing zeros: 1500 gives "1500" and 2.50 gives "2.5". A
        // name that comes twice keeps only its last amount.
        void Add(string name, double amount) => all[name] = amount.ToString("0.##", CultureInfo.InvariantCulture);

        // Flattens the tree into one line for each leaf: {"a":{"b":3}} under "today" becomes
        // "today/a/b" with "3". A null leaf is kept as an empty text, but an empty branch leaves
        // no line at all.
        void AddTree(string path, System.Text.Json.Nodes.JsonObject tree)
        {
            // Only the server counts what is won once a day.
            foreach (var (key, value) in tree.Where(static branch => branch.Key != "completeDungeon"))
                if (value is System.Text.Json.Nodes.JsonObject branch) AddTree($"{path}/{key}", branch);
                else all[$"{path}/{key}"] = value?.ToJsonString() ?? "";
        }
    }

    /// <summary>What is not the same, for people to read.</summary>
    public static string Differences(SortedDictionary<string, string> client, SortedDictionary<string, string> server) => string.Join('\n',
        client.Keys.Union(server.Keys).Where(key => client.GetValueOrDefault(key, "-") != server.GetValueOrDefault(key, "-"))
            .Select(key => $"{key}: the client had {client.GetValueOrDefault(key, "-")}, the server says {server.GetValueOrDefault(key, "-")}"));
}
