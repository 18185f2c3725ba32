using System.Globalization;
using Stonewake.Engine.Ui;
using static Stonewake.Game.Chat.ChatRoom.RoomType;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Chat;

/// <summary>
/// The rooms of the town, and what is said in them. Its parameter is the place from which the player comes: "E_CITY_BUILDING", "E_BATTLE" or "E_GUILDS".
/// </summary>
public sealed class ScreenChat : IScreen
{
    private const string Items = "UI/Screens/ScreenChat Items/";
    private const float AtEnd = 0.001f;

    [Part("SectionTabs")] private SceneObject tabs = null!;
    [Part("GeneralLeft")] private SceneObject generalLeft = null!;
    [Part("GuildLeft")] private ScreenChatGuildLeftPanel mGuildLeftPanel = null!;
    [Part("GameActivityLeft")] private ScreenChatActivityLeftPanel mActivityLeftPanel = null!;
    [Part("ButtonMain")] private SceneObject buttonMain = null!;
    [Part("ButtonChannel")] private SceneObject buttonChannel = null!;
    [Part("ButtonChannelText")] private TextView channelName = null!;
    [Part("ChannelEmptyState")] private SceneObject channelEmpty = null!;
    [Part("ButtonChange")] private PushButton change = null!;
    [Part("GuildMessage")] private TextView guildMessage = null!;
    [Part("ButtonEditMessageM")] private SceneObject editMessage = null!;
    [Part("NoGuildMessage")] private SceneObject noGuild = null!;
    [Part("AnchorLoadingGuilds")] private SceneObject guildLoading = null!;
    [Part("Messages")] private SceneObject messages = null!;
    [Part("MoreMessagesDown")] private SceneObject down = null!;
    [Part("Notification")] private SceneObject news = null!;
    [Part("InputRow")] private SceneObject inputRow = null!;
    [Part("InputField")] private TextField input = null!;

    private ManagerChat chat = null!;
    private ScrollBox box = null!;
    private ButtonGroup? group;
    private ChatRoom.RoomType shown, lastGeneral;
    private DateTime? lastDay;
    private TextView? welcome;
    private ManagerGameFlow.eGameState from = E_CITY_BUILDING;

    public override string NavBar => "ScreenNavigationBar";
    public override INavBar.eItem[] RightNavBarComponents => [INavBar.eItem.E_HOME, INavBar.eItem.E_CURRENCY_ENERGY];
    public override INavBar.eItem[] LeftNavBarComponents => [INavBar.eItem.E_BACK_BUTTON];
    public override Action? BackCallback => __closeChat;
    public override Action? HomeCallback => __home;

    private ChatRoom Room => chat.GetRoom(shown);
    /// <summary>The notices of the town are in sight.</summary>
    private bool IsBoard => shown == GENERAL_ACTIVITY && mActivityLeftPanel.ActivityMode == ScreenChatActivityLeftPanel.eActivityMode.E_ANNOUNCEMENTS;
    private static bool HasGuild => ManagerGuilds.getThis().UserGuildId.Length > 0;

    public override void configure(string parameters)
    {
        chat = ManagerChat.getThis();
        from = parameters switch { "E_BATTLE" => E_PLAYING, "E_GUILDS" => E_GUILDS_MAIN, _ => E_CITY_BUILDING };
        box = ScrollBox.create(multi: false, centerWhenPossible: false, createScrollBar: true,
            messages, "Scroll", ScrollBox.eScrollType.E_VERTICAL, canPickElements: false)!;
        box.setPrecalculatedSize(default);
        input.Check = static (text, _, added) => UIUtils.validateChatText(added, text);
        input.Sent += _ => Send();
        mGuildLeftPanel.Changed = () =>
        {
            if (shown is GUILD or OFFICERS) __setMode(mGuildLeftPanel.CurrentRoom);
        };
        mActivityLeftPanel.Changed = () =>
        {
            if (!IsBoard) ManagerAnnouncements.Instance.getAnnouncements();
            RegenerateMessages();
        };
        group = new ButtonGroup((tab, _) => __setMode(tab switch { 0 => lastGeneral, 1 => mGuildLeftPanel.CurrentRoom, _ => GENERAL_ACTIVITY }),
            tabs, "", autoClickFirst: false);
        chat.OnNewEntry += OnNewEntry;
        chat.OnRoomEntryRemoved += OnRoomEntryRemoved;
        chat.OnNoMoreArchivedMessages += OnNoMoreArchivedMessages;
        chat.OnRoomJoined += Refresh;
        chat.OnRoomJoinFailed += Refresh;
        __setBackButtonMode(IBackButton.eType.E_ARROW_BACK);
        ManagerAnnouncements.Instance.getAnnouncements(() =>
        {
            if (this.Exists() && IsBoard) RegenerateMessages();
        });
        group.forceClick(HasGuild ? 1 : 0);
    }

