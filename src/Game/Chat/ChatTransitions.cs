using static Stonewake.Game.Flow.ManagerGameFlow;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;
using static Stonewake.Game.Flow.Outcome;
using static Stonewake.Game.Flow.Steps;

namespace Stonewake.Game.Chat;

/// <summary>The chat lies over the town, a battle or the guild, and leads back there.</summary>
internal static class ChatTransitions
{
    [From(E_NEW_CHAT)]
    private static Outcome Chat(TTransition to) => to.mTo switch
    {
        // Whoever came to the chat from the town has no guild's hall open to go back to.
        E_GUILDS_MAIN when !ScreenManager.Instance.exists(GuildTransitions.Hall) => ToScreen(to, GuildTransitions.Hall, "", "CityBuilding", "Chat"),
        E_CITY_BUILDING or E_PLAYING or E_GUILDS_MAIN => Back(to),
        E_CHANGE_CHANNEL => ToPopup(to, "ChatChangeChannel"),
        E_CHAT_REPORT => ToPopup(to, "ChatOptions", $"E_OPTIONS;{to.mParam1};{to.mParam2}"),
        E_CHAT_EDIT_HEADER => ToPopup(to, "ChatOptions", "E_EDIT_HEADER"),
        _ => Reject,
    };

    [From(E_CHANGE_CHANNEL, E_CHAT_REPORT, E_CHAT_EDIT_HEADER)]
    private static Outcome Popups(TTransition to) => to.mTo is not E_NEW_CHAT ? Reject : Back(to).Then<ScreenChat>("Chat", screen =>
    {
        if (to.mParam1.Length > 0) screen.ChangeChannel(to.mParam1);
        else screen.RefreshData();
    });
}
