namespace Stonewake.Game.Chat.Halvern;

/// <summary>Who the player is for the chat service, and his letters there.</summary>
public sealed class UserProfileManager
{
    public enum InitStatus { INIT_NOT_STARTED, INIT_IN_PROGRESS, INIT_SUCCESS, INIT_FAILED }

    /// <summary>A letter as it was read.</summary>
    public sealed record MailboxReadJson(string from_fedid, string from_source, string title, string message);

    private const string PlayerNameKey = "PlayerName", LastProfile = "NORVSERVICES.LastProfileID";

    private string userProfileURL = "", productId = "";

    public static UserProfileManager Instance => SingletonManager.Get<UserProfileManager>();

    public InitStatus initStatus { get; private set; }

    /// <summary>What the player's own messages carry.</summary>
    public string federatedId { get; private set; } = "";
    public string accessToken { get; private set; } = "";

    public string PlayerName
    {
        get => World.Current.Preferences.GetText(PlayerNameKey);
        set
        {
            if (value.Length > 0) World.Current.Preferences.SetText(PlayerNameKey, value);
            else World.Current.Preferences.Delete(PlayerNameKey);
        }
    }

    /// <summary>Registers the device, or gets it a new token. While that goes on, and if it fails, the old one stays.</summary>
    public void Init(string userProfileURL, string productId)
    {
        (this.userProfileURL, this.productId, initStatus) = (userProfileURL, productId, InitStatus.INIT_IN_PROGRESS);
        var device = World.Current.Preferences.GetText(LastProfile, VEXOManager.SharedInstance.GetProfileID());
        if (device.Length == 0) device = Net.GameSessionManager.SharedInstance.GetUID();
        CoroutineManager.Instance.Send($"{userProfileURL}?action=register&productid={productId}&deviceuid={Uri.EscapeDataString(device)}&gcm_regid=gcm_regid",
            null, reply =>
        {
            var known = reply.Error.Length == 0 ? reply.Json.Members("device") : null;
            if (known is null || known.Text("error").Length > 0)
            {
                initStatus = InitStatus.INIT_FAILED;
                return;
            }
            (federatedId, accessToken) = (known.Text("federated_id", federatedId), known.Text(HalvernRequest.Token, accessToken));
            initStatus = InitStatus.INIT_SUCCESS;
        });
    }

    /// <param name="onSent">Is told what went wrong; nothing if it was sent.</param>
    /// <param name="expiry">Seconds for which it is kept.</param>
    /// <param name="autodestruct">It goes when it is read.</param>
    public void MailboxSend(Action<string> onSent, IReadOnlyCollection<string> participants, string message,
        string portal = "", string expiry = "", string title = "", bool autodestruct = true)
    {
        if (participants.Count > 0)
            Ask("send_message").AddField("productid", productId).AddField("destinations", string.Join('|', participants))
                .AddField("message", message).AddField("portal", portal).AddField("expiry", expiry)
                .AddField("title", title).AddField("autodestruct", autodestruct ? "" : "0").Send(reply => onSent(reply.Error));
    }

    /// <param name="onGet">Gets the letters, or what went wrong.</param>
    public void MailboxGet(Action<IReadOnlyList<MailboxReadJson>, string> onGet, string portal = "") =>
        Ask("get_messagebox").AddField("productid", productId).AddField("portal", portal).Send(reply =>
        {
            if (reply.Error.Length > 0) onGet([], reply.Error);
            else if (reply.Json is not JsonArray list) onGet([], "Error reading json array");
            else Read(new Queue<string>(list.Select(static letter => letter.Text("message_id"))), [], letters => onGet(letters, ""));
        });

    /// <summary>One after the other. One that cannot be read is left out.</summary>
    private void Read(Queue<string> ids, List<MailboxReadJson> letters, Action<List<MailboxReadJson>> onRead)
    {
        if (!ids.TryDequeue(out var id)) onRead(letters);
        else Ask("read_message").AddField("messageid", id).Send(reply =>
        {
            if (reply.Error.Length == 0 && reply.Json is JsonObject letter)
                letters.Add(new(letter.Text("from_fedid"), letter.Text("from_source"), letter.Text("title"), letter.Text("message")));
            Read(ids, letters, onRead);
        });
    }

    private HalvernRequest Ask(string action) => HalvernRequest.Get(userProfileURL, action);
}
