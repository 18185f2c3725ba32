using Stonewake.Rules.Avatars;
using Stonewake.Rules.Campaign;
using Stonewake.Rules.Creatures;
using Stonewake.Rules.Prizes;
using Stonewake.Rules.Runes;
using Stonewake.Rules.Tutorial;
using Stonewake.Server.Actions;

namespace Stonewake.Server.Players;

/// <summary>Somebody who has a little of everything, so that every screen has something to show. Always the same.</summary>
internal static class RichPlayer
{
    private const int Level = 30, Amount = 50_000, Helpers = 6, Glyphs = 90, RegionsWon = 3, Stamps = 620;

    public static void Fill(ServerPlayer player)
    {
        var content = player.Content;
        player.State("profile")["level"] = Level;
        player.State("profile")["xp"] = content.Table<TAvatarProgressionNode>()[Level - 1].XPNeeded + 1;
        foreach (var good in PrizeFormulaParser.GoodWords.Where(good => Goods.Find(good, "", content) is not null)) player.Purse.Set(good, Amount);
        foreach (var good in (string[])["energy", "pvpEnergy", "exclusiveTicket"]) player.Purse.Set(good, player.Regeneration.Cap(good));
        Season.Now(player);
        player.Purse.Set("battleToken", Stamps);
        player.State("avatar")["magicHouse"] = content.Table<MagicHouse>()[0].Sku;

        foreach (var (number, creature) in content.Creatures.Where(static row => row.Playable).Index())
        {
            var stars = Math.Max(creature.Rank, 1 + number % 5);
            var rank = content.Ranks.getRank(stars)!;
            var level = 1 + number % rank.MaxLevelByRank;
            player.AddCreature(creature.Sku, 0, new() { ["rank"] = stars, ["level"] = level, ["xp"] = rank.getMaxXPForLevel(level) });
            for (var helper = 0; helper < Helpers && creature.Rank == 1; helper++) player.AddCreature(creature.Sku, 0);
        }
        var dice = new Random(1);
        foreach (var rune in content.Table<RuneRow>().Where(static (_, number) => number % 5 == 0).Take(Glyphs))
            player.AddRune(rune.Sku, 0, dice.Next(10_000_000), content.RollStats(rune, dice.Next));

        player.State("idle")["lastCollect"] = player.Now - (long)TimeSpan.FromHours(8.4).TotalMilliseconds;
        foreach (var good in (string[])["energy", "hc", "mediumGatchaStone", "bigPotion", "energy", "smallKey", "sc"]) Letters.Add(player, "norv", good, 5);

        var regions = content.Table<CampaignRegion>().Take(RegionsWon).Select(static region => region.Sku).ToHashSet();
        foreach (var level in content.Table<CampaignLevel>().Where(level => regions.Contains(level.Region)))
            player.Once("pve", "dungeonsDifficultyLevels", level.EasyLevel);
        foreach (var step in content.Table<TutorialStep>()) player.Once("tutorial", "groups", step.Group);
    }
}
