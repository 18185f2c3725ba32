using static Stonewake.Game.Battle.Modes.DungeonContent.TLevel.eDifficultyLevel;
using static Stonewake.Game.Economy.Currency.eType;

namespace Stonewake.Game.Tutorial.Conditions;

// How far the player is, and what the screens of his creatures and regions show.

public sealed class TutorialConditionPlayerIsLevel(int level) : TutorialCondition
{
    public const string NAME = "playerIsLevel";
    public override bool IsMet() => AvatarManager.Instance.Level >= level;
}

public sealed class TutorialConditionIsAvatarProgressionEnabled : TutorialCondition
{
    public const string NAME = "isAvatarProgressionEnabled";
    public override bool IsMet() => AvatarManager.Instance.SkillLevelUnlocked;
}

public sealed class TutorialConditionIsAvatarInAHouse : TutorialCondition
{
    public const string NAME = "isAvatarInAHouse";
    public override bool IsMet() => AvatarManager.Instance.HouseSku.Length > 0;
}

public sealed class TutorialConditionIsInCurrentHouse : TutorialCondition
{
    public const string NAME = "isInCurrentHouse";
    public override bool IsMet() => Ask(static (ScreenAvatarSkillEdit editor) => editor.MagicHouse == AvatarManager.Instance.HouseSku);
}

public sealed class TutorialConditionIsBuildingObtained(string building) : TutorialCondition
{
    public const string NAME = "isBuildingObtained";
    public override bool IsMet() => AvatarManager.Instance.isBuildingObtained(CityBuildingManager.BuildingStrToEnum(building));
}

/// <summary>The server may still hold back what the player's level has opened.</summary>
public sealed class TutorialConditionIsFeatureObtained(string feature) : TutorialCondition
{
    public const string NAME = "isFeatureObtained";
    public override bool IsMet() => AvatarManager.Instance.IsFeatureObtained(feature)
        && ServerManager.SharedInstance.GetServerAuthBConfig().At("config").Flag(feature + "Enabled", otherwise: true);
}

public sealed class TutorialConditionCreatureCount(int count) : TutorialCondition
{
    public const string NAME = "creatureCount";
    public override bool IsMet() => CreatureManager.Instance.CountObtained >= count;
}

public sealed class TutorialConditionHasPotions : TutorialCondition
{
    public const string NAME = "hasPotions";
    public override bool IsMet() => PotionsManager.Instance.CountObtained > 0;
}

public sealed class TutorialConditionHasEngravedCreatures : TutorialCondition
{
    public const string NAME = "hasEngravedCreatures";
    public override bool IsMet() => CreatureManager.Instance.Obtained.getCreatureWithRune().Length > 0;
}

public sealed class TutorialConditionAreRunesFiltered : TutorialCondition
{
    public const string NAME = "areRunesFiltered";
    public override bool IsMet() => Ask(static (ScreenCharacterRunes screen) => screen.RunePanelFiltered);
}

public sealed class TutorialConditionIsUngravedRuneSelected(bool selected) : TutorialCondition
{
    public const string NAME = "isUngravedRuneSelected";
    public override bool IsMet() => Ask((ScreenCharacterRunes screen) => screen.RuneSelectedForEngrave == selected);
}

public sealed class TutorialConditionIsEngravedRuneSelected(bool selected) : TutorialCondition
{
    public const string NAME = "isEngravedRuneSelected";
    public override bool IsMet() => Ask((ScreenCharacterRunes screen) => screen.Owner.GetBelow<ScreenCharacterRunesEngravedRune>()!.Visible == selected);
}

/// <summary>Every level is won on easy; without a sku in the region that is shown.</summary>
public sealed class TutorialConditionIsRegionComplete(string region) : TutorialCondition
{
    public const string NAME = "isRegionComplete";

    public override bool IsMet() =>
        LevelManager.Instance.getRegion(region.Length > 0 ? region : Ask(static (ScreenMapDetail map) => map.IsFullyLoaded ? map.SelectedRegionSku : "") ?? "")
            ?.hasPlayedAllLevelsOnDifficulty(E_EASY) == true;
}

public sealed class TutorialConditionIsLevelWon(string level) : TutorialCondition
{
    public const string NAME = "isLevelWon";
    public override bool IsMet() => LevelManager.Instance.getLevel(level)?.difficultyPlayed(E_EASY) == true;
}

/// <summary>The player is about to go to this level or one behind it, which he hasn't won: he chooses his team, or can go on without choosing.</summary>
public sealed class TutorialConditionIsBoundFor(string level) : TutorialCondition
{
    public const string NAME = "isBoundFor";