    public override void translate() =>
        __setTitleTID(shown switch { GUILD or OFFICERS => "TID_CHAT_GUILD", GENERAL_ACTIVITY => "TID_CHAT_ACTIVITY", _ => "TID_CHAT_GENERAL" });

    public override void update()
    {
        if (shown != NUMERIC && guildLoading.ActiveSelf && !ManagerGuilds.getThis().MayBecomeKnown) Refresh(shown);
        // Somebody has sent the player away, or his guild is no more.
        if (shown == GUILD && !HasGuild && !noGuild.ActiveSelf && !guildLoading.ActiveSelf) Refresh(shown);
        var isUp = box.mArea.Y > box.OriginalArea.Y + 1 && box.ScrollPosition < 1 - AtEnd;
        if (down.ActiveSelf != isUp) down.SetActive(isUp);
        if (!isUp) news.SetActive(false);
    }

    /// <summary>Sits down at another table.</summary>
    public void ChangeChannel(string channel)
    {
        var room = chat.GetRoom(NUMERIC);
        if (room.Number == channel && room.State != ChatRoom.Status.NOT_JOINED)
        {
            __setMode(NUMERIC);
            return;
        }
        if (room.IsInRoom) chat.LeaveRoom(NUMERIC);
        chat.JoinRoom(NUMERIC, channel);
        __setMode(NUMERIC);
    }

    /// <summary>All that is there, with the newest in sight.</summary>
    public void RegenerateMessages()
    {
        box.clear();
        (lastDay, welcome) = (null, null);
        if (noGuild.ActiveSelf) return;
        if (IsBoard)
        {
            foreach (var notice in ManagerAnnouncements.Instance.Announcements.Where(static notice => notice.IsVisible && notice.Text.Length > 0)) Pin(notice);
            box.ScrollPosition = 1;
            return;
        }
        if (Room.IsInRoom && !Room.IsRetrievingArchive && shown != GENERAL_ACTIVITY)
        {
            var more = Add("ScreenChatMoreMessages");
            more.FindBelow("ButtonMore")!.Get<PushButton>()!.Clicked += () =>
            {
                box.remove(more, instant: true);
                chat.RetrieveArchivedMessages(shown);
            };
        }
        foreach (var entry in Room.Messages)
            if (shown != GENERAL_ACTIVITY || entry.Type == Entry.EntryType.GAME_RELATED) AddMessage(entry);
        if (Room.IsInRoom && shown != GENERAL_ACTIVITY)
        {
            var line = Add("ScreenChatChatItemWelcomeMessage");
            welcome = line.FindBelow("MessageText")!.Get<TextView>();
            UIUtils.setText(line.FindBelow("Time"), Entry.TimeOf(TimeUtils.NowUTC));
            UpdateMessage();
        }
        box.ScrollPosition = 1;
    }

    /// <summary>Without those whom the player does not want to hear. He goes on reading where he is.</summary>
    public void LeaveOutBanned()
    {
        var place = box.ScrollPosition;
        RegenerateMessages();
        box.ScrollPosition = place;
    }

    private void UpdateMessage()
    {
        if (welcome.Exists()) welcome.Text = Room.UserCount <= 1
            ? Text("TID_CHAT_WELCOME_SINGULAR")
            : Text("TID_CHAT_WELCOME_PLURAL", Room.UserCount.ToString(CultureInfo.InvariantCulture));
    }

    protected override void OnDestroyed()
    {
        chat.OnNewEntry -= OnNewEntry;
        chat.OnRoomEntryRemoved -= OnRoomEntryRemoved;
        chat.OnNoMoreArchivedMessages -= OnNoMoreArchivedMessages;
        chat.OnRoomJoined -= Refresh;
        chat.OnRoomJoinFailed -= Refresh;
        base.OnDestroyed();
    }

    [Tap("ButtonMain")] private void __main() => __setMode(GENERAL);
    [Tap("ButtonChannel")] private void __channel() => __setMode(NUMERIC);
    [Tap("ButtonChange")] private void __change() => ManagerGameFlow.getThis().changeState(E_CHANGE_CHANNEL);
    [Tap("ButtonEditMessageM")] private void __editMessage() => ManagerGameFlow.getThis().changeState(E_CHAT_EDIT_HEADER);
    [Tap("ButtonMoreDown")] private void MoreMessagesDownPressed() => box.ScrollPosition = 1;

