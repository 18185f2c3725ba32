using System.Text.Json.Nodes;
using Stonewake.Rules.Prizes;

namespace Stonewake.Server.Players;

/// <summary>Somebody who has a little of everything, so that every screen has something to show. Always the same.</summary>
internal static class RichPlayer
{
    private const int Level = 30, Amount = 50_000, Helpers = 6, Glyphs = 90, RegionsWon = 3;

    public static void Fill(ServerPlayer player)
    {
        var content = player.Content;
        player.State("profile")["level"] = Level;
        player.State("profile")["xp"] = content.Rows("avatarProgression").ElementAt(Level - 1).GetAsInt("xpNeeded");
        foreach (var good in PrizeFormula.GoodWords.Where(good => Goods.Find(good, "", content) is not null)) player.Purse.Set(good, Amount);
        foreach (var good in (string[])["energy", "pvpEnergy", "exclusiveTicket"]) player.Purse.Set(good, player.Regeneration.Cap(good));
        player.State("avatar")["magicHouse"] = content.Rows("magicHouses").First().sku;

        foreach (var (number, creature) in content.Creatures.Where(static row => row.GetAsBool("playable")).Index())
        {
            var stars = Math.Max(creature.GetAsInt("rank"), 1 + number % 5);
            var rank = content.Ranks.getRank(stars)!;
            var level = 1 + number % rank.MaxLevelByRank;
            player.AddCreature(creature.sku, 0, new() { ["rank"] = stars, ["level"] = level, ["xp"] = rank.getMaxXPForLevel(level) });
            for (var helper = 0; helper < Helpers && creature.GetAsInt("rank") == 1; helper++) player.AddCreature(creature.sku, 0);
        }
        var dice = new Random(1);
        foreach (var rune in content.Runes.Where(static (_, number) => number % 2 == 0).Take(Glyphs))
            player.AddRune(rune.sku, 0, dice.Next(10_000_000), content.RollStats(rune, dice.Next));

        var regions = content.Rows("regions").Take(RegionsWon).Select(static region => region.sku).ToHashSet();
        foreach (var level in content.Rows("levels").Where(level => regions.Contains(level.Get("region")))) player.Once("pve", "dungeonsDifficultyLevels", level.Get("easyLevel"));
        foreach (var step in content.Rows("tutorial")) player.Once("tutorial", "groups", step.Get("group"));
    }
}
