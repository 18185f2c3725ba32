using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;
using static Stonewake.Game.Guilds.UIScrollListFilterTypeGuildsSearch;

namespace Stonewake.Game.Guilds;

/// <summary>Guilds that suit the player, or those with a certain name.</summary>
public sealed class PopupGuildSearch : IPopup
{
    private const int ShortestName = 3;

    [Part("InfoText")] private TextView info = null!;
    [Part("ButtonViewRequest")] private SceneObject view = null!;
    [Part("ButtonClear")] private SceneObject clear = null!;
    [Part("ButtonRefreshTimer")] private SceneObject others = null!;
    [Part("NextSuggestions")] private Countdown next = null!;
    [Part("InputField")] private TextField field = null!;
    [Part("EmptyState")] private SceneObject nothing = null!;
    [Part("SelectedFX")] private SceneObject selected = null!;
    [Part("AnchorLoader")] private SceneObject loader = null!;
    [Part("List")] private SceneObject area = null!;

    private eSearchMode mSearchMode;
    private string mPreviousName = "", mGuild = "";
    private UIScrollList? mScrollList;
    private bool mWaits;

    private static ManagerGuilds Guilds => ManagerGuilds.getThis();
    private static ManagerGameFlow Flow => ManagerGameFlow.getThis();

    public override void configure(string parameters)
    {
        mGuild = Guilds.UserGuildId;
        field.Check = static (text, _, added) => UIUtils.validateName(added, text);
        field.Ended += __endEditing;
        next.follow(static () => Guilds.NextSuggestionAvailableAt is > 0 and var left ? left : -1);
        if (Guilds.LastSuggestedGuildIds.Count > 0) __refreshList();
        else Suggest();
    }

    public override void translate()
    {
        base.translate();
        var waiting = Guilds.hasRequests(ManagerGuilds.eRequestStatus.PENDING);
        UIUtils.setGOVisible(view, waiting);
        UIUtils.setText(info,
            TranslationsManager.Instance.get(waiting ? "TID_GUILDS_REQUEST_SENT"
                : Guilds.UserGuildId.Length == 0 ? "TID_GUILDS_NO_REQUEST_SENT"
                : "TID_GUILDS_DETAIL_LEAVE_GUILD"));
    }

    public override void update()
    {
        UIUtils.setGOVisible(others, !mWaits && mSearchMode == eSearchMode.SUGGESTED && Guilds.NextSuggestionAvailableAt <= 0);
        if (mGuild == Guilds.UserGuildId) return;
        // A guild has let the player in, or he has left his own, while he looks around.
        mGuild = Guilds.UserGuildId;
        translate();
        if (!mWaits) __refreshList();
    }

    /// <summary>A letter may have gone out from here.</summary>
    public override void forceClose() => Flow.changeState(E_GUILDS_MAIN, () =>
    {
        close();
        ManagerGuilds.handleGuildChangeState();
    });

    /// <summary>The player has asked a guild, or one of them has changed.</summary>
    public void refresh()
    {
        if (mScrollList is { Filter: { } list } && mScrollList.Box.Exists(out var box)) list.mFilterType.reorder(box);
        translate();
    }

    [Tap("ButtonViewRequest")]
    public void viewRequest() => Flow.changeState(E_GUILD_DETAIL, null,
        Guilds.UserRequests.Values.FirstOrDefault(static request => request.Status == ManagerGuilds.eRequestStatus.PENDING)?.GuildId ?? "");

    [Tap("ButtonRefreshTimer")]
    private void Suggest()
    {
        mSearchMode = eSearchMode.SUGGESTED;
        Wait();
        Guilds.getGuildSuggestions(() => __showSuggestions(failed: false), _ => __showSuggestions(failed: true));
    }

    /// <summary>The player may look for a name by now: then its answer is still to come.</summary>
    private void __showSuggestions(bool failed)
    {
        if (mSearchMode == eSearchMode.SUGGESTED) __refreshList(failed);
    }

    [Tap("ButtonClear")]
    private void Clear()
    {
        (mSearchMode, mPreviousName, field.Text) = (eSearchMode.SUGGESTED, "", "");
        __refreshList();
    }

