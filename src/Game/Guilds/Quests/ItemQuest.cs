using System.Globalization;
using Stonewake.Engine.Ui;
using Stonewake.Rules.Definitions;
using Stonewake.Rules.Guilds;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;
using static Stonewake.Game.Guilds.GuildsManager.QuestInstanceState;

namespace Stonewake.Game.Guilds.Quests;

[Table("guildsQuestTypeIconDefinitions")]
public sealed record TQuestTypeIcon(string Sku, string Name, [Names("UI/Assets/Guild Quests/{0}")] string IconShop,
    [Names("UI/Assets/Guild Quests/{0}")] string IconScreen);

/// <summary>How quests look wherever they are shown.</summary>
internal static class QuestLook
{
    private static TranslationsManager Texts => TranslationsManager.Instance;

    public static string getEventDIsplayName(GuildQuest quest) => quest.Name(Texts.ISO.ToString());

    /// <summary>The quest's own picture.</summary>
    public static Sprite? getGuildIconBySku(string sku) => Load(DefinitionsManager.SharedInstance.Table<QuestIcon>()[sku]?.Icon);

    /// <summary>The picture of its kind in the hall.</summary>
    public static Sprite? getGuildScreenImageByType(eQuestType type) => Load(KindOf(type)?.IconScreen);

    /// <summary>The same where quests are chosen and looked at.</summary>
    public static Sprite? getGuildShopImageByType(eQuestType type) => Load(KindOf(type)?.IconShop);

    public static Sprite? Frame(GuildQuest quest) =>
        World.Current.Assets.Load<Sprite>("UI/Art/Frames/Tab@"
            + quest.Type switch
            {
                eQuestType.E_CREATURES => "sky",
                eQuestType.E_COLLECTION => "epic",
                eQuestType.E_CURRENCIES => "gold",
                eQuestType.E_BATTLE => "ember",
                _ => "leaf"
            });

    private static Sprite? Load(string? picture) => picture is null ? null : World.Current.Assets.Load<Sprite>("UI/Assets/Guild Quests/" + picture);

    private static TQuestTypeIcon? KindOf(eQuestType type) => DefinitionsManager.SharedInstance.Table<TQuestTypeIcon>()
        .FirstOrDefault(row => row.Name == (type == eQuestType.E_CURRENCIES ? "resources" : type.ToString()[2..].ToLowerInvariant()));

    /// <summary>All that a quest can bring one helper.</summary>
    public static TRewardPack AllRewardsOf(GuildQuest quest)
    {
        var rewards = RewardsParser.getRewards(DefinitionsManager.SharedInstance.getRewards(quest, 100, 1, 1), new RewardsParser.Option_All());
        foreach (var step in quest.Objectives.SelectMany(static goal => goal.Steps)) rewards.addReward(RewardsParser.JSONToList(step.Prize));
        return rewards;
    }

    /// <summary>In place of the name of somebody who has left.</summary>
    public const string Unknown = "########";

    public static string NameOf(string userId) =>
        ManagerGuilds.getThis().Guild?.m_kMembers.GetValueOrDefault(userId) is { } member ? ManagerGuilds.getMemberName(member) : Unknown;

    public static string RoleOf(string userId) => ManagerGuilds.getThis().Guild?.m_kMembers.GetValueOrDefault(userId) is { } member
        ? Texts.get(ManagerGuilds.getRoleTID(ManagerGuilds.getMemberRole(member)))
        : "-";

    /// <summary>How much of it is done, in percent; before it has begun how much of its price is there.</summary>
    public static double Done(GuildQuestInstance instance) => instance.m_eState == E_QUEST_PENDING
        ? 100 - 100.0 * Missing(instance) / instance.Quest!.ActivationPrice.Amount
        : ManagerGuilds.getThis().getTotalProgressByQuestId(instance);

    /// <summary>What still has to be put in.</summary>
    public static int Missing(GuildQuestInstance instance) =>
        Math.Max(0, instance.Quest!.ActivationPrice.Amount - ManagerGuilds.getThis().getTotalContributions(instance.m_strUniqueID));

    public static string Percent(double percentage) =>
        TranslationsManager.Instance.get("TID_PERCENTAGE", ((int)percentage).ToString(CultureInfo.InvariantCulture));
}

/// <summary>A quest of the guild: what it is, how far it is, and how long it still takes.</summary>
public sealed class ItemQuest : IScrollBoxItem
{
    [Part("Face")] private ImageView face = null!;
    [Part("QuestImage")] private ImageView picture = null!;
    [Part("QuestName")] private TextView questName = null!;
    [Part("ProgressBarForeground")] private ImageView bar = null!;
    [Part("CurrencyIcon")] private SceneObject icon = null!;
    [Part("Amount")] private TextView amount = null!;
    [Part("State")] private TextView state = null!;
    [Part("TimeLeft")] private Countdown timeLeft = null!;
    [Part("Notification")] private SceneObject notification = null!;

    private GuildQuestInstance? mInstance;

    public override string Id => mInstance?.m_strUniqueID ?? "";

    public void configure(GuildQuestInstance instance)
    {
        mInstance = instance;
        var (guilds, quest, id) = (ManagerGuilds.getThis(), instance.Quest!, instance.m_strUniqueID);
        (picture.Sprite, face.Sprite) = (QuestLook.getGuildScreenImageByType(quest.Type), QuestLook.Frame(quest));
        timeLeft.follow(() => instance.m_eState switch
        {
            E_QUEST_PENDING => guilds.getRemainingQuestInstanceContributeTime(id),
            E_QUEST_STARTED => guilds.getRemainingQuestInstanceCompleteTime(id),
            _ => guilds.getRemainingQuestInstanceFinishedTime(id) is > 0 and var shown ? shown : guilds.getRemainingQuestInstanceExpiredTime(id),
        });
        notification.SetActive(guilds.hasExpiredRewards(instance));
        icon.SetActive(instance.m_eState == E_QUEST_PENDING);
        TSingleReward.createReward(quest.ActivationPrice.Currency, quest.ActivationPrice.Amount)!.loadIconInGO(icon);
        translate();
    }

