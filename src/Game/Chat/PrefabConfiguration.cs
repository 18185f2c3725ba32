using Stonewake.Engine.Ui;
using static Stonewake.Game.Chat.ChatRoom.RoomType;

namespace Stonewake.Game.Chat;

/// <summary>
/// The way into the chat on a screen. Something new that is said for all, or in the guild, opens a line beside it for a moment.
/// It waits until the first lessons are over.
/// </summary>
public sealed class PrefabConfiguration
{
    private enum eChatState { E_VISIBLE, E_NO_VISIBLE }

    /// <summary>Seconds in which the line opens and shuts, and for which it is open.</summary>
    private const float CHAT_TEXT_FX_TIME = 0.1f, TimeOpen = 2;

    private static readonly Vector3 Shut = new(1, 0, 1);

    private readonly SceneObject mGOMainChat;
    private readonly SceneObject? mGOChatBackground;
    private readonly TextView? mGOChatText;
    private readonly VisualFXManager mChatFXs = new();
    private eChatState mChatState = eChatState.E_VISIBLE;
    private ChatRoom.RoomType mRoomType = GENERAL;

    public PrefabConfiguration(SceneObject panel)
    {
        mGOMainChat = panel;
        if (panel.FindBelow("ChatText").Exists(out var text)) mGOChatText = text.Get<TextView>();
        mGOChatBackground = panel.FindBelow("Panel");
        if (mGOChatBackground.Exists()) mGOChatBackground.Node.LocalScale = Shut;
        ManagerChat.getThis().OnNewEntry += OnNewEntry;
    }

    public bool IsValid => mGOMainChat.Exists();

    public void UnsubscribeToNewEntries() => ManagerChat.getThis().OnNewEntry -= OnNewEntry;

    public void update()
    {
        var chat = ManagerChat.getThis();
        var isThere = TutorialManager.Instance.IsMainTutorialComplete() && chat.IsLogged
            && (chat.IsInRoom(GENERAL) || chat.IsInRoom(GUILD) || chat.IsInRoom(NUMERIC));
        if (mGOMainChat.ActiveSelf != isThere) mGOMainChat.SetActive(isThere);
        if (!isThere) return;
        mChatFXs.update();
        if (!mChatFXs.Updating && mChatState == eChatState.E_NO_VISIBLE) __setChatLastMessage();
    }

    private void OnNewEntry(ChatRoom.RoomType roomType, Entry? newEntry)
    {
        if (roomType is not (GENERAL or GUILD)) return;
        mRoomType = roomType;
        if (newEntry is { IsBanned: false } && !mChatFXs.Updating) mChatState = eChatState.E_NO_VISIBLE;
    }

    private void __setChatLastMessage()
    {
        mChatState = eChatState.E_VISIBLE;
        if (!mGOChatText.Exists() || ManagerChat.getThis().GetRoom(mRoomType).Messages.LastOrDefault(static entry => !entry.IsBanned) is not { } newest) return;
        mGOChatText.ReadsTags = false;
        mGOChatText.Text = Beginning(SystemMessages.FormatSystemMessage(newest.Text).Text);
        mChatFXs.clear();
        mChatFXs.addScale(mGOChatBackground, CHAT_TEXT_FX_TIME, 0, IEaseFunction.eType.E_LINEAL, false, false, Shut, Vector3.One);
        mChatFXs.addScale(mGOChatBackground, CHAT_TEXT_FX_TIME, TimeOpen, IEaseFunction.eType.E_LINEAL, false, false, Vector3.One, new Vector3(1, 0, 0));
    }

    private static string Beginning(string said)
    {
        var length = GlobalConstants.INPUT_FIELD_CHARACTER_LIMIT_CHAT_TEXT_PREVIEW;
        if (said.Length <= length) return said;
        return said[..(char.IsHighSurrogate(said[length - 1]) ? length - 1 : length)] + "...";
    }
}
