namespace Stonewake.Game.Flow;

/// <summary>What the ways between states are made of: `using static Stonewake.Game.Flow.Steps;`</summary>
public static class Steps
{
    /// <summary>
    /// Closes what makes room, opens the screen and goes to the state that was asked for. Without the screen's template everything stays as it is.
    /// </summary>
    public static Outcome ToScreen(ManagerGameFlow.TTransition to, string screen, string parameters = "", params string[] closing) =>
        ToScreen(to.mTo, screen, parameters, closing);

    public static Outcome ToScreen(ManagerGameFlow.eGameState state, string screen, string parameters = "", params string[] closing)
    {
        if (!CanOpen<IScreen>(ScreenManager.GetScreenPath(screen))) return Outcome.Reject;
        string[] left = [.. closing.Where(ScreenManager.Instance.exists)];
        foreach (var name in closing) Close(name);
        var outcome = Behind(ScreenManager.Instance.enqueue(screen, parameters, UIManager.eUILayer.E_NORMAL_UI), state);
        // What has made room for nothing comes back.
        if (outcome.Kind == Outcome.eKind.E_REJECT)
            foreach (var name in left) ScreenManager.Instance.enqueue(name, "", UIManager.eUILayer.E_NORMAL_UI);
        return outcome;
    }

    /// <summary>Opens the popup over what is there and goes to the state that was asked for.</summary>
    public static Outcome ToPopup(ManagerGameFlow.TTransition to, string popup, string parameters = "") => ToPopup(to.mTo, popup, parameters);

    public static Outcome ToPopup(ManagerGameFlow.eGameState state, string popup, string parameters = "")
    {
        if (!CanOpen<IPopup>(PopupManager.GetPopupPath(popup))) return Outcome.Reject;
        return Behind(PopupManager.Instance.enqueue(popup, popup, parameters, UIManager.eUILayer.E_NORMAL_UI), state);
    }

    /// <summary>The same, with nothing left of what was open. Where the screen fails the player comes to the town: he must not stand before nothing.</summary>
    public static Outcome ToScreenAlone(ManagerGameFlow.TTransition to, string screen, string parameters = "")
    {
        if (!CanOpen<IScreen>(ScreenManager.GetScreenPath(screen))) return Outcome.Reject;
        ClosePopups();
        ScreenManager.Instance.closeAll();
        var outcome = ToScreen(to, screen, parameters);
        return outcome.Kind == Outcome.eKind.E_REJECT ? ToScreen(ManagerGameFlow.eGameState.E_CITY_BUILDING, ScreenCityBuilding.NAME) : outcome;
    }

    /// <summary>Opens the popup over a screen that has to be opened, too.</summary>
    public static Outcome ToPopupOver(ManagerGameFlow.TTransition to, string screen, string popup, string parameters = "") =>
        CanOpen<IPopup>(PopupManager.GetPopupPath(popup)) && ToScreen(to, screen).Kind != Outcome.eKind.E_REJECT
            ? ToPopup(to, popup, parameters)
            : Outcome.Reject;

    public static Outcome ToTown(ManagerGameFlow.TTransition to) => ToScreen(to, "CityBuilding");

    /// <summary>One creature, its kind of detail, and the way back.</summary>
    public static Outcome ToCharacterDetail(ManagerGameFlow.TTransition to) => ToPopup(to, "CharacterDetail", $"{to.mParam1};{to.mParam2};{Here}");

    /// <summary>A place of which the map knows. What is fought there counts as begun from the map.</summary>
    public static Outcome ToDungeon(ManagerGameFlow.TTransition to, string screen, string parameters, params string[] closing) =>
        ToScreen(to, screen, parameters, closing).Then(static () => TrackingStatesManager.Instance.DungeonSource = TrackingStatesManager.eDungeonSource.Map);

