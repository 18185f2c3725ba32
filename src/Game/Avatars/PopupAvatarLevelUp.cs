using System.Globalization;
using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Avatars;

/// <summary>The avatar has reached a new level. Its parameter is the place that the player comes from and returns to.</summary>
public sealed class PopupAvatarLevelUp : IPopup
{
    public enum eComesFrom { E_VICTORY, E_DEFEAT, E_ACHIEVEMENTS, E_DAILY_MISSIONS, E_EVENT, E_BUBBLE_TASK }

    private static readonly ManagerGameFlow.eGameState[] Origins = [E_VICTORY, E_FAILURE_NAV, E_MISSIONS, E_MISSIONS, E_EVENTS_DETAIL, E_BUBBLES_TASKS];

    [Part("LevelTxt")] private TextView? mGOLevelText = null;
    [Part("LootLayout")] private SceneObject? mGOLoot = null;
    [Part("ButtonCollect")] private PushButton? collect = null;

    private eComesFrom mComesFrom;

    public override Action? BackCallback => __ok;

    public override void configure(string parameters)
    {
        _ = Enum.TryParse(parameters, out mComesFrom);
        if (collect.Exists()) collect.Clicked += __ok;
        RewardsParser.getRewards(AvatarManager.Instance.Rewards, new RewardsParser.Option_All()).addLoot(mGOLoot, RewardsParser.eUIType.E_INLINE);
    }

    public override void translate() =>
        UIUtils.setText(mGOLevelText, TranslationsManager.Instance.get("TID_LEVEL", AvatarManager.Instance.Level.ToString(CultureInfo.InvariantCulture)));

    public override void forceClose() { }

    private void __ok()
    {
        ManagerGameFlow.getThis().changeState(Origins[(int)mComesFrom]);
        close();
    }
}
