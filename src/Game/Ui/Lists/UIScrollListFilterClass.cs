using System.Runtime.CompilerServices;

namespace Stonewake.Game.Ui.Lists;

/// <summary>The catalogue of all lists. Each entry has a content of its own.</summary>
/// <param name="Content">What the list shows.</param>
public sealed record UIScrollListFilterClass(IUIScrollListFilterType Content)
{
    private sealed class Empty : IUIScrollListFilterType
    {
        protected override IEnumerable<Wait?> Fill(ScrollBox box) => [];
    }

    /// <summary>Name and picture of its tab, where a list has tabs.</summary>
    public string TitleTID { get; init; } = "";
    public string Icon { get; init; } = "";

    public static IUIScrollListFilterType getUpFilter(UIScrollListFilterClass entry) => entry.Content;

    /// <summary>The player's creatures.</summary>
    public static UIScrollListFilterClass idObtainedAll(bool blockOnMission, bool inverse, CreatureStats.eMode mode, UIScrollListFilterTypeCreature.eScreenFilter screen, List<string>? excluded, ICreatureFilter? levelFilter) =>
        new(new UIScrollListFilterTypeCreatureAll(blockOnMission, inverse, onlyObtained: true, mode, screen, excluded, levelFilter));

    /// <summary>Material of one element.</summary>
    public static UIScrollListFilterClass idObtainedCreatureElement(string element, bool blockOnMission, bool inverse, CreatureStats.eMode mode, UIScrollListFilterTypeCreature.eScreenFilter screen, List<string>? excluded) =>
        new(new UIScrollListFilterTypeCreatureElement(element, blockOnMission, inverse, onlyObtained: true, mode, screen, excluded));

    /// <summary>Material of one rank.</summary>
    public static UIScrollListFilterClass idObtainedCreatureRank(int rank, bool blockOnMission, bool inverse, CreatureStats.eMode mode, UIScrollListFilterTypeCreature.eScreenFilter screen, List<string>? excluded, ICreatureFilter? levelFilter) =>
        new(new UIScrollListFilterTypeCreatureRank(rank, blockOnMission, inverse, onlyObtained: true, mode, screen, excluded, levelFilter));

    /// <summary>What a sale or a claim has brought.</summary>
    public static UIScrollListFilterClass idSellCreaturesLoot(SceneObject? tooltipAnchor) => new(new UIScrollListFilterTypeSellCreaturesLoot(tooltipAnchor));

