using System.Text.Json.Nodes;
using Stonewake.Rules.Json;
using Stonewake.Rules.Missions;

namespace Stonewake.Server.Players;

/// <summary>The player as missions see him.</summary>
internal sealed class MissionPlayer(ServerPlayer player) : IMissionPlayer
{
    public int AvatarLevel => player.Level;
    public string House => player.State("avatar").Text("magicHouse");
    public string Guild => player.State("player").Text("guildId");
    public JsonObject Streaks => player.State("pve").Members("currentWinStreak") ?? [];
    public int ArenaStreak => player.State("pvp").Int("currentWinStreak");

    public bool HasWon(string difficultyLevel) =>
        ((string[])["dungeonsDifficultyLevels", "specialDungeonsLevels"]).Any(list => player.List("pve", list).Any(won => won.AsText() == difficultyLevel));

    public IEnumerable<string> Runes => player.Documents.All("rune").Select(static rune => rune.Value.Text("sku"));

    public IEnumerable<RuneWearer> Creatures
    {
        get
        {
            var runes = player.Documents.All("rune")
                .Where(static rune => rune.Value.Has("creature"))
                .ToLookup(static rune => rune.Value.Text("creature"), static rune => rune.Value);
            return player.Documents.All("creature").Select(creature => Wearer(creature.Value, runes[creature.Key]));
        }
    }

    public RuneWearer WearerOf(string creature) =>
        Wearer(player.Creature(creature), player.Documents.All("rune").Select(static rune => rune.Value).Where(rune => rune.Text("creature") == creature));

    private RuneWearer Wearer(JsonNode? creature, IEnumerable<JsonNode> runes) => new(player.Content.Creature(creature.Text("sku"))?.Class ?? "",
        [.. runes.Select(rune => (
            player.Content.Rune(rune.Text("sku")) is { } row ? new RuneKind(row.Type, row.Shape, row.Rarity, row.MainStat) : default, rune.Int("level", 1)))]);
}
