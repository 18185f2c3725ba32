/*
 * Applies server replies to the content tables, the popups and the player's experiment.
 * GetCustomizationsFromServer sends the request, and OnCustomizerResponseCMD applies an online
 * reply at once or writes another one to a file, from which ApplyCustomiser takes it later. Both
 * ways end in ApplyCustomiserResponse, which passes each entry to ProcessContent and so to
 * AlterRulesFiles and ProcessPopup. Changed rows are remembered in m_kChangedDefinitionNodes until
 * ResetContentToOriginalValues. The listener hears of each stage, and m_iCustomizationCode carries
 * the current code to the methods that mark values and popups with it.
 */
namespace Stonewake.Game.Content.Customiser;

/// <summary>An A/B experiment that the player takes part in.</summary>
public sealed record Experiment(string m_strName, long m_iGroupCode, string m_strGroupName);

/// <summary>Lets the server change rows of the content tables, show popups and run experiments for some players and some days.
/// Every changed row keeps its own values, and one call brings all of them back.</summary>
public sealed partial class CustomizerManager : Component
{
    private const string CMD_CUSTOMIZER = "customizer";
    private const string CUSTOMISER_APPLIES = "/api/customizer/applies";

    /// <summary>
    /// Changed rows by the table name that the rule used. A row that several rules change under one
    /// name is listed once, and the names are what the listener is told on a reset.
    /// </summary>
    private readonly Dictionary<string, HashSet<DefinitionNode>> m_kChangedDefinitionNodes = [];
    /// <summary>
    /// Never null, so the calls need no check; the base class does nothing.
    /// </summary>
    private CustomizerListener m_kCustomizationListener = new();
    private Experiment? m_kExperiment;
    private long m_iCustomizationCode = -1;

    public static CustomizerManager SharedInstance => GameContext.SharedInstance.AddMainComponent<CustomizerManager>();

    /// <summary>The events of a reply, as the server wrote them.</summary>
    public event Action<JsonArray>? LiveEventsReceived;

    private static GameSessionManager Session => GameSessionManager.SharedInstance;
    /// <summary>
    /// The client's version is part of the path, so a reply stored under one version is not read
    /// under another.
    /// </summary>
    private static string StoredReply => $"customiser/{ServerManager.SharedInstance.GetServerConfig().m_strClientVersion}/sCustomise.json";

    public void SetListener(CustomizerListener? listener) => m_kCustomizationListener = listener ?? new CustomizerListener();
    public Experiment? GetExperiment() => m_kExperiment;

    protected override void OnCreated()
    {
        var network = NetworkManager.SharedInstance;
        network.RegistryCmdToEndPoint("/game", CMD_CUSTOMIZER, OnCustomizerResponseCMD);
        network.RegistryEndPoint(CUSTOMISER_APPLIES, NetworkManager.EPacketEncryption.E_ENCRYPTION_NONE, [200, 204, 500], OnCustomizerApplies);
        RegisterPopups(network);
    }

    public void GetCustomizationsFromServer()
    {
        // Without a login nothing is sent, and so no onCustomizationFinished follows from this
        // call.
        if (!Session.IsLogged()) return;
        var body = new JsonObject
        {
            ["sid"] = Session.GetSessionID(), ["newUser"] = ServerManager.SharedInstance.GetServerAuthBConfig().Flag("new"),
            ["ageRestricted"] = GDPRManager.SharedInstance.IsAgeRestrictionEnabled()
        };
        ServerManager.SharedInstance.FlushActionsNow("/game", CMD_CUSTOMIZER, body, null);
    }

    /// <summary>Asks whether anything new applies after what the player has just done.</summary>
    public void CheckIfCustomizerApplies() => ServerManager.SharedInstance.SendCommand(CUSTOMISER_APPLIES, ServerManager.AsPlayer());

    /// <summary>Writes values into rows: {table: {sku: {attribute: value}}}.</summary>
    public void AlterRulesFiles(JsonNode? rules)
    {
        // Collects the names so that the listener hears once, after all rows are written, and not
        // in the middle of the changes.
        var changed = new HashSet<string>();
        foreach (var (file, rows) in rules as JsonObject ?? [])
        {
            if (rows is not JsonObject changes) continue;
            // The name needs to be only a part of a file's path, and the first category that
            // matches is taken.
            if (DefinitionsManager.SharedInstance.GetCategoryForContentFile(file) is not { } category)
            {
                m_kCustomizationListener.onCustomizationError(eCustomizerError.E_NO_CATEGORY_FOUND, file, "", "");
                continue;
            }
            foreach (var (sku, values) in changes)
            {
                if (DefinitionsManager.SharedInstance.GetDefinition(category, sku) is not { } row)
                {
                    m_kCustomizationListener.onCustomizationError(eCustomizerError.E_NO_DEFINITION_FOUND, file, sku, "");
                    continue;
                }
                // Values go in as text, whatever type they have in the JSON.
                foreach (var (attribute, value) in values as JsonObject ?? []) Change(file, row, attribute, value.AsText());
                if (!m_kChangedDefinitionNodes.TryGetValue(file, out var nodes)) m_kChangedDefinitionNodes[file] = nodes = [];
                nodes.Add(row);
                changed.Add(file);
            }
        }
        if (changed.Count > 0) m_kCustomizationListener.onCustomizationChangedFiles(changed);
    }

    public void ResetContentToOriginalValues()
    {
        // Copied, because Keys is a view of the dictionary and would be empty after Clear.
        var restored = m_kChangedDefinitionNodes.Keys.ToArray();
        foreach (var row in m_kChangedDefinitionNodes.Values.SelectMany(nodes => nodes)) row.ResetToOriginalValues();
        m_kChangedDefinitionNodes.Clear();
        if (restored.Length > 0) m_kCustomizationListener.onCustomizationChangedFiles(restored);
        // Told even if no row had been changed. Popups and the experiment are left as they are.
        m_kCustomizationListener.onContentRestored();
    }