    // Each of these gets its own parameters, and its content, with the feature that it belongs to.
    public static UIScrollListFilterClass idCollection(params object?[] arguments) => NotBuilt();
    public static UIScrollListFilterClass idCreatureSkinneable(params object?[] arguments) => NotBuilt();
    public static UIScrollListFilterClass idObtainedHeroic(params object?[] arguments) => NotBuilt();
    public static UIScrollListFilterClass idGatchaChest(params object?[] arguments) => NotBuilt();
    public static UIScrollListFilterClass idGatchaStones(params object?[] arguments) => NotBuilt();
    public static UIScrollListFilterClass idGatchaJoker(params object?[] arguments) => NotBuilt();
    public static UIScrollListFilterClass idGatchaRewards(params object?[] arguments) => NotBuilt();
    public static UIScrollListFilterClass idGatchaElementalStones(params object?[] arguments) => NotBuilt();
    public static UIScrollListFilterClass idRuneType(params object?[] arguments) => NotBuilt();
    public static UIScrollListFilterClass idMapEnemies(params object?[] arguments) => NotBuilt();
    public static UIScrollListFilterClass idMapLoot(params object?[] arguments) => NotBuilt();
    public static UIScrollListFilterClass idInstantLoot(params object?[] arguments) => NotBuilt();
    public static UIScrollListFilterClass idQuestRewards(params object?[] arguments) => NotBuilt();
    public static UIScrollListFilterClass idMapRuneReward(params object?[] arguments) => NotBuilt();
    public static UIScrollListFilterClass idCreatureSpells(params object?[] arguments) => NotBuilt();
    public static UIScrollListFilterClass idAvatarRewardItems(params object?[] arguments) => NotBuilt();
    public static UIScrollListFilterClass idAvatarSkinColor(params object?[] arguments) => NotBuilt();
    public static UIScrollListFilterClass idAvatarEyesColor(params object?[] arguments) => NotBuilt();
    public static UIScrollListFilterClass idAvatarHairColor(params object?[] arguments) => NotBuilt();
    public static UIScrollListFilterClass idAvatarGenre(params object?[] arguments) => NotBuilt();
    public static UIScrollListFilterClass idAvatarHair(params object?[] arguments) => NotBuilt();
    public static UIScrollListFilterClass idAvatarHead(params object?[] arguments) => NotBuilt();
    public static UIScrollListFilterClass idAvatarSecondaryColor(params object?[] arguments) => NotBuilt();
    public static UIScrollListFilterClass idGuildEmblemShape(params object?[] arguments) => NotBuilt();
    public static UIScrollListFilterClass idGuildEmblemPattern(params object?[] arguments) => NotBuilt();
    public static UIScrollListFilterClass idGuildEmblemLogo(params object?[] arguments) => NotBuilt();
    public static UIScrollListFilterClass idGuildEmblemShapeColor(params object?[] arguments) => NotBuilt();
    public static UIScrollListFilterClass idGuildEmblemPatternColor(params object?[] arguments) => NotBuilt();
    public static UIScrollListFilterClass idGuildEmblemLogoColor(params object?[] arguments) => NotBuilt();
    public static UIScrollListFilterClass idSettings(params object?[] arguments) => NotBuilt();
    public static UIScrollListFilterClass idSettingsLanguage(TranslationsManager.eLanguage selected) => new(new Content.Selection.UIScrollListFilterTypeLanguages(selected));
    public static UIScrollListFilterClass idSettingsAbout(params object?[] arguments) => NotBuilt();
    public static UIScrollListFilterClass idSettingsBattleInfo(params object?[] arguments) => NotBuilt();
    public static UIScrollListFilterClass idSettingsConnect(params object?[] arguments) => NotBuilt();
    public static UIScrollListFilterClass idSettingsHelp(params object?[] arguments) => NotBuilt();
    public static UIScrollListFilterClass idLotteryLoot(params object?[] arguments) => NotBuilt();
    public static UIScrollListFilterClass idShopCurrencies(params object?[] arguments) => NotBuilt();
    public static UIScrollListFilterClass idShopAll(params object?[] arguments) => NotBuilt();
    public static UIScrollListFilterClass idAchievementsMissions(params object?[] arguments) => NotBuilt();
    public static UIScrollListFilterClass idMissions(params object?[] arguments) => NotBuilt();
    public static UIScrollListFilterClass idEventMissions(params object?[] arguments) => NotBuilt();
    public static UIScrollListFilterClass idQuestsMissions(params object?[] arguments) => NotBuilt();
    public static UIScrollListFilterClass idQuestsInstancesMissions(params object?[] arguments) => NotBuilt();
    public static UIScrollListFilterClass idInbox(params object?[] arguments) => NotBuilt();
    public static UIScrollListFilterClass idLeaderboard(params object?[] arguments) => NotBuilt();
    public static UIScrollListFilterClass idLeagues(params object?[] arguments) => NotBuilt();
    public static UIScrollListFilterClass idLeaguesMilestones(params object?[] arguments) => NotBuilt();
    public static UIScrollListFilterClass idLeagueTiers(params object?[] arguments) => NotBuilt();
    public static UIScrollListFilterClass idTopLeague(params object?[] arguments) => NotBuilt();
    public static UIScrollListFilterClass idBattleLog(params object?[] arguments) => NotBuilt();
    public static UIScrollListFilterClass idVictoryStreakMilestones(params object?[] arguments) => NotBuilt();
    public static UIScrollListFilterClass idMilestonesLeagueTiers(params object?[] arguments) => NotBuilt();
    public static UIScrollListFilterClass idHeroicStats(params object?[] arguments) => NotBuilt();
    public static UIScrollListFilterClass idMagicalShop(params object?[] arguments) => NotBuilt();
    public static UIScrollListFilterClass idEvents(params object?[] arguments) => NotBuilt();
    public static UIScrollListFilterClass idBattleEnemiesWaveInfo(string levelSku, string difficultyLevelSku) => new(new Presentation.BattleScreen.UIScrollListFilterTypeBattleEnemies(levelSku, difficultyLevelSku));
    public static UIScrollListFilterClass idGuildsSearch(params object?[] arguments) => NotBuilt();
    public static UIScrollListFilterClass idGuildCountries(string selectedCode) => new(new Content.Selection.UIScrollListFilterTypeCountries(selectedCode));
    public static UIScrollListFilterClass idGuildLeagues(params object?[] arguments) => NotBuilt();
    public static UIScrollListFilterClass idGuildRequests(params object?[] arguments) => NotBuilt();
    public static UIScrollListFilterClass idGuildMembers(params object?[] arguments) => NotBuilt();
    public static UIScrollListFilterClass idGuildTopMembers(params object?[] arguments) => NotBuilt();
    public static UIScrollListFilterClass idGuildActivityFeed(params object?[] arguments) => NotBuilt();
    public static UIScrollListFilterClass idGuildQuestShop(params object?[] arguments) => NotBuilt();
    public static UIScrollListFilterClass idGuildQuestContributors(params object?[] arguments) => NotBuilt();
    public static UIScrollListFilterClass idGuildQuestParticipation(params object?[] arguments) => NotBuilt();
    public static UIScrollListFilterClass idGuildQuestParticipationProgress(params object?[] arguments) => NotBuilt();
    public static UIScrollListFilterClass idGuildQuestsExpired(params object?[] arguments) => NotBuilt();
    public static UIScrollListFilterClass idGuildRaids(params object?[] arguments) => NotBuilt();
    public static UIScrollListFilterClass idGuildRaidLeaderboards(params object?[] arguments) => NotBuilt();
    public static UIScrollListFilterClass idGuildQuestPercentages(params object?[] arguments) => NotBuilt();
    public static UIScrollListFilterClass idGuildQuestRewardsByPercentage(params object?[] arguments) => NotBuilt();
    public static UIScrollListFilterClass idAffectations(params object?[] arguments) => NotBuilt();
    public static UIScrollListFilterClass idAffectedByAura(params object?[] arguments) => NotBuilt();
    public static UIScrollListFilterClass idLeaderboards(params object?[] arguments) => NotBuilt();
    public static UIScrollListFilterClass idGuildMembersChat(params object?[] arguments) => NotBuilt();
    public static UIScrollListFilterClass idBossResistances(params object?[] arguments) => NotBuilt();
    public static UIScrollListFilterClass idSkins(params object?[] arguments) => NotBuilt();
    public static UIScrollListFilterClass idBubbleTasks(params object?[] arguments) => NotBuilt();
    public static UIScrollListFilterClass idBubbleChapters(params object?[] arguments) => NotBuilt();
    public static UIScrollListFilterClass idInfiniteTowerLevels(params object?[] arguments) => NotBuilt();
    public static UIScrollListFilterClass idLeaderboardTOE(params object?[] arguments) => NotBuilt();
    public static UIScrollListFilterClass idAllStones(params object?[] arguments) => NotBuilt();
    public static UIScrollListFilterClass idAllResources(params object?[] arguments) => NotBuilt();
    public static UIScrollListFilterClass idAllMaterials(params object?[] arguments) => NotBuilt();
    public static UIScrollListFilterClass idFindMoreShortcuts(params object?[] arguments) => NotBuilt();
    public static UIScrollListFilterClass idFindAfkRewadsInfo(params object?[] arguments) => NotBuilt();
    public static UIScrollListFilterClass idFindAfkRewads(params object?[] arguments) => NotBuilt();
    public static UIScrollListFilterClass idBattlePassTiers(params object?[] arguments) => NotBuilt();
    public static UIScrollListFilterClass idLandExpeditionQuest(params object?[] arguments) => NotBuilt();
    public static UIScrollListFilterClass idLandExpeditionQuickStartItem(params object?[] arguments) => NotBuilt();
    public static UIScrollListFilterClass idPVPManagementTeams(params object?[] arguments) => NotBuilt();

    private static UIScrollListFilterClass NotBuilt([CallerMemberName] string id = "")
    {
        World.Current.Log.Warning($"The content of the list {id} is not built yet.");
        return new UIScrollListFilterClass(new Empty());
    }
}
