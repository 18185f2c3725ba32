using System.Globalization;
using Stonewake.Engine.Ui;

namespace Stonewake.Game.Guilds.Quests;

/// <summary>Somebody who helped, or put something in.</summary>
public sealed class ParticipationItem : IScrollBoxItem
{
    [Part("Number")] private TextView number = null!;
    [Part("Username")] private TextView username = null!;
    [Part("LevelValue")] private TextView level = null!;
    [Part("Amount")] private TextView amount = null!;
    [Part("Icon")] private SceneObject icon = null!;
    [Part("Own")] private SceneObject own = null!;

    /// <param name="good">What the amount is of.</param>
    public void configure(int position, string userId, long score, TSingleReward? good)
    {
        UIUtils.setText(number, position.ToString(CultureInfo.InvariantCulture));
        var (texts, member) = (TranslationsManager.Instance, ManagerGuilds.getThis().Guild?.m_kMembers.GetValueOrDefault(userId));
        UIUtils.setText(username, QuestLook.NameOf(userId));
        UIUtils.setText(level, member is null ? good is null ? "-" : QuestLook.Unknown
            : good is null ? $"{texts.get("TID_LEVEL2")} {ManagerGuilds.getMemberLevel(member).ToString(CultureInfo.InvariantCulture)}"
            : texts.get(ManagerGuilds.getRoleTID(ManagerGuilds.getMemberRole(member))));
        UIUtils.setText(amount, UIUtils.formatWhole(score));
        own.SetActive(userId == ManagerGuilds.OwnId);
        icon.SetActive(good is not null);
        good?.loadIconInGO(icon);
    }
}