    private void __endEditing(string name)
    {
        name = name.Trim();
        if (name == mPreviousName) return;
        if (name.Length == 0) Clear();
        else if (name.Length < ShortestName) UIUtils.showFeedbackText("TID_TEXT_MINIMUM_CHARACTERS");
        else
        {
            (mSearchMode, mPreviousName) = (eSearchMode.SEARCH, name);
            Wait();
            if (!Guilds.searchGuildsByName(name, () => __refreshList(), _ => Failed())) Failed();
        }

        // The same name may be tried again.
        void Failed()
        {
            mPreviousName = "";
            __refreshList(failed: true);
        }
    }

    private void Wait()
    {
        mWaits = true;
        UIUtils.showNotBlockingLoader(loader);
        UIUtils.setGOVisible(area, false);
        UIUtils.setGOVisible(nothing, false);
    }

    /// <param name="failed">Nobody knows whether there is such a guild.</param>
    private void __refreshList(bool failed = false)
    {
        if (!this.Exists()) return;
        mWaits = false;
        loader.Node.DestroyChildren();
        UIUtils.setGOVisible(area, true);
        UIUtils.setGOVisible(selected, mSearchMode == eSearchMode.SEARCH);
        UIUtils.setGOVisible(clear, mSearchMode == eSearchMode.SEARCH);
        UIUtils.setText(nothing, TranslationsManager.Instance.get(failed ? "TID_GUILDS_DIALOG_CONFIRMATION_GENERAL_ERROR_DESC" : "TID_GUILDS_SEARCH_EMPTY"));
        mScrollList?.clean();
        mScrollList = new UIScrollList(ScrollBox.eScrollType.E_VERTICAL, Owner, multiple: false, center: false,
            canPick: false, "", "Box", scrollBar: true, UIScrollListFilterClass.idGuildsSearch(mSearchMode));
        mScrollList.setCallbackLoaded(() => UIUtils.setGOVisible(nothing, mScrollList.Count == 0));
    }
}

/// <summary>A guild in the list.</summary>
public sealed class PopupGuildSearchListItem : IScrollBoxItem
{
    [Part("GuildName")] private TextView guildName = null!;
    [Part("LevelValue")] private TextView level = null!;
    [Part("MembersAmount")] private TextView members = null!;
    [Part("GuildActivityText")] private TextView activity = null!;
    [Part("Conditions")] private TextView? conditions = null;
    [Part("TextUnavailable")] private TextView? why = null;
    [Part("ButtonJoin")] private SceneObject? button = null;
    [Part("ButtonJoinText")] private TextView? buttonText = null;

    public GuildsManager.Guild Guild { get; private set; } = null!;

    /// <summary>When the row was made.</summary>
    public bool IsAvailable { get; private set; }
    public override string Id => Guild.m_strID;

    public void configure(GuildsManager.Guild guild)
    {
        (Guild, IsAvailable) = (guild, ManagerGuilds.getThis().isGuildAvailable(guild));
        refresh();
    }

    public void refresh()
    {
        var words = new GuildWords(Guild);
        UIUtils.setText(guildName, Guild.m_strName);
        UIUtils.setText(level, words.Level);
        UIUtils.setText(members, words.Members);
        UIUtils.setText(activity, words.Activity);
        UIUtils.setText(conditions, words.Conditions);
        UIUtils.setText(why, words.Refusal);
        UIUtils.setText(buttonText, words.Join);
        if (button.Exists()) UIUtils.setGOVisible(button, ManagerGuilds.getThis().UserGuildId.Length == 0);
    }

    public override void translate() => refresh();

    [Tap("ButtonInfo")] private void Look() => ManagerGameFlow.getThis().changeState(E_GUILD_DETAIL, null, Id);

    private void Refresh()
    {
        if (PopupManager.Instance.get<PopupGuildSearch>("GuildSearch").Exists(out var search)) search.refresh();
    }

    protected override void OnCreated()
    {
        if (button.Exists()) UIUtils.setButtonCallback(button, () => Joining.Join(Guild, Refresh));
    }
}
