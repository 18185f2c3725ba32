namespace Stonewake.Game.Chat;

/// <summary>The rooms from which the player wants to hear nothing.</summary>
public sealed class MutedRooms
{
    private readonly HashSet<int> rooms = [];

    public static MutedRooms Instance => SingletonManager.Get<MutedRooms>();

    public void addRoom(int roomId) => rooms.Add(roomId);
    public void removeRoom(int roomId) => rooms.Remove(roomId);
    public bool isRoomMuted(int roomId) => rooms.Contains(roomId);

    public void loadPersistence(JsonNode? muted)
    {
        rooms.Clear();
        foreach (var room in muted as JsonArray ?? []) rooms.Add(room.AsInt());
    }
}