    public override void translate()
    {
        if (mInstance is not { } instance) return;
        var done = QuestLook.Done(instance);
        UIUtils.setText(questName, QuestLook.getEventDIsplayName(instance.Quest!));
        UIUtils.setText(amount, instance.m_eState == E_QUEST_PENDING ? UIUtils.formatWhole(QuestLook.Missing(instance)) : QuestLook.Percent(done));
        UIUtils.setText(state, TranslationsManager.Instance.get("TID_GUILDS_QUEST_STATE_" + instance.m_eState.ToString()["E_QUEST_".Length..]));
        bar.FillAmount = (float)done / 100;
    }

    [Tap("ButtonOpen")] private void Open() => ManagerGameFlow.getThis().changeState(E_QUESTS_DETAIL, null, Id);
}

/// <summary>A place for a quest: taken, free, or for a brighter hall.</summary>
public sealed class QuestSlot : Component
{
    [Part("ItemQuest")] private ItemQuest quest = null!;
    [Part("AddQuest")] private SceneObject add = null!;
    [Part("EmptySlot")] private SceneObject empty = null!;
    [Part("NotAvailable")] private SceneObject closed = null!;
    [Part("Body")] private TextView body = null!;
    [Part("CanceledText")] private TextView cancelled = null!;

    /// <param name="requiredLevel">From when on the guild has this place.</param>
    /// <param name="cancelledQuest">One that was called off; the place tells it.</param>
    public void configure(GuildQuestInstance? instance, GuildQuest? cancelledQuest, int requiredLevel)
    {
        var (isOpen, texts) = (ManagerGuilds.getThis().getUserGuildLevel() >= requiredLevel, TranslationsManager.Instance);
        quest.Owner.SetActive(instance is not null);
        if (instance is not null) quest.configure(instance);
        var mayChoose = ManagerGuilds.getThis().IsLeaderOrOfficer;
        add.SetActive(isOpen && instance is null && mayChoose);
        empty.SetActive(isOpen && instance is null && !mayChoose);
        closed.SetActive(!isOpen && instance is null);
        UIUtils.setText(body, texts.get("TID_GUILDS_LOCKED_ITEM", requiredLevel.ToString(CultureInfo.InvariantCulture)));
        UIUtils.setText(cancelled,
            isOpen && instance is null && cancelledQuest is not null ? texts.get("TID_GUILDS_QUEST_CANCELED", QuestLook.getEventDIsplayName(cancelledQuest)) : "");
    }

    [Tap("AddQuest")] private void Add() => ManagerGameFlow.getThis().changeState(E_QUESTS_SHOP);
}

/// <summary>The hall's second tab: what the guild is doing, and what it has done.</summary>
public sealed class ScreenGuildsQuestsTab : Component
{
    private const int Slots = 5;

    [Part("EmptyStateQuestExpired")] private SceneObject nothingOver = null!;

    private UIScrollList? mScrollListExpired;

    /// <summary>What the list of ended ones shows. It stays where the player has moved it until something in it changes.</summary>
    private string? mListed;

    private static ManagerGuilds Guilds => ManagerGuilds.getThis();

    /// <summary>The others have not been idle.</summary>
    public void configure()
    {
        refresh();
        if (Guilds.IsIdle && Guilds.UserGuildId.Length > 0) Guilds.__questStateAndProgress();
    }

    public void refresh()
    {
        var over = Guilds.QuestInstances.Where(static quest => quest.IsOver && Guilds.getRemainingQuestInstanceFinishedTime(quest.m_strUniqueID) > 0)
            .OrderByDescending(Guilds.hasExpiredRewards)
            .ThenBy(static quest => quest.m_iFinishedAt)
            .ToArray();
        var open = GuildsManager.SharedInstance.GetGuildQuestsInstanceWithIDs(Guilds.Slots.Where(static id => id is { Length: > 0 }))
            .FindAll(static instance => instance.Quest is not null);
        var cancelled = new Queue<GuildQuest>(Guilds.QuestInstances.Where(static quest => quest.m_eState == E_QUEST_CANCELLED)
            .Select(static quest => quest.Quest!)
            .Distinct());
        foreach (var (index, slot) in Owner.GetAllBelow<QuestSlot>().Take(Slots).Index())
        {
            var chosen = open.ElementAtOrDefault(index);
            slot.configure(chosen, chosen is null && cancelled.TryDequeue(out var quest) ? quest : null, ManagerGuilds.getUnlockSlotLevel(index + 1));
        }
        nothingOver.SetActive(over.Length == 0);
        var listed = string.Join(' ', over.Select(static quest => (quest.m_strUniqueID, quest.m_eState, Guilds.hasExpiredRewards(quest), (int)QuestLook.Done(quest))));
        if (listed == mListed) return;
        mListed = listed;
        mScrollListExpired?.clean();
        mScrollListExpired = new UIScrollList(ScrollBox.eScrollType.E_HORIZONTAL, Owner, multiple: false, center: false, canPick: false, "", "Scroll",
            UIScrollListFilterClass.idGuildQuestsExpired(over));
    }

    [Tap("ButtonQuestShop")] private void Shop() => ManagerGameFlow.getThis().changeState(E_QUESTS_SHOP);
    [Tap("ChatButton")] private void Chat() => ManagerGameFlow.getThis().changeState(E_NEW_CHAT);
}