    /// <summary>The choice of a team for a level.</summary>
    public static Outcome ToTeam(ManagerGameFlow.TTransition to, params string[] closing) =>
        ToScreen(to, "CharacterSelection", $"levelSku:{to.mParam1};difficultyLevelSku:{to.mParam2};allyAvatar:{to.mParam3};enemyAvatar:{to.mParam4}", closing);

    /// <param name="mode">What the dialog of full rune shelves is about, and what that needs to know.</param>
    public static Outcome ToRuneLimit(ManagerGameFlow.TTransition to, params string[] mode) => ToPopup(to, "DialogRunesLimitation", string.Join(',', mode));

    /// <param name="mode">Where the sale of many runes leads back to, and what that place needs to know.</param>
    public static Outcome ToRuneSale(ManagerGameFlow.TTransition to, params string[] mode) => ToPopup(to, "RuneMassSell", string.Join(',', mode));

    /// <summary>Records how long it takes to open the next place.</summary>
    public static Outcome Timed(TrackingStatesManager.eGameState from, TrackingStatesManager.eGameState to, Func<Outcome> way)
    {
        var record = TrackingStatesManager.Instance;
        record.startTime();
        return way().Then(() => record.TrackStwkGameState(from, to, (int)(TimeUtils.NowDoubleMS - record.StartTimeTimeStamp)));
    }

    /// <summary>The wanted place is still there: what lies over it closes itself, and here whatever lies between.</summary>
    public static Outcome Back(ManagerGameFlow.TTransition to, params string[] closing)
    {
        foreach (var name in closing) Close(name);
        return Outcome.CommitTo(to.mTo);
    }

    /// <summary>The name of the place that is being left, for popups that lead back to it.</summary>
    public static string Here => ManagerGameFlow.getThis().CurrentState.ToString();

    /// <summary>A flag among the parameters. Whatever is no flag counts as not set.</summary>
    public static bool IsSet(string parameter) => bool.TryParse(parameter, out var set) && set;

    /// <summary>
    /// On arrival, if the screen or popup of that name is open: `Back(to).Then&lt;PopupLottery&gt;("Lottery", static popup => popup.lootClosed())`.
    /// </summary>
    public static Outcome Then<T>(this Outcome outcome, string name, Action<T> step) where T : UIBase => outcome.Then(() =>
    {
        var open = typeof(T).IsAssignableTo(typeof(IPopup)) ? PopupManager.Instance.get(name) : ScreenManager.Instance.get(name);
        if (open.Exists() && open.Get<T>().Exists(out var element)) step(element);
    });

    /// <summary>Closes a screen or popup as it closes itself, so that it disappears as it always does.</summary>
    public static void Close(string name)
    {
        if (ScreenManager.Instance.get<IScreen>(name).Exists(out var screen)) screen.close();
        if (PopupManager.Instance.get<IPopup>(name).Exists(out var popup)) popup.close();
    }

    /// <summary>Messages of the system stay: they may have come while the way was covered, and nobody has read them.</summary>
    public static void ClosePopups()
    {
        foreach (var layer in Enum.GetValues<UIManager.eUILayer>())
            if (layer != UIManager.eUILayer.E_SYSTEM_MESSAGES_UI) PopupManager.Instance.closeAll(layer);
    }

    /// <summary>What fails to open leads nowhere: nobody could come back from there.</summary>
    private static Outcome Behind(SceneObject? opened, ManagerGameFlow.eGameState state) => opened.Exists() ? Outcome.CommitTo(state) : Outcome.Reject;

    private static bool CanOpen<T>(string path) where T : UIBase
    {
        var template = World.Current.Assets.Load<ObjectTemplate>(path);
        if (template != null && template.Root.Get<T>().Exists()) return true;
        World.Current.Log.Error($"The way there is closed: {path} {(template == null ? "does not exist yet" : "names no class of its own")}.");
        UIUtils.showFeedbackText("TID_COMING_SOON");
        return false;
    }
}