    private void Change(string file, DefinitionNode row, string attribute, string value)
    {
        // An attribute that the row lacks is added and then reported, so this error does not mean
        // that the value was refused.
        if (row.Has(attribute)) row.ChangeValueByCustomizer(attribute, value, m_iCustomizationCode);
        else
        {
            row.AddValueByCustomizer(attribute, value, m_iCustomizationCode);
            m_kCustomizationListener.onCustomizationError(eCustomizerError.E_NO_ATTRIBUTE_FOUND, file, row.sku, attribute);
        }
    }

    /// <summary>What the server has sent for later, if it still holds.</summary>
    /// <param name="isTargetableAllowed">Also what is meant for chosen players only.</param>
    public bool ApplyCustomiser(bool isTargetableAllowed)
    {
        var stored = Read(FileUtils.ReadText(StoredReply));
        // A reply that ends exactly now has already run out. True means only that the reply was
        // applied; its entries may all have been passed over.
        if (stored.Members("ttl").Long("endDate") <= Now) return false;
        ApplyCustomiserResponse(stored, isOnline: false, isTargetableAllowed);
        m_kCustomizationListener.onCustomizationFinished();
        return true;
    }

    /// <summary>An online reply holds now, another one is only kept. Whoever waits goes on after any, also after one that nobody can read.</summary>
    private bool OnCustomizerResponseCMD(string? body, string url, int status)
    {
        // Null if the body cannot be read. Then nothing is applied or stored, and a reply stored
        // before stays as it is.
        var reply = Read(body);
        if (reply.Members("configs").Flag("isOnline")) ApplyCustomiserResponse(reply, isOnline: true, isTargetableAllowed: false);
        else if (reply is not null && FileUtils.WriteText(StoredReply, body!)) m_kCustomizationListener.onCustomizationStored();
        m_kCustomizationListener.onCustomizationFinished();
        return false;
    }

    /// <summary>
    /// Fresh and stored replies both pass through here, which is why the whole body is written to
    /// the file and not just this part.
    /// </summary>
    private static JsonObject? Read(string? body) => JsonReading.Parse(body).Members("data").Members("res");

    private void ApplyCustomiserResponse(JsonObject? reply, bool isOnline, bool isTargetableAllowed)
    {
        // Each applied reply replaces all popups, also those already handed out. Changed rows are
        // not reset here, so the changes of several replies add up.
        popups.Clear();
        foreach (var customisation in reply.Items("customizations") ?? [])
        {
            // Dates and targeting are checked for stored replies only; an online reply is taken as
            // it comes.
            if (!isOnline && !IsValid(customisation, isTargetableAllowed)) continue;
            // Has to be set before ProcessContent, which leads to the methods that read it.
            m_iCustomizationCode = customisation.Long("code");
            ProcessContent(customisation, isOnline);
        }
        // -1 stands for a missing value and is not passed on; 0 is.
        if (reply.Long("timeToNext", -1) is not -1 and var next) m_kCustomizationListener.onTimeToNextReceived(next);
        var events = reply.Items("liveEvents") ?? [];
        // A server may leave out what is 0.
        foreach (var told in events.OfType<JsonObject>())
            foreach (var moment in LiveEvent.Moments) told[moment] ??= 0;
        // Raised for every applied reply, with an empty array if it has no events.
        LiveEventsReceived?.Invoke(events);
        // Only the first experiment that fits is taken, and its rules are written after those of
        // the customisations. If none fits, m_kExperiment keeps its value.
        if ((reply.Items("experiment") ?? []).FirstOrDefault(experiment => isOnline || IsValid(experiment, isTargetableAllowed)) is { } chosen)
        {
            m_kExperiment = new Experiment(chosen.Text("name"), chosen.Long("code"), chosen.Text("groupName"));
            ProcessContent(chosen, isOnline);
        }
        // Comes last, because popups of the experiment must be in the list too, or their counts
        // and pictures would be removed.
        CleanAndPreparePopupFolders();
    }

    private void ProcessContent(JsonNode? customisation, bool isOnline)
    {
        if (customisation.Has("timeToEnd")) m_kCustomizationListener.onTimeToEndReceived(customisation.Long("timeToEnd"));
        // Each content entry is a call of its own, so the listener may hear of changed files
        // several times in one reply.
        foreach (var content in customisation.Items("content") ?? []) AlterRulesFiles(content.At("rules"));
        foreach (var popup in customisation.Items("popups") ?? []) ProcessPopup(popup, isOnline);
    }

    /// <summary>
    /// Both ends belong to the span: from 1000 to 2000, an entry holds at 1000 and at 2000 but not
    /// at 2001.
    /// </summary>
    private static bool IsValid(JsonNode? entry, bool isTargetableAllowed) =>
        entry.Long("startDate") <= Now && Now <= entry.Long("endDate") && (isTargetableAllowed || !entry.Flag("targetable"));

    /// <summary>
    /// NowUTCDouble times 1000, cut to a whole number. The dates in replies are compared with it
    /// and must be in the same unit.
    /// </summary>
    private static long Now => (long)(TimeUtils.NowUTCDouble * 1000);

    private bool OnCustomizerApplies(string? body, string url, int status)
    {
        // The other registered statuses, 204 and 500, pass without a word to the listener.
        if (status == 200) m_kCustomizationListener.onCustomizerApplies();
        return false;
    }
}
