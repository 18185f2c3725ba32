namespace Stonewake.Game.Chat;

/// <param name="NickName">The player's id.</param>
/// <param name="PageSize">Older lines that are asked for at a time.</param>
public sealed record ChatConfig(string NickName, string Language, int MaxMessagesPerRoom, int PageSize, string ServerUrl, string ProfileConfigUrl);

public enum JoinFailedReason { CHAT_NOT_INITIALISED, SESSION_FOR_ALIAS_NOT_FOUND, SESSION_NOT_FOUND, ROOM_NOT_FOUND, SERVER_ERROR }

/// <summary>A chat service. All answers go to the listener, with the same alias of a room.</summary>
public interface IChat
{
    void Initialise(ChatConfig chatConfig, ChatListener chatListener);

    /// <summary>Nothing more comes from it.</summary>
    void Disconnect();
    void JoinRoom(string roomAlias);
    void LeaveRoom(string roomAlias);

    /// <summary>The next one who joins is told anew which room that is.</summary>
    void RemoveRoom(string roomAlias);
    void FetchArchive(string roomAlias, int maxMessages);
    void SendMessage(string roomAlias, ChatMessage message);
    int GetNumConnectedUsers(string roomAlias);
    void GetConnectedUsers(string roomAlias);
    void SetNickname(string nickname);
}

/// <summary>Hears the answers of a chat service.</summary>
public abstract class ChatListener
{
    /// <param name="userId">What the player's own messages carry.</param>
    public virtual void OnInitialised(string userId) { }
    public virtual void OnDisconnected() { }
    public virtual void OnInitialisationError(string message) { }
    public virtual void OnJoinRoom(string roomAlias) { }
    public virtual void OnJoinRoomFailed(string roomAlias, JoinFailedReason reason) { }
    public virtual void OnLeaveRoom(string roomAlias) { }
    public virtual void OnLeaveRoomFailed(string roomAlias, string error) { }
    public virtual void OnSendMessageFailed(string roomAlias, ChatMessage message, string error) { }
    public virtual void OnReadMessagesFailed(string roomAlias, string error) { }
    public virtual void OnNewMessage(string roomAlias, ChatMessage message) { }

    /// <param name="users">As the service calls them.</param>
    public virtual void OnGetConnectedUsers(string roomAlias, IReadOnlyList<string> users) { }
    public virtual void OnGetConnectedUsersFailed(string roomAlias, string error) { }

    /// <param name="messages">None means that there are no older ones.</param>
    public virtual void OnNewArchivedMessages(string roomAlias, IReadOnlyList<ChatMessage> messages) { }
}
