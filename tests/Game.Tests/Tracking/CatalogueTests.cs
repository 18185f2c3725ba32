using System.Reflection;
using Stonewake.Rules.Guilds;

namespace Stonewake.Game.Tests.Tracking;

public sealed class CatalogueTests
{
    /// <summary>A value whose type or name the definition does not know would be missing in the record, and nobody would notice.</summary>
    [Fact]
    public void Every_sender_fits_the_definition_of_its_event()
    {
        using var game = new PlayedGame(rich: true);
        game.LogIn();
        GDPRManager.SharedInstance.SetUserConsentGiven(true, false);
        // Some are told only if the player-id service wants them.
        ServerManager.SharedInstance.GetServerAuthBConfig()!["config"]!["useVEXO"] = true;
        ZephraSettings.Current!.m_strVEXOApplicationID = "id";
        TrackingStatesManager.Instance.TrackCustomPlayerContentDownload(default, 1);
        ManagerVEXO.getThis().Initialize();
        game.RunUntil(static () => ManagerVEXO.CanTrack);
        Join(game);
        Lose(game);
        var things = new Dictionary<string, string>
        {
            ["creatureId"] = CreatureManager.Instance.Obtained.items().First().ID,
            ["creatureSku"] = CreatureManager.Instance.Obtained.items().First().Sku,
            ["runeSku"] = RuneManager.Instance.Obtained.Keys.First(),
            ["sku"] = ShopManager.Instance.RealShopSkus[0],
            ["skinId"] = SkinsManager.Instance.getSkinsPerCreatureSku(SkinsManager.Instance.getSkinneableSkus()[0])[0],
            ["missionSku"] = ManagerLiveEvents.getThis().EventIds.First() + "#0#0",
        };
        foreach (var sender in typeof(TrackingStatesManager).GetMethods(BindingFlags.Instance | BindingFlags.Public)
            .Where(static method => method.Name.StartsWith("Track", StringComparison.Ordinal) && method.Name != "TrackEndSessionEvent"))
            sender.Invoke(TrackingStatesManager.Instance, [.. sender.GetParameters().Select(Argument)]);
        Guilds.Guild!.m_kGameGuildData["minLeague"] = 1;
        TrackingStatesManager.Instance.TrackGuildCreateEdit(create: true);
        TrackingStatesManager.Instance.SendEndBattleEvents(TrackingStatesManager.eBattleResult.Victory, TrackingStatesManager.eBattleType.E_PVP);
        TrackingStatesManager.Instance.TrackEndSessionEvent();
        TrackingManager.SharedInstance.Settle();
        Assert.Equal("", string.Join('\n', game.Messages.Where(static message => message.Contains("does not take") || message.Contains("is not defined"))));
        var events = JsonNode.Parse(File.ReadAllText(Directory.GetFiles(game.Folder, "TrackingLog*.json", SearchOption.AllDirectories).Single())).Items("l")!;
        Assert.Equal(TranslationsManager.Instance.get(PVPManager.getLeagueByGroup(1)!.LeagueGroupNameTID),
            events.Single(static happened => happened.Text("e") == "STWK_GUILD_CREATE").At("p").Text("League_Require"));
        var told = events.Select(static happened => happened.Text("e")).ToHashSet();
        var defined = JsonNode.Parse(game.World.Assets.LoadText("Tracking/TrackingEvents")!).Members("TrackingEvents")!.Select(static entry => entry.Key);
        // They need a raid, a lesson that was left, and an experiment.
        Assert.Equal(["STWK_RAID_BATTLE", "STWK_MAIN_TUTO_FAILED_STEP", "STWK_AB_TEST", "custom.gameplay.raidbattle"], defined.Except(told));

        object? Argument(ParameterInfo parameter) => parameter.ParameterType switch
        {
            _ when parameter.Name == "guildId" => parameter.ParameterType == typeof(int) ? int.Parse(Guilds.UserGuildId) : Guilds.UserGuildId,
            var type when type == typeof(string) => things.GetValueOrDefault(parameter.Name!, "something"),
            var type when type == typeof(GuildQuestInstance) => new GuildQuestInstance(),
            var type when type.IsValueType => Activator.CreateInstance(type),
            _ => null,
        };
    }

    private static ManagerGuilds Guilds => ManagerGuilds.getThis();

    internal static void Join(PlayedGame game)
    {
        game.RunUntil(static () => Guilds.IsInitialized && Guilds.IsIdle);
        Guilds.searchGuildsByName("kettles", static () => { }, static _ => { });
        game.RunUntil(static () => Guilds.LastSearchedGuildIds.Count > 0 && Guilds.IsIdle);
        Guilds.joinToGuild(Guilds.LastSearchedGuildIds[0], static () => { }, static _ => { });
        game.RunUntil(static () => Guilds.IsIdle && Guilds.Guild is not null);
    }

    private static void Lose(PlayedGame game)
    {
        var level = LevelManager.Instance.InGameRegions.First().Levels.First();
        game.Go(ManagerGameFlow.eGameState.E_MAP);
        game.Go(ManagerGameFlow.eGameState.E_MAP_DETAIL, level.Region);
        game.Go(ManagerGameFlow.eGameState.E_TEAM_SELECTION, level.Sku, level.DifficultyLevels[0]);
        game.RunUntil(static () => ScreenManager.Instance.exists("CharacterSelection"));
        var selection = ScreenManager.Instance.get<ScreenCharacterSelection>("CharacterSelection")!;
        if (selection.CountSelected == 0)
        {
            game.RunUntil(() => selection.getFirstSelectableGO().Exists());
            game.Run(0.5);
            game.Tap(selection.getFirstSelectableGO()!);
        }
        game.Tap("Start");
        game.RunUntil(static () => Scene.Current is { IsAllysTurn: true });
        foreach (var unit in Scene.Current!.Units(false).ToArray()) unit.die();
        game.RunUntil(static () => PopupManager.Instance.PopupsOpen);
    }
}