    public override bool IsMet()
    {
        var campaign = LevelManager.Instance;
        if (Goal() is not { Length: > 0 } goal || campaign.DifficultyOf(goal) != E_EASY || campaign.getPlayed(goal)) return false;
        var levels = campaign.InGameRegions.SelectMany(static region => region.Levels).ToList();
        return levels.FindIndex(other => other.Sku == level) is >= 0 and var place
            && levels.FindIndex(other => other.difficultyLevel(E_EASY) == goal) >= place;
    }

    private static string? Goal() => ScreenManager.Instance.exists("CharacterSelection")
        ? Ask(static (ScreenCharacterSelection team) => team.DifficultyLevelSku)
        : PopupManager.Instance.get<PopupVictoryDefeatNavNew>("VictoryNavNew").Exists(out var result) ? result.GoesOnTo : null;
}

public sealed class TutorialConditionIsCurrentRegion(string region) : TutorialCondition
{
    public const string NAME = "isCurrentRegion";

    public override bool IsMet() =>
        region == (Ask(static (ScreenMapDetail map) => map.SelectedRegionSku)
            ?? (ScreenManager.getGameScene() is { } battle ? LevelManager.Instance.getRegionWithLevel(battle.LevelSku)?.Sku : null));
}

/// <summary>Nothing stands between the player and this level, or the one that is chosen on the map.</summary>
public sealed class TutorialConditionCanPlayLevel(string level) : TutorialCondition
{
    public const string NAME = "canPlayLevel";

    public override bool IsMet()
    {
        var (campaign, limits) = (LevelManager.Instance, LimitationsManager.Instance);
        return campaign.getLevel(level.Length > 0 ? level : Ask(static (ScreenMapDetail map) => map.SelectedLevelSku) ?? "") is { } wanted
            && campaign.getDifficultyLevel(wanted.difficultyLevel(E_EASY)) is { } easy && RewardsParser.getRewards(easy.Price)?.hasEnough() != false
            && PlayerProfile.Instance.getCurrency(E_TICKETS) >= 1 && limits.getTimeStampNextUse(E_EASY) < TimeUtils.NowUTCDouble && limits.isFreeUnderLimit(0)
            && !PopupManager.Instance.exists("Tickets") && campaign.getLevel(wanted.PrevLevel)?.difficultyPlayed(E_EASY) != false;
    }
}

public sealed class TutorialConditionFreeChestAvailable(bool available) : TutorialCondition
{
    public const string NAME = "freeChestAvailable";
    public override bool IsMet() => FreebiesManager.Instance.isFree(FreebiesManager.eType.E_GATCHA_CHEST) == available;
}

public sealed class TutorialConditionGatchaIsChest : TutorialCondition
{
    public const string NAME = "gachaIsChest";
    public override bool IsMet() => Ask(static (ScreenGatcha ring) => ring.isChestMode());
}

public sealed class TutorialConditionGatchaIsOpening : TutorialCondition
{
    public const string NAME = "gachaIsOpening";
    public override bool IsMet() => Ask(static (ScreenGatcha ring) => !ring.Owner.GetBelow<ScreenGatchaCreatureHolder>()!.IsIdle);
}

public sealed class TutorialConditionIsRuneLevelingUp(bool active) : TutorialCondition
{
    public const string NAME = "isRuneLevelUpAnimationPlaying";
    public override bool IsMet() =>
        PopupManager.Instance.get("RunePowerup").Exists(out var popup) && popup.GetBelow<PopupRunePowerupPowerupComponent>()!.isLevelingIdle != active;
}

public sealed class TutorialConditionLotteryIsScratch : TutorialCondition
{
    public const string NAME = "lotteryIsScratch";
    public override bool IsMet() => PopupManager.Instance.get<PopupLottery>("Lottery").Exists(out var card) && card.isViewScratch;
}

/// <summary>Some of the lessons' own errands are open; with 0 none is.</summary>
public sealed class TutorialConditionMissionRewardsAvailable(int number) : TutorialCondition
{
    public const string NAME = "missionRewardsAvailable";
    public override bool IsMet() => MissionsManager.Instance.haveToCollectOrInProgress(true) == number > 0;
}

public sealed class TutorialConditionTutorialMissionsCollected : TutorialCondition
{
    public const string NAME = "tutorialMissionsCollected";
    public override bool IsMet() => !MissionsManager.Instance.haveToCollect(IMission.eMissionType.E_ACHIEVEMENT, true);
}
