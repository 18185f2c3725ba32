using Stonewake.Rules.Platform;

namespace Stonewake.Game.Platform;

/// <summary>Tells the player what has become of his stored game, and when there is no room left to store it.</summary>
public sealed class KeptGameManager
{
    private const double Interval = 2;

    private double nextLook;
    private bool hasToldRecovery, wasDiskFull;

    public static KeptGameManager Instance => SingletonManager.Get<KeptGameManager>();

    public static bool IsDiskFull => LaunchSettings.Current.KeptGame is { IsDiskFull: true };

    private static TranslationsManager Texts => TranslationsManager.Instance;

    public void update()
    {
        var now = World.Current.Clock.RealTime;
        if (now < nextLook || LaunchSettings.Current.KeptGame is not { } kept) return;
        nextLook = now + Interval;
        // A battle goes on, and nobody reads over the splash screen.
        if (!ManagerLogin.getThis().Finished || ScreenManager.Instance.exists("Splash") || ManagerGameFlow.IsInRealBattle()) return;
        if (!hasToldRecovery && kept.Recovery is { } recovery)
            Tell("TID_GAME_RESTORED_TITLE",
                recovery.CopyFrom is { } time
                    ? Texts.get("TID_GAME_RESTORED_DESC", $"{TimeUtils.GetLocalDateFromUTC(time)}, {TimeUtils.Local(time):H:mm}")
                    : Texts.get("TID_GAME_BEGUN_ANEW_DESC"));
        hasToldRecovery = true;
        if (kept.IsDiskFull && !wasDiskFull) Tell("TID_DISK_FULL_TITLE", Texts.get("TID_DISK_ALMOST_FULL_DESC"));
        wasDiskFull = kept.IsDiskFull;
    }

    /// <summary>In place of the game: why it cannot be opened.</summary>
    public static void TellClosed(ClosedGameException closed)
    {
        var popup = PopupDialogSystemMessage.OpenDialogSystemMessage(PopupDialogSystemMessage.eType.E_GAME_CLOSED, UIManager.eUILayer.E_SYSTEM_MESSAGES_UI);
        if (popup.Exists() && popup.Get<PopupDialogSystemMessage>().Exists(out var message)) message.setText(closed.Why switch
        {
            WhyClosed.IsProtected => Texts.get("TID_GAME_CLOSED_PROTECTED_DESC", closed.Place),
            WhyClosed.IsFromNewerVersion => Texts.get("TID_GAME_CLOSED_NEWER_DESC"),
            WhyClosed.DiskIsFull => Texts.get("TID_GAME_CLOSED_FULL_DESC"),
            _ => Texts.get("TID_GAME_CLOSED_DESC", closed.Place),
        });
    }

    private static void Tell(string title, string text) =>
        PopupManager.Instance.enqueue(PopupManager.Instance.FreeName("DialogInformative"), "DialogInformative",
            PopupDialogInformative.Parameters(Texts.get(title), text), UIManager.eUILayer.E_SYSTEM_MESSAGES_UI);
}