    [Tap("ButtonSend")]
    private void __send()
    {
        Send();
        input.Focus();
    }

    private void Send()
    {
        var text = input.Text.Trim();
        if (text.Length == 0) return;
        if (!Room.IsInRoom)
        {
            UIUtils.showFeedbackText("TID_SERVER_FEEDBACK_STILL_LOST");
            return;
        }
        input.Text = "";
        ProfanityFilter.Instance.Check(text, TranslationsManager.Instance.ISO.ToString(), out var shownText);
        chat.SendMessage(shown, shownText);
        input.Focus();
    }

    private void __setMode(ChatRoom.RoomType type)
    {
        shown = type;
        if (type is GENERAL or NUMERIC) lastGeneral = type;
        if (type is GUILD) SeeGuild();
        UIUtils.setGOVisible(generalLeft, type is GENERAL or NUMERIC);
        UIUtils.setGOVisible(mGuildLeftPanel.Owner, type is GUILD or OFFICERS);
        UIUtils.setGOVisible(mActivityLeftPanel.Owner, type is GENERAL_ACTIVITY);
        Refresh(type);
        translate();
    }

    /// <summary>The server's clock may be a moment ahead.</summary>
    private void SeeGuild()
    {
        var (now, newest) = (TimeUtils.NowServer, chat.GetRoom(GUILD).Messages.Select(static entry => entry.TimeStamp).DefaultIfEmpty().Max());
        (PersistenceManager.Instance.SeenGuildChatNewMessages, PersistenceManager.Instance.LastTimeSeenGuildChatMessages) = (true, newest > now ? newest : now);
        GameNotificationsManager.Instance.forceExecute();
    }

    private void Pin(ManagerAnnouncements.TAnnouncement notice)
    {
        var paper = Add("ScreenChatChatItemNotice");
        UIUtils.setText(paper.FindBelow("MessageText"), notice.Text);
        UIUtils.setText(paper.FindBelow("Time"), notice.TimeAsString);
    }

    /// <summary>Who is where has changed.</summary>
    private void Refresh(ChatRoom.RoomType type)
    {
        RefreshData();
        if (type == shown) RegenerateMessages();
    }

    /// <summary>All but the messages: whoever comes back to them goes on reading where he was.</summary>
    public void RefreshData()
    {
        var table = chat.GetRoom(NUMERIC);
        buttonChannel.SetActive(table.IsInRoom);
        channelEmpty.SetActive(!table.IsInRoom);
        var joins = table.State == ChatRoom.Status.JOINING;
        change.Interactable = !joins;
        channelName.Text = Text("TID_CHAT_CHANNELX", table.Number);
        guildMessage.ReadsTags = false;
        guildMessage.Text = ManagerGuilds.getThis().Guild?.m_strChatWelcomeMessage ?? "";
        editMessage.SetActive(ManagerGuilds.getThis().GetRole() is ManagerGuilds.eUserRoleType.LEADER);
        var awaitsGuild = shown is GUILD or OFFICERS && ManagerGuilds.getThis().MayBecomeKnown;
        guildLoading.SetActive(awaitsGuild || joins && shown == NUMERIC);
        noGuild.SetActive(!HasGuild && !awaitsGuild && shown is GUILD or OFFICERS);
        UIUtils.enableButton(buttonMain, shown == GENERAL);
        UIUtils.enableButton(buttonChannel, shown == NUMERIC);
        UIUtils.setGOVisible(inputRow, shown != GENERAL_ACTIVITY && (shown is not (GUILD or OFFICERS) || HasGuild));
    }

    private void OnNewEntry(ChatRoom.RoomType type, Entry? entry)
    {
        if (type != shown || IsBoard) return;
        if (type == GUILD) SeeGuild();
        if (entry is null)
        {
            RegenerateMessages();
            box.ScrollPosition = 0;
            return;
        }
        // Nothing is new that cannot be seen.
        if (entry.IsBanned) return;
        // The date of a new day is shown at once.
        var stays = down.ActiveSelf && entry.Type != Entry.EntryType.I_SAY && entry.TimeStamp.ToLocalTime().Date == lastDay;
        AddMessage(entry);
        // Only the first line at a table tells how many sit there.
        UpdateMessage();
        if (stays) news.SetActive(true);
        else box.ScrollPosition = 1;
    }

