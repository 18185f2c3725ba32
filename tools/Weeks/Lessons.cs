using Stonewake.Tests;
using Row = Stonewake.Rules.Tutorial.TutorialStep;

namespace Stonewake.Weeks;

/// <summary>What somebody would have been told and shown who plays by hand: here nobody tells him anything. What his last level has opened is still new to him,
/// until he comes again.</summary>
internal sealed class Lessons(Walls walls)
{
    /// <summary>Conditions that he meets by growing. He has long been in all places that the others ask for.</summary>
    private static readonly string[] Growth =
    [
        "playerIsLevel", "isAvatarProgressionEnabled", "isBuildingObtained", "isFeatureObtained", "creatureCount", "hasPotions", "hasEngravedCreatures",
    ];

    private static readonly ILookup<string, Row> All = PlayedGame.Rows<Row>().ToLookup(static step => step.Group);

    private HashSet<string> due = [], heard = [];
    private int level, knownLevel;

    /// <summary>He comes, and hears what has waited for him.</summary>
    public void Begin() => (heard, knownLevel) = (due, level);

    public void Look()
    {
        if (AvatarManager.Instance.Level is var now && now > level)
        {
            Begin();
            level = now;
        }
        due = [.. due, .. All.Select(static lesson => lesson.Key).Where(IsDue)];
    }

    /// <summary>For whoever goes on with this game by hand.</summary>
    /// <returns>The lessons that the server has forgotten.</returns>
    public string[] Forget()
    {
        var (seen, creatures, runes) = (PersistenceManager.Instance, CreatureManager.Instance.Obtained, RuneManager.Instance);
        creatures.creaturesViewed();
        runes.runesViewed([.. runes.Obtained.Keys]);
        (seen.TownSeenAtLevel, seen.BubbleTaskInfo) = (knownLevel, false);
        seen.UnlockedArena = Knows("arena");
        seen.UnlockedMagicalShop = Knows("magicalShop");
        seen.UnlockedGuilds = Knows("guilds");
        seen.UnlockedLandExpedtions = Knows("expeditions");
        seen.UnlockedWiki = Knows("wiki");
        seen.UnlockedAutofocus = Knows("autofocus");
        string[] unheard = [.. All.Select(static lesson => lesson.Key).Where(lesson => !IsHeard(lesson))];
        ManagerGameFlow.getThis().addActionTutorialModuleDelete(unheard);
        return unheard;
    }

    private bool Knows(string feature) => PlayedGame.Rows<TFeatureUnlock>().Any(unlock => unlock.Feature == feature && unlock.UnlockAt <= knownLevel);

    /// <summary>Nobody remembers what only fills the time until another lesson is over.</summary>
    private bool IsHeard(string lesson) => All[lesson].All(static step => step.WhileUncomplete.Length == 0)
        && (IsMain(lesson) || heard.Contains(lesson) || IsNeedless(lesson) || All[lesson].Any(IsStoryOfLostBattle));

    private bool IsDue(string lesson) => IsMain(lesson) || IsNeedless(lesson)
        || lesson.StartsWith(TutorialGroupInfo.SidePrefix, StringComparison.Ordinal)
        && All[lesson].All(step => (step.RequiredGroups ?? []).All(IsDue)
            && (step.Conditions ?? []).Where(static condition => Growth.Contains(condition.Split(':')[0])).All(IsMet));

    private static bool IsMain(string lesson) => lesson.StartsWith(TutorialGroupInfo.MainPrefix, StringComparison.Ordinal);

    private static bool IsNeedless(string lesson) => All[lesson].Any(static step => step.PersistIf is { Length: > 0 } condition && IsMet(condition));

    private bool IsStoryOfLostBattle(Row step) => (step.Conditions ?? []).Any(condition => condition.Split(':') is ["isBoundFor", var battle]
        && LevelManager.Instance.getLevel(battle) is { } place && walls.Has(place.difficultyLevel(DungeonContent.TLevel.eDifficultyLevel.E_EASY)));

    private static bool IsMet(string condition) =>
        condition.Split(':') is var parts && TutorialFactory.GetCondition(parts[0], parts.ElementAtOrDefault(1) ?? "")!.IsMet();
}
