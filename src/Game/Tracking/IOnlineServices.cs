namespace Stonewake.Game.Tracking;

/// <summary>What the game needs of its maker's online services.</summary>
public interface IOnlineServices
{
    /// <summary>Once, before the first session. False if the services do not know this game.</summary>
    bool configureSdk(string applicationId, string buildId, string gameSku, string gameVersion, string startEvent, IReadOnlyList<string> savedEvents);

    /// <summary>Opens a session with this device's own credentials.</summary>
    /// <param name="previousEvents">What earlier sessions could not send.</param>
    /// <returns>The player's profile id; null if there is no session.</returns>
    Task<string?> createSession(string previousEvents);

    bool pushEvent(string name, string? customData);

    /// <summary>All events that still wait, as a text to keep until the next session.</summary>
    Task<string> popUnsentEvents(string previousEvents);
    string popUnsentEventsEndOfGame(string previousEvents);

    void changeState(bool isSuspended);
}

/// <summary>There are no such services on this system. The player has an id all the same, made from his number, and nothing leaves the machine.</summary>
public sealed class NoOnlineServices : IOnlineServices
{
    public bool configureSdk(string applicationId, string buildId, string gameSku, string gameVersion, string startEvent, IReadOnlyList<string> savedEvents) =>
        true;

    public Task<string?> createSession(string previousEvents)
    {
        var number = System.Security.Cryptography.SHA256.HashData(System.Text.Encoding.UTF8.GetBytes(GameSessionManager.SharedInstance.GetUID()));
        return Task.FromResult<string?>(new Guid(number.AsSpan(0, 16)).ToString());
    }

    public bool pushEvent(string name, string? customData) => false;
    public Task<string> popUnsentEvents(string previousEvents) => Task.FromResult("");
    public string popUnsentEventsEndOfGame(string previousEvents) => "";
    public void changeState(bool isSuspended) { }
}
