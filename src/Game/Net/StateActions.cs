using static Stonewake.Game.Flow.IManagerGameFlowAction.eActionType;

namespace Stonewake.Game.Net;

public static class StateActions
{
    extension(ManagerGameFlow flow)
    {
        public void addActionUniverse(Action? callbackWhenDone) => flow.__postAction(new ManagerGameFlowActionGameActionUniverse(callbackWhenDone));
        public void addActionTimeSync(bool sendNow) => flow.__postAction(new ManagerGameFlowActionGameActionTimeSync(sendNow));
        public void addActionNoop() => flow.__postAction(new ManagerGameFlowActionGameActionNoop());
    }
}

/// <summary>Brings the player's whole state; every manager takes its part of it. Nothing of it is stored on the device.</summary>
public sealed class ManagerGameFlowActionGameActionUniverse(Action? callbackWhenDone)
    : ManagerGameFlowActionGameAction("universe", E_UNIVERSE, "get universe", callbackWhenDone)
{
    protected override void __process(JsonObject? whole)
    {
        if (whole is null) return;
        ReadResets(whole);
        if (whole.Has("guildId")) ManagerGuilds.getThis().UniverseGuildId = whole.Text("guildId");
        if (whole.Flag("kickedFromGuild")) ManagerGuilds.getThis().kicked();
        if (whole.Has("premium")) PersistenceManager.Instance.IsPayer = whole.Flag("premium");
        if (whole.Has("creatures") && whole.Has("creaturesDistribution")) CreatureManager.Instance.loadPersistence(whole);
        CreatureManager.Instance.Codex.setHistoricCreatures(whole.Items("historicCreatures"));
        RuneManager.Instance.loadPersistence(whole.Items("runes"));
        ManagerQuests.getThis().loadPersistence(whole.Members("outing"));
        if (whole.Has("startingSeed")) RandomMD5.getInstanceWithSeed(whole.Long("startingSeed"));
        TutorialManager.Instance.loadPersistence(whole.Items("tutorial"));
        AvatarManager.Instance.LevelWhenStartedDailyMissions = whole.Int("levelWhenStartedDailyMissions", 1);
        ReadProgress(whole, whole.Members("pve"));
        ReadProfile(whole, whole.Members("profile"));
        if (whole.At("chatPreferences").Has("mutedRooms")) MutedRooms.Instance.loadPersistence(whole.At("chatPreferences").At("mutedRooms"));
        GatchaManager.Instance.setNotOpenedCreatures(whole.At("rngStatus").Members("gatchaNotOpenedCounters"));
        if (whole.At("rngStatus").Has("lastSummonedCreatures"))
            GatchaManager.Instance.addBufferedCreatures(whole.At("rngStatus").Items("lastSummonedCreatures"));
        AvatarManager.Instance.loadAvatar(whole.Members("avatar"), whole.At("profile").Int("level", 1), (float)whole.At("profile").Number("xp"));
        if (whole.Has("name")) AvatarManager.Instance.Name = whole.Text("name");
        PVPManager.Instance.loadPersistence(whole);
        // Missions look at all that the player has, so they come after it.
        MissionsManager.Instance.resetMissions(true);
        MissionsManager.Instance.resetAchievements();
        if (whole.Has("dailyMissions") && whole.Has("achievements")) MissionsManager.Instance.loadPersistence(whole);
        if (whole.Has("gcWhenClosingPopups")) GlobalConfiguration.GCWhenClosingPopups = whole.Flag("gcWhenClosingPopups");
        TrackingStatesManager.Instance.TrackUniverse();
    }

    private static void ReadResets(JsonObject whole)
    {
        var seen = PersistenceManager.Instance;
        if (whole.Flag("dailyReset")) seen.SeenDailyMissions = seen.HeroicDailyMissions = false;
        if (whole.Flag("weeklyReset")) seen.HeroicWeeklyMissions = seen.UnlockedAmberDungeon = false;
        if (whole.Flag("monthlyReset")) seen.UnlockedToT = false;
    }

    private static void ReadProgress(JsonObject whole, JsonObject? pve)
    {
        if (pve.Has("dungeonsDifficultyLevels")) LevelManager.Instance.loadPersistence(pve.Items("dungeonsDifficultyLevels"));
        if (pve.Has("specialDungeonsLevels")) SpecialDungeonManager.Instance.loadPersistence(whole);
        if (whole.Has("monthlyMissions")) RewardsManager.Instance.loadPersistence(whole.At("monthlyMissions"));
        if (pve.Has("currentTowerOfEternityLevel")) TowerOfEternityManager.Instance.Current = Math.Max(1, pve.Int("currentTowerOfEternityLevel"));
        if (pve.Has("towerOfEternitySeed")) RandomMD5.getInstanceToEWithSeed(pve.Long("towerOfEternitySeed"));
    }

    private static void ReadProfile(JsonObject whole, JsonObject? profile)
    {
        if (profile is null) return;
        if (profile.Has("evolveItems") && profile.Has("books"))
            EvolveItemsManager.Instance.loadPersistence(profile.At("evolveItems"), profile.At("books"), profile.At("lightBooks"), profile.At("darkBooks"));
        PotionsManager.Instance.loadPersistence(profile.At("potions"));
        if (profile.Has("guildPotions")) GuildPotionsManager.Instance.loadPersistence(profile.At("guildPotions"));
        PlayerProfile.Instance.setCurrencies(profile, whole.At("exclusiveTickets"));
        FreebiesManager.Instance.loadPersistence(profile.At("freebies"));
        if (profile.Has("gatchas") && profile.Has("gatchaCreatureParts") && profile.Has("keys")) GatchaManager.Instance.loadPersistence(profile);
        ExclusiveStonesManager.Instance.loadPersistence(profile);
        LimitationsManager.Instance.loadPersistence(profile.At("ticketsStatus"));
        DailyRewardsManager.Instance.loadPersistence(profile.At("monthlies"));
        if (profile.Has("skins")) SkinsManager.Instance.loadPersistence(profile.Items("skins"));
        ShopManager.Instance.loadPersistence(whole.Members("limitedPurchasesGrantedAt"));
    }
}

public sealed class ManagerGameFlowActionGameActionTimeSync(bool sendNow) : ManagerGameFlowActionGameAction("time/sync", E_TIME_SYNC, "get time sync")
{
    private int number;
    private double asked;

    public override bool SendNow => sendNow;

    protected override JsonObject? getData()
    {
        (number, asked) = (GameSessionManager.SharedInstance.CountActions + 1, TimeUtils.NowUTCDouble);
        return null;
    }

    protected override void __process(JsonObject? response)
    {
        if (response.Has("playerOffsetSeconds") && response.Has("serverEpochSeconds"))
            TimeUtils.setOffet(response.Int("playerOffsetSeconds"), response.Long("serverEpochSeconds"), TimeUtils.NowUTCDouble - asked);
        // The balances are those of the moment when the batch was read. Newer changes, like a gift that came with the same answer, would be undone.
        if (GameSessionManager.SharedInstance.CountActions != number) return;
        // A stone is paid before it begins to open, and told when it does.
        if (ScreenManager.Instance.ask(static (ScreenGatcha ring) => ring.IsOpening)) return;
        PlayerProfile.Instance.setCurrencies(response, null);
        FreebiesManager.Instance.loadPersistence(response.At("freebies"));
    }
}

public sealed class ManagerGameFlowActionGameActionNoop() : ManagerGameFlowActionGameAction("noop", E_NOOP, "noop");
