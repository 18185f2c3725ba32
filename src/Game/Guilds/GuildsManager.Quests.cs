using Stonewake.Rules.Guilds;
using static Stonewake.Game.Guilds.GuildsManager.EQuestsState;
using static Stonewake.Game.Guilds.ManagerGuilds.eError;

namespace Stonewake.Game.Guilds;

/// <summary>What guilds can undertake, and what the player's own has undertaken.</summary>
public sealed partial class GuildsManager
{
    public enum QuestInstanceState
    {
        /// <summary>Its price is being put together.</summary>
        E_QUEST_PENDING,
        E_QUEST_STARTED, E_QUEST_CANCELLED, E_QUEST_COMPLETED, E_QUEST_EXPIRED,
    }

    /// <summary>How far the catalogue is.</summary>
    public enum EQuestsState
    {
        E_QUESTS_UNKNOWN, E_QUESTS_LOCAL_FILE_CHECK, E_QUESTS_READ, E_QUESTS_NEED_CALL_DELTAS, E_QUESTS_MAKING_DELTAS,
        /// <summary>Ready with what the device has.</summary>
        E_QUESTS_FINISH_NO_DELTAS,
        E_QUESTS_FINISH,
    }

    private readonly OrderedDictionary<int, GuildQuest> m_kGuildQuests = [];
    private readonly OrderedDictionary<string, GuildQuestInstance> m_kGuildQuestInstances = [];
    private EQuestsState m_eQuestsState;

    public bool GetQuestsAreReady => m_eQuestsState is E_QUESTS_FINISH_NO_DELTAS or E_QUESTS_FINISH;

    public IReadOnlyDictionary<int, GuildQuest> GetGuildAllQuests() => m_kGuildQuests;
    public GuildQuest? GetGuildQuestByID(int code) => m_kGuildQuests.GetValueOrDefault(code);

    public IReadOnlyDictionary<string, GuildQuestInstance> GetGuildAllQuestInstances() => m_kGuildQuestInstances;
    public GuildQuestInstance? GetGuildQuestInstanceByID(string id) => m_kGuildQuestInstances.GetValueOrDefault(id);

    /// <summary>Those that there are.</summary>
    public List<GuildQuestInstance> GetGuildQuestsInstanceWithIDs(IEnumerable<string> ids) =>
        [.. ids.Select(GetGuildQuestInstanceByID).OfType<GuildQuestInstance>()];

    public void Quests_AddInstance(GuildQuestInstance instance) => m_kGuildQuestInstances[instance.m_strUniqueID] = instance;
    public void Quest_RemoveAll() => m_kGuildQuestInstances.Clear();

    /// <summary>A new login: what guilds can undertake may have changed.</summary>
    public void Quest_Reset()
    {
        if (!GetQuestsAreReady) return;
        Quest_RemoveAll();
        m_eQuestsState = E_QUESTS_NEED_CALL_DELTAS;
    }

    /// <summary>What the device has, and then what has changed since.</summary>
    public void Quests_Deltas()
    {
        if (m_eQuestsState == E_QUESTS_UNKNOWN)
        {
            m_eQuestsState = E_QUESTS_LOCAL_FILE_CHECK;
            QuestArchive.ProcessWithLocalQuestZIPFile();
            m_eQuestsState = E_QUESTS_READ;
            foreach (var quest in QuestArchive.Quests_Read()) CreateGuildQuest(quest.Code, quest.Definition);
        }
        var listener = m_kGuildsListener;
        if (!GameSessionManager.SharedInstance.IsLogged())
        {
            m_eQuestsState = E_QUESTS_FINISH_NO_DELTAS;
            listener.onQuestAreReady(false);
            return;
        }
        m_eQuestsState = E_QUESTS_MAKING_DELTAS;
        // Without an archive nothing is known as of any time, and everything is new.
        ServerManager.SharedInstance.Ask(GUILDS_QUESTS_DELTAS,
            new() { ["ids"] = new JsonArray([.. m_kGuildQuests.Keys.Select(static code => JsonValue.Create(code))]), ["timestamp"] = QuestArchive.TimeStamp },
            [Done, 400, Unavailable], (status, reply) =>
            {
                try
                {
                    if (status == Done) Change(reply);
                }
                catch (Exception error)
                {
                    World.Current.Log.Exception(error);
                }
                // The catalogue is ready, whatever came.
                m_eQuestsState = E_QUESTS_FINISH;
                listener.onQuestAreReady(true);
            });
    }

    public void CreateGuildQuest(int code, JsonNode definition)
    {
        if (!m_kGuildQuests.ContainsKey(code)) m_kGuildQuests[code] = new(definition.DeepClone());
    }

    /// <summary>What the new definition leaves out is kept, and so is a name in a language that it leaves out.</summary>
    public void UpdateGuildQuest(int code, JsonNode definition)
    {
        if (GetGuildQuestByID(code) is not { } known) return;
        var changed = definition.DeepClone();
        foreach (var key in (string[])["name", "gameData", "goals", "eventDisplayName"])
            if (!changed.Has(key) && known.Definition[key] is { } kept) changed[key] = kept.DeepClone();
        if (changed.Members("eventDisplayName") is { } names)
            foreach (var (language, name) in known.Definition.Members("eventDisplayName") ?? [])
                if (!names.ContainsKey(language)) names[language] = name?.DeepClone();
        m_kGuildQuests[code] = new(changed);
    }

    /// <summary>Asks how the quests of the player's guild are, by the codes of what was chosen.</summary>
    public void Quests_Status() => Ask(GUILDS_QUESTS_STATUS, null, Done, (listener, reply) =>
    {
        var told = new List<string>();
        foreach (var (code, list) in reply as JsonObject ?? [])
        {
            if (!int.TryParse(code, out var parent) || GetGuildQuestByID(parent) is null) continue;
            foreach (var details in list as JsonArray ?? [])
            {
                var instance = GetGuildQuestInstanceByID(details.Text("questId")) ?? new();
                instance.ProcessQuestInstanceDetails(details!, parent);
                Quests_AddInstance(instance);
                told.Add(instance.m_strUniqueID);
            }
        }
        listener.onQuestStatusSucceeded(told);
    }, static (listener, error, _) => listener.onQuestStatusFailed(error), (404, E_GUILD_INVALID_CONFIG));

    private void Change(JsonNode? deltas)
    {
        var (add, update, remove) = (deltas.Items("add") ?? [], deltas.Items("update") ?? [], deltas.Items("remove") ?? []);
        foreach (var quest in add) CreateGuildQuest(quest.Int("code"), quest!);
        foreach (var quest in update) UpdateGuildQuest(quest.Int("code"), quest!);
        foreach (var code in remove) m_kGuildQuests.Remove(code.AsInt());
        if (add.Count + update.Count + remove.Count > 0) QuestArchive.CreateQuestsZIP(m_kGuildQuests.Values, deltas.Long("timestamp"));
    }
}
