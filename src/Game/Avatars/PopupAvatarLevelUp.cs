using System.Globalization;
using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Avatars;

/// <summary>The avatar has reached a new level. Its parameters are the place that the player comes from and returns to, and the level when it is not the present one.</summary>
public sealed class PopupAvatarLevelUp : IPopup
{
    public enum eComesFrom { E_VICTORY, E_DEFEAT, E_ACHIEVEMENTS, E_DAILY_MISSIONS, E_EVENT, E_BUBBLE_TASK }

    private static readonly ManagerGameFlow.eGameState[] Origins = [E_VICTORY, E_FAILURE_NAV, E_MISSIONS, E_MISSIONS, E_EVENTS_DETAIL, E_BUBBLES_TASKS];

    [Part("LevelTxt")] private TextView mGOLevelText = null!;
    [Part("LootLayout")] private SceneObject mGOLoot = null!;

    private eComesFrom mComesFrom;
    private int level = AvatarManager.Instance.Level;

    public override Action? BackCallback => __ok;

    public override void configure(string parameters)
    {
        var pieces = parameters.Split(',');
        _ = Enum.TryParse(pieces[0], out mComesFrom);
        if (pieces.Length > 1 && int.TryParse(pieces[1], CultureInfo.InvariantCulture, out var reached)) level = reached;
        if (AvatarManager.Instance.GetLevelNode(level + 1) is null) ManagerChat.getThis().SendChatBroadcast_ReachAvatarMaxLevel();
        RewardsParser.getRewards(AvatarManager.Instance.GetLevelNode(level)?.Rewards ?? "", new RewardsParser.Option_All()).addLoot(mGOLoot, RewardsParser.eUIType.E_INLINE);
    }

    public override void translate() =>
        UIUtils.setText(mGOLevelText, TranslationsManager.Instance.get("TID_LEVEL", level.ToString(CultureInfo.InvariantCulture)));

    public override void forceClose() { }

    [Tap("ButtonCollect")]
    private void __ok()
    {
        ManagerGameFlow.getThis().changeState(Origins[(int)mComesFrom]);
        if (RudovuDuzuvoManager.Instance.showNotificationRangeLevel(level))
        {
            var texts = TranslationsManager.Instance;
            UIUtils.showBannerText(texts.get("TID_AFK_REWARD_IMPROVE_CURRENCIES", texts.get("TID_SOFT_CURRENCY_SINGULAR"), texts.get("TID_HARD_CURRENCY_SINGULAR"), texts.get("TID_AMBER_SINGULAR")), texts.get("TID_AFK_REWARD_IMPROVE_GENERAL"));
        }
        close();
    }
}