    internal void OnRoomEntryRemoved(ChatRoom.RoomType type)
    {
        if (type != shown || IsBoard || box.Objects.ToList() is not { Count: > 0 } lines) return;
        var oldest = lines.FindIndex(static element => element.Get<ScreenChatChatItem>().Exists());
        if (oldest < 0) return;
        Remove(lines[oldest]);
        // A date without lines goes, too.
        if (oldest > 0 && IsDate(lines[oldest - 1]) && (oldest + 1 == lines.Count || IsDate(lines[oldest + 1]))) Remove(lines[oldest - 1]);

        // The others move up, and whoever reads them goes with them.
        void Remove(SceneObject line)
        {
            var place = box.Content.AnchoredPosition;
            box.Content.AnchoredPosition = place with { Y = MathF.Max(0, place.Y - ((RectNode)line.Node).Rect.Size.Y - box.Gap.Y) };
            box.remove(line, instant: true);
        }
    }

    private static bool IsDate(SceneObject element) => element.Name.StartsWith("ScreenChatChatItemDateMessage", StringComparison.Ordinal);

    private void OnNoMoreArchivedMessages(ChatRoom.RoomType type)
    {
        if (type == shown && box.getHolderAt(0).Exists(out var first) && first.FindBelow("ButtonMore").Exists()) box.remove(first, instant: true);
    }

    private void AddMessage(Entry entry)
    {
        if (entry.IsBanned) return;
        var day = entry.TimeStamp.ToLocalTime().Date;
        if (day != lastDay)
            Add("ScreenChatChatItemDateMessage").FindBelow("MessageText")!.Get<TextView>()!.Text = TimeUtils.GetLocalDateFromUTC(entry.TimeStamp);
        lastDay = day;
        Add(entry.Type switch
        {
            Entry.EntryType.GAME_RELATED => "ScreenChatChatItemUserActionMessage",
            Entry.EntryType.I_SAY => "ScreenChatChatItemOwn",
            _ => "ScreenChatChatItem"
        }).Get<ScreenChatChatItem>()!.configure(entry, Owner.GetOrAdd<AvatarFaceRenderer>());
    }

    private SceneObject Add(string template)
    {
        var element = box.Content.Make(Items + template);
        box.add(element);
        return element;
    }

    private void __closeChat()
    {
        ManagerGameFlow.getThis().changeState(from, close);
        ManagerAnnouncements.Instance.getAnnouncements();
    }

    /// <summary>From a guild's hall it is one way more.</summary>
    private void __home()
    {
        __closeChat();
        if (from == E_GUILDS_MAIN && ScreenManager.Instance.get<IScreen>(GuildTransitions.Hall).Exists(out var hall)) hall.home();
    }

    private static string Text(string tid, string parameter = "") => TranslationsManager.Instance.get(tid, parameter);
}

/// <summary>A message. It is as high as its text, which is shown as it was typed.</summary>
public sealed class ScreenChatChatItem : Component
{
    [Part("Message")] private TextView message = null!;
    [Part("Time")] private TextView time = null!;
    [Part("PlayerName")] private TextView? sender = null;
    [Part("Icon")] private ImageView? icon = null;
    [Part("Button")] private PushButton? options = null;
    [Part("Face")] private TextureView? face = null;

    public void configure(Entry entry, AvatarFaceRenderer painter)
    {
        if (face.Exists()
            && (entry.Type == Entry.EntryType.I_SAY ? AvatarManager.Instance.AvatarData
                : entry.Look is { } look ? TAvatarData.loadAvatarData(look, 1, 0)
                : null) is { } avatar) painter.GenerateFace(face, avatar, isNear: true);
        var (text, picture, colour) = entry.Type == Entry.EntryType.GAME_RELATED ? SystemMessages.FormatSystemMessage(entry.Text) : (entry.Text, "", "");
        message.ReadsTags = false;
        message.Text = "a";
        var line = message.PreferredHeight(message.RectNode.Rect.Size.X);
        message.Text = text;
        RectNode.SetSize(RectNode.Rect.Size with { Y = RectNode.Rect.Size.Y + message.PreferredHeight(message.RectNode.Rect.Size.X) - line });
        time.Text = entry.Time;
        if (sender.Exists())
        {
            sender.ReadsTags = false;
            sender.Text = $"[{(entry.Type == Entry.EntryType.I_SAY ? TranslationsManager.Instance.get(entry.User) : entry.User)}]";
        }
        if (options.Exists())
        {
            options.ComponentEnabled = entry.Type == Entry.EntryType.SOMEONE_SAYS;
            options.Clicked += () => ManagerGameFlow.getThis().changeState(E_CHAT_REPORT, null, entry.UserID, entry.User);
        }
        if (icon.Exists() && World.Current.Assets.Load<Sprite>(picture).Exists(out var sprite)) icon.Sprite = sprite;
        if (colour.Length > 0) message.Colour = UIUtils.hexStrtoColor(colour, applyAlpha: false);
    }
}
