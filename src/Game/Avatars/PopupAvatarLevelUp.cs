using System.Globalization;
using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Avatars;

/// <summary>
/// The avatar has reached a new level. Its parameters are the place that the player comes from and returns to, and the level when it is not the present one.
/// </summary>
public sealed class PopupAvatarLevelUp : IPopup
{
    public enum eComesFrom { E_VICTORY, E_DEFEAT, E_ACHIEVEMENTS, E_DAILY_MISSIONS, E_EVENT, E_BUBBLE_TASK }

    private static readonly ManagerGameFlow.eGameState[] Origins = [E_VICTORY, E_FAILURE_NAV, E_MISSIONS, E_MISSIONS, E_EVENTS_DETAIL, E_BUBBLES_TASKS];

    private const float UntilRise = 0.7f;

    [Part("LevelTxt")] private TextView mGOLevelText = null!;
    [Part("LootLayout")] private SceneObject mGOLoot = null!;
    [Part("ParticlesHolder")] private SceneObject particles = null!;

    private eComesFrom mComesFrom;
    private int level;

    public override Action? BackCallback => __ok;

    public override void configure(string parameters)
    {
        var pieces = parameters.Split(',');
        _ = Enum.TryParse(pieces[0], out mComesFrom);
        level = pieces.Length > 1 && int.TryParse(pieces[1], CultureInfo.InvariantCulture, out var reached) ? reached : AvatarManager.Instance.Level;
        if (AvatarManager.Instance.GetLevelNode(level + 1) is null) ManagerChat.getThis().SendChatBroadcast_ReachAvatarMaxLevel();
        RewardsParser.getRewards(AvatarManager.Instance.GetLevelNode(level)?.Rewards ?? "", new RewardsParser.Option_All())
            .addLoot(mGOLoot, RewardsParser.eUIType.E_INLINE);
        UIUtils.CreateParticlesFor("Particles/2D/UIVFX/UIConfetti", particles, "ui_confetti");
        Run(Rise());
    }

    public override void translate() => Write(level);

    public override void forceClose() { }

    /// <summary>The old level, until everybody looks; then the new one lands in its place.</summary>
    private IEnumerator<Wait?> Rise()
    {
        yield return null;
        Write(level - 1);
        yield return Wait.Seconds(UntilRise);
        Write(level);
        UIUtils.uiTrigger("Rise", mGOLevelText.Owner);
        GameAudioManager.SharedInstance.PlayUISound(GlobalConstants.MENUS_SFX_FOLDER + "count_up");
    }

    private void Write(int number) =>
        UIUtils.setText(mGOLevelText, TranslationsManager.Instance.get("TID_LEVEL", number.ToString(CultureInfo.InvariantCulture)));

    [Tap("ButtonCollect")]
    private void __ok()
    {
        ManagerGameFlow.getThis().changeState(Origins[(int)mComesFrom]);
        FlyingPrize.From(mGOLoot);
        if (RudovuDuzuvoManager.Instance.showNotificationRangeLevel(level))
        {
            var texts = TranslationsManager.Instance;
            UIUtils.showBannerText(texts.get("TID_AFK_REWARD_IMPROVE_CURRENCIES"), texts.get("TID_AFK_REWARD_IMPROVE_GENERAL"));
        }
        close();
    }
}
