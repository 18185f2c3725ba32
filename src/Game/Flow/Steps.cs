using Stonewake.Game.Ui;

namespace Stonewake.Game.Flow;

/// <summary>What the ways between states are made of: `using static Stonewake.Game.Flow.Steps;`</summary>
public static class Steps
{
    /// <summary>Closes what makes room, opens the screen and goes to the state that was asked for. Without the screen's template everything stays as it is.</summary>
    public static Outcome ToScreen(ManagerGameFlow.TTransition to, string screen, string parameters = "", params string[] closing) =>
        ToScreen(to.mTo, screen, parameters, closing);

    public static Outcome ToScreen(ManagerGameFlow.eGameState state, string screen, string parameters = "", params string[] closing)
    {
        if (!HasTemplate(ScreenManager.GetScreenPath(screen))) return Outcome.Reject;
        foreach (var name in closing) CloseScreen(name);
        ScreenManager.Instance.enqueue(screen, parameters, UIManager.eUILayer.E_NORMAL_UI);
        return Outcome.CommitTo(state);
    }

    /// <summary>Opens the popup over what is there and goes to the state that was asked for.</summary>
    public static Outcome ToPopup(ManagerGameFlow.TTransition to, string popup, string parameters = "") => ToPopup(to.mTo, popup, parameters);

    public static Outcome ToPopup(ManagerGameFlow.eGameState state, string popup, string parameters = "")
    {
        if (!HasTemplate(PopupManager.GetPopupPath(popup))) return Outcome.Reject;
        PopupManager.Instance.enqueue(popup, popup, parameters, UIManager.eUILayer.E_NORMAL_UI);
        return Outcome.CommitTo(state);
    }

    /// <summary>What was opened over the wanted place has closed itself; the place is still there.</summary>
    public static Outcome Back(ManagerGameFlow.TTransition to) => Outcome.CommitTo(to.mTo);

    /// <summary>Its own closing, so that it disappears as it always does.</summary>
    public static void CloseScreen(string name)
    {
        if (Find(name).Exists(out var screen)) screen.close();
    }

    public static void ClosePopup(string name)
    {
        if (PopupManager.Instance.get(name).Exists(out var open) && open.Get<IPopup>().Exists(out var popup)) popup.close();
    }

    private static IScreen? Find(string name) => ScreenManager.Instance.get(name).Exists(out var open) ? open.Get<IScreen>() : null;

    private static bool HasTemplate(string path)
    {
        if (World.Current.Assets.Load<ObjectTemplate>(path) != null) return true;
        World.Current.Log.Error($"The way there is closed: {path} does not exist yet.");
        return false;
    }
}
