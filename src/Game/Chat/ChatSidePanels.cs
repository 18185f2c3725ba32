using Stonewake.Engine.Ui;
using static Stonewake.Game.Chat.ChatRoom.RoomType;

namespace Stonewake.Game.Chat;

/// <summary>Which room of the guild is in sight. Officers have one more.</summary>
public sealed class ScreenChatGuildLeftPanel : Component
{
    [Part("ButtonGuild")] private SceneObject mGOButtonGeneral = null!;
    [Part("ButtonLeaders")] private SceneObject mGOButtonLeaders = null!;

    /// <summary>The player wants to see another room, or may not see this one any more.</summary>
    public Action? Changed { private get; set; }

    public ChatRoom.RoomType CurrentRoom { get; private set; } = GUILD;

    [Tap("ButtonGuild")] public void generalPressed() => Show(GUILD);
    [Tap("ButtonLeaders")] private void leadersPressed() => Show(OFFICERS);

    protected override void OnCreated() => Refresh();

    /// <summary>Ranks change while somebody reads.</summary>
    protected override void OnFrame()
    {
        var guilds = ManagerGuilds.getThis();
        if (CurrentRoom == OFFICERS && !guilds.IsLeaderOrOfficer) generalPressed();
        if (mGOButtonLeaders.ActiveSelf != guilds.IsLeaderOrOfficer) mGOButtonLeaders.SetActive(guilds.IsLeaderOrOfficer);
        if (mGOButtonGeneral.ActiveSelf != guilds.UserGuildId.Length > 0) mGOButtonGeneral.SetActive(guilds.UserGuildId.Length > 0);
    }

    private void Show(ChatRoom.RoomType room)
    {
        if (room == CurrentRoom) return;
        CurrentRoom = room;
        Refresh();
        Changed?.Invoke();
    }

    private void Refresh()
    {
        UIUtils.enableButton(mGOButtonGeneral, CurrentRoom == GUILD);
        UIUtils.enableButton(mGOButtonLeaders, CurrentRoom == OFFICERS);
    }
}

/// <summary>The town's notices, or what its people have achieved.</summary>
public sealed class ScreenChatActivityLeftPanel : Component
{
    public enum eActivityMode { E_ANNOUNCEMENTS, E_ACTIVITY }

    [Part("ButtonAnnouncements")] private SceneObject mGOButtonAnnouncements = null!;
    [Part("ButtonGameReport")] private SceneObject mGOButtonActivity = null!;

    public Action? Changed { private get; set; }

    public eActivityMode ActivityMode { get; private set; }

    [Tap("ButtonAnnouncements")] public void announcementsPressed() => Show(eActivityMode.E_ANNOUNCEMENTS);
    [Tap("ButtonGameReport")] private void activityPressed() => Show(eActivityMode.E_ACTIVITY);

    protected override void OnCreated() => Refresh();

    private void Show(eActivityMode mode)
    {
        if (mode == ActivityMode) return;
        ActivityMode = mode;
        Refresh();
        Changed?.Invoke();
    }

    private void Refresh()
    {
        UIUtils.enableButton(mGOButtonAnnouncements, ActivityMode == eActivityMode.E_ANNOUNCEMENTS);
        UIUtils.enableButton(mGOButtonActivity, ActivityMode == eActivityMode.E_ACTIVITY);
    }
}
