namespace Stonewake.Game.Avatars;

/// <summary>What the player's level gives and opens.</summary>
public sealed partial class AvatarManager
{
    private const float StrengthPerLevel = 0.1f;

    public int Level => mAvatarData?.Level ?? 1;

    /// <summary>Over all levels.</summary>
    public float XP => mAvatarData?.XP ?? 0;
    public int MaxLevel => Levels.Count;
    public int LevelWhenStartedDailyMissions { get; set; } = 1;
    public string Rewards => GetLevelNode(Level)?.Rewards ?? "";

    /// <summary>Since the last level, and from there to the next one; 0 at the last level.</summary>
    public float XPRelative => XP - Threshold(Level);
    public float MaxXPRelative => Level < MaxLevel ? Threshold(Level + 1) - Threshold(Level) : 0;

    /// <summary>Where the next level begins.</summary>
    public float MaxXP => (GetLevelNode(Level + 1) ?? GetLevelNode(Level))?.XPNeeded ?? 0;

    /// <summary>Up to here energy comes back by itself.</summary>
    public float MaxRefillEnergy => GetLevelNode(Level)?.MaxEnergy ?? 0;

    /// <summary>What its blows are made of; the avatar of the enemy is no stronger.</summary>
    public float MinAttack => (GetLevelNode(Level)?.Attack ?? 0) * (1 + StrengthPerLevel * (Level - 1));

    public int SkillLevelToUnlock => Table<SkillButtonUnlock>().FirstOrDefault()?.Level ?? 0;
    public bool SkillLevelUnlocked => Level >= SkillLevelToUnlock;

    public TAvatarProgressionNode? GetLevelNode(int level) => level > 0 && level <= Levels.Count ? Levels[level - 1] : null;

    /// <summary>Which level's body and weapon an avatar wears.</summary>
    public int getVisual(TAvatarData? avatar) => GetLevelNode(avatar?.Level ?? Level)?.Visual ?? 1;

    /// <summary>The level that so much experience gives.</summary>
    public int GetLevelFromXP(float xp)
    {
        if (xp < 0) return 0;
        var level = 1;
        while (GetLevelNode(level + 1) is { } next && xp >= next.XPNeeded) level++;
        return level;
    }

    /// <summary>Adds experience, and a level when it passes the next threshold. Only with a callback does the level reach the server.</summary>
    public void incXP(TrackingStatesManager.eWhere where, int xp, Action? callbackWhenLevelUp)
    {
        if (mAvatarData is null) return;
        if (GetLevelNode(Level + 1) is { } next)
        {
            TrackingStatesManager.Instance.TrackStwkEcoEarn(TrackingStatesManager.eCurrency.XP, where, (int)XP, (int)(XP + xp));
            mAvatarData.XP += xp;
            if (XP > next.XPNeeded) LevelUp(next, callbackWhenLevelUp);
        }
        (PersistenceManager.Instance.trackingAvatarXP, PersistenceManager.Instance.trackingAvatarLevel) = ((int)XP, Level);
    }

    /// <summary>A feature that the table doesn't list is free.</summary>
    public int unlockLevel(string feature) => Table<TFeatureUnlock>().FirstOrDefault(row => row.Feature == feature)?.UnlockAt ?? 0;
    public int unlockLevel(CityBuildingManager.eBuildingType building) => unlockLevel(building.ToString());
    public bool IsFeatureObtained(string feature) => Level >= unlockLevel(feature);

    public bool isBuildingObtained(CityBuildingManager.eBuildingType building) =>
        !isBuildingCommingSoon(building) && isAvatarConfigured && Level >= unlockLevel(building);

    /// <summary>The server holds it back, whatever the player's level.</summary>
    public static bool isBuildingCommingSoon(CityBuildingManager.eBuildingType building) => building switch
    {
        CityBuildingManager.eBuildingType.guilds => !ServerManager.SharedInstance.GetServerAuthBConfig().At("config").Flag("guildsEnabled"),
        CityBuildingManager.eBuildingType.arena => !PVPManager.Instance.IsEnabled,
        _ => false,
    };

    private void LevelUp(TAvatarProgressionNode reached, Action? callback)
    {
        mAvatarData!.Level++;
        MissionsManager.Instance.setAvatarLevel(Level);
        if (callback is not null)
        {
            ManagerGameFlow.getThis().addActionAvatarLevelUp();
            callback();
            TrackingStatesManager.Instance.TrackAvatarLevelUp();
            TrackingStatesManager.Instance.TrackLevelUp();
        }
        // At the highest level no more experience gathers.
        if (Level == MaxLevel) mAvatarData.XP = reached.XPNeeded;
    }

    private static Table<TAvatarProgressionNode> Levels => Table<TAvatarProgressionNode>();

    private float Threshold(int level) => level > 1 ? GetLevelNode(level)?.XPNeeded ?? 0 : 0;
}
