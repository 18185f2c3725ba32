namespace Stonewake.Game.Net;

/// <summary>What the player has done and the server has not confirmed yet. If a session ends before that, however it ends, the player's
/// next one brings it to the server.</summary>
internal sealed class UnconfirmedActions
{
    private const string KEY_UNCONFIRMED_ACTIONS = "Session.UnconfirmedActions";

    private sealed record Batch(string Uid, JsonObject Body)
    {
        /// <summary>The signature of its packet; none before it was sent in this run.</summary>
        public string? Packet { get; set; }

        /// <summary>None for one that an earlier run has left on the disk.</summary>
        public DateTime? Since { get; init; }
    }

    private readonly List<Batch> batches = [];

    private Task<bool> saving = Task.FromResult(true);

    private static PreferenceStore Preferences => World.Current.Preferences;

    /// <summary>From when on something would be lost if the program ended now. Null if it is on the disk.</summary>
    public DateTime? AtRiskSince => saving is { IsCompleted: true, Result: true } ? null : batches.Min(static batch => batch.Since);

    /// <summary>What the last run of the program left behind.</summary>
    public void Load()
    {
        batches.Clear();
        foreach (var batch in JsonReading.Parse(Preferences.GetText(KEY_UNCONFIRMED_ACTIONS)) as JsonArray ?? [])
            if (batch.Members("body") is { } body) batches.Add(new(batch.Text("uid"), (JsonObject)body.DeepClone()));
    }

    /// <summary>For the case that the program ends before it is confirmed.</summary>
    public void Save()
    {
        if (batches.Count == 0) Preferences.Delete(KEY_UNCONFIRMED_ACTIONS);
        else
            Preferences.SetText(KEY_UNCONFIRMED_ACTIONS,
                new JsonArray([.. batches.Select(static batch => new JsonObject { ["uid"] = batch.Uid, ["body"] = batch.Body.DeepClone() })]).ToJsonString());
        saving = Preferences.Save();
    }

    public void Add(string uid, JsonObject body, string? packet = null) => batches.Add(new(uid, body) { Packet = packet, Since = World.Current.Clock.UtcNow });

    /// <summary>How many results its answer must have.</summary>
    public int CountActions(string packet) => batches.Find(batch => batch.Packet == packet)?.Body.Items("args")?.Count ?? 0;

    /// <param name="send">Sends a batch and tells the signature of its packet.</param>
    public void Resend(string uid, Func<JsonObject, string> send)
    {
        foreach (var batch in batches)
            if (batch.Uid == uid) batch.Packet = send(batch.Body);
    }

    public void Confirm(string packet) => Remove(batches.Find(batch => batch.Packet == packet));

    /// <summary>The same for a packet with actions of a session before this one. False if it is none.</summary>
    public bool ConfirmEarlier(string packet, int session) => Remove(batches.Find(batch => batch.Packet == packet && batch.Body.Int("sid") != session));

    private bool Remove(Batch? batch)
    {
        if (batch is null) return false;
        batches.Remove(batch);
        if (Preferences.Has(KEY_UNCONFIRMED_ACTIONS)) Save();
        return true;
    }
}
