using System.Globalization;
using Stonewake.Engine.Ui;
using Stonewake.Rules.Guilds;

namespace Stonewake.Game.Guilds.Quests;

/// <summary>What it is about, and for whom.</summary>
public sealed class InfoQuestTab : Component
{
    [Part("ParagraphEvent")] private TextView text = null!;
    [Part("TextDuration")] private TextView duration = null!;
    [Part("QuestGuildLevel")] private SceneObject needsLevel = null!;
    [Part("TextGuildLevel")] private TextView level = null!;
    [Part("QuestParticipants")] private SceneObject needsPeople = null!;
    [Part("TextParticipants")] private TextView people = null!;
    [Part("AllRewards")] private SceneObject rewards = null!;
    [Part("ButtonEventExternal")] private SceneObject external = null!;
    [Part("ShopButton")] private SceneObject shop = null!;
    [Part("CancelQuest")] private SceneObject note = null!;

    private const float RoomForRewards = 810;

    private string mLink = "";

    public void configure(GuildQuest quest, GuildQuestInstance? instance)
    {
        var texts = TranslationsManager.Instance;
        mLink = quest.Link(texts.ISO.ToString(), "OPEN_URL");
        note.SetActive(instance is { m_eState: GuildsManager.QuestInstanceState.E_QUEST_PENDING });
        external.SetActive(mLink.Length > 0);
        shop.SetActive(quest.Link(texts.ISO.ToString(), "GAME_LINK") == "SHOP");
        UIUtils.setText(text, quest.Text(texts.ISO.ToString()));
        UIUtils.setText(duration, texts.get("TID_GUILDS_QUESTS_ACTIVE_INFO_DURATION", TimeUtils.getShortTime(quest.SecondsToComplete)));
        needsLevel.SetActive(quest.GuildLevel > 0);
        UIUtils.setText(level, texts.get("TID_GUILDS_QUESTS_ACTIVE_INFO_LEVEL", quest.GuildLevel.ToString(CultureInfo.InvariantCulture)));
        needsPeople.SetActive(quest.MinMembers > 0);
        UIUtils.setText(people, texts.get("TID_GUILDS_QUESTS_ACTIVE_INFO_PLAYERS", quest.MinMembers.ToString(CultureInfo.InvariantCulture)));
        QuestLook.AllRewardsOf(quest).addLoot(rewards, RewardsParser.eUIType.E_INLINE);
        // Many of them stand closer together.
        rewards.Node.LocalScale = new Vector3(MathF.Min(1, RoomForRewards / MathF.Max(1, rewards.Get<RowLayout>()!.PreferredWidth)));
    }

    [Tap("ButtonEventExternal")] private void __externalPressed() => HyperLinksManager.Instance.OpenUrl(mLink);
    [Tap("ShopButton")] private void __shopPressed() => ManagerGameFlow.getThis().openShop("", "");
}
