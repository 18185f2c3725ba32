namespace Stonewake.Game.Tutorial.Conditions;

// Where the player is, and what is said there.

public sealed class TutorialConditionNoOtherTutorialsRunning : TutorialCondition
{
    public const string NAME = "noOtherTutorialsRunning";
    public override bool IsMet() => !TutorialManager.Instance.IsAnyTutorialRunning();
}

/// <summary>One new thing at a time.</summary>
public sealed class TutorialConditionIsReadyForNews : TutorialCondition
{
    public const string NAME = "isReadyForNews";
    public override bool IsMet() => TutorialManager.Instance.IsReadyForNews;
}

public sealed class TutorialConditionIsConversationDialogDestroyed : TutorialCondition
{
    public const string NAME = "isConversationDialogDestroyed";
    public override bool IsMet() => !TutorialFactory.IsMessageObjectCreated;
}

public sealed class TutorialConditionIsConversationDone : TutorialCondition
{
    public const string NAME = "isConversationDone";
    public override bool IsMet() => TutorialDialog.Open == null || TutorialDialog.Open.isDone;
}

public sealed class TutorialConditionWaitForSeconds(float seconds) : TutorialCondition
{
    public const string NAME = "waitForSeconds";

    private double since = double.MaxValue;

    public override void Activate() => since = World.Current.Clock.GameTime;
    public override bool IsMet() => World.Current.Clock.GameTime - since > seconds;
}

/// <summary>After a "," may stand "false": then the screen must not be open.</summary>
public sealed class TutorialConditionCurrentScreen(string parameters) : TutorialCondition
{
    public const string NAME = "currentScreen";

    private readonly string screen = parameters.Split(',')[0];
    private readonly bool isOpen = bool.Parse(parameters.Split(',').ElementAtOrDefault(1) ?? "true");

    public override bool IsMet() => ScreenManager.Instance.exists(screen) == isOpen;
}

public sealed class TutorialConditionIsScreenClosed(string screen) : TutorialCondition
{
    public const string NAME = "isScreenClosed";
    public override bool IsMet() => screen.Length > 0 && !ScreenManager.Instance.exists(screen);
}

public sealed class TutorialConditionIsPopupOpen(string popup) : TutorialCondition
{
    public const string NAME = "isPopupOpen";
    // After "Onwards" the popup of the victory is still there for a moment, and no lesson begins on it.
    public override bool IsMet() => PopupManager.Instance.exists(popup) && !TutorialManager.IsOnTheWay;
}

/// <summary>Without a name: no popup is open, nor on its way.</summary>
public sealed class TutorialConditionIsPopupClosed(string popup) : TutorialCondition
{
    public const string NAME = "isPopupClosed";
    public override bool IsMet() =>
        popup.Length > 0 ? !PopupManager.Instance.exists(popup) : !PopupManager.Instance.PopupsOpen && ManagerGameFlow.getThis().CanChangeState;
}

public sealed class TutorialConditionCanTellMainStoryByScreen : TutorialCondition
{
    public const string NAME = "canTellMainStoryByScreen";

    private static readonly string[] Places = [ScreenCityBuilding.NAME, "MapDetail", "Map", "MapSD"];

    public override bool IsMet() => Array.Exists(Places, ScreenManager.Instance.exists) || ScreenManager.Instance.getStartsWith("MapSDDetail").Exists();
}

/// <summary>Nor does another place lie over the town, where nobody would look for its houses.</summary>
public sealed class TutorialConditionAreBuildingsLoaded : TutorialCondition
{
    public const string NAME = "areBuildingsLoaded";
    public override bool IsMet() =>
        ScreenManager.Instance.isOnTop(ScreenCityBuilding.NAME) && Ask(static (ScreenCityBuilding town) => town.AreBuildingsLoaded && town.IsInSight);
}

/// <summary>The player has gone where he was shown, or elsewhere: a screen or a popup lies over the town.</summary>
public sealed class TutorialConditionIsTownLeft : TutorialCondition
{
    public const string NAME = "isTownLeft";
    public override bool IsMet() => !ScreenManager.Instance.isOnTop(ScreenCityBuilding.NAME) || PopupManager.Instance.PopupsOpen;
}

public sealed class TutorialConditionIsBuildingNavOpen : TutorialCondition
{
    public const string NAME = "isBuildingNavOpen";
    public override bool IsMet() => GlobalConfiguration.SHOW_CITYBUILDING_NAVIGATION && ScreenManager.Instance.exists(ScreenCityBuilding.NAME);
}
