using Stonewake.Engine.Ui;
using Stonewake.Rules.Arena;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Arena;

/// <summary>How a season has ended for the player, the oldest first. The arena opens it again while there is another one.</summary>
public sealed class PopupPVPEndSeason : IPopup
{
    /// <summary>So long the old league is seen.</summary>
    private const float UntilRise = 0.8f;

    [Part("LeagueIcon")] private ImageView leagueIcon = null!;
    [Part("LeagueName")] private TextView mGOLeagueName = null!;
    [Part("SubtitleResult")] private TextView mGOSubtitleResult = null!;
    [Part("BGResult")] private SceneObject rays = null!;
    [Part("ParticlesHolder")] private SceneObject mGOParticlesAnchor = null!;
    [Part("Place")] private SceneObject? place = null;
    [Part("AmountRank")] private TextView? rank = null;
    [Part("AmountRankingPoints")] private TextView? points = null;
    [Part("Loot")] private SceneObject? loot = null;
    [Part("LootLayout")] private SceneObject? lootLayout = null;
    [Part("Confetti")] private SceneObject? confetti = null;

    private TPVPPendingReward? mLastPendingReward;
    private bool mIsDirectDemote;

    public override Action? BackCallback => __no;

    public override void configure(string parameters)
    {
        mIsDirectDemote = PVPManager.Instance.IsDirectDemote;
        mLastPendingReward = PVPManager.Instance.PendingRewards.Values.FirstOrDefault()?.FirstOrDefault();
        if (mLastPendingReward is not { } result)
        {
            __close();
            return;
        }
        var hasPlayed = result.ValidType == TPVPPendingReward.eValidType.E_VALID_REWARDS;
        leagueIcon.Sprite = World.Current.Assets.Load<Sprite>(PVPManager.getLeagueIconBySku(result.NewLeagueSku));
        rays.SetActive(result.Action != TPVPLeague.eAction.E_NONE);
        if (result.Action == TPVPLeague.eAction.E_DEMOTE) rays.Get<ImageView>()!.Sprite = World.Current.Assets.Load<Sprite>("UI/Art/Frames/Rays@ember");
        UIUtils.setActive(place, hasPlayed);
        UIUtils.setActive(loot, hasPlayed);
        UIUtils.setText(rank, ArenaTexts.Number(result.Position));
        UIUtils.setText(points, ArenaTexts.Number(result.Score));
        if (hasPlayed) PVPManager.getVisualRewardBySku(result.RewardSku).addLoot(lootLayout, RewardsParser.eUIType.E_INLINE);
        UIUtils.CreateParticlesFor("Particles/2D/UIVFX/UIGodRays", mGOParticlesAnchor, "ui_godrays");
        if (result.Action == TPVPLeague.eAction.E_PROMOTE) Run(Rise(result));
    }

    private IEnumerator<Wait?> Rise(TPVPPendingReward result)
    {
        var reached = leagueIcon.Sprite;
        leagueIcon.Sprite = World.Current.Assets.Load<Sprite>(PVPManager.getLeagueIconBySku(result.LeagueSku));
        yield return Wait.Seconds(UntilRise);
        leagueIcon.Sprite = reached;
        UIUtils.uiTrigger("Rise", leagueIcon.Owner);
        if (confetti.Exists()) UIUtils.CreateParticlesFor("Particles/2D/UIVFX/UIConfetti", confetti, "level_up");
    }

    public override void translate()
    {
        if (mLastPendingReward is not { } result) return;
        var texts = TranslationsManager.Instance;
        UIUtils.setText(mGOLeagueName, texts.get(PVPManager.getLeagueTIDBySku(result.NewLeagueSku)));
        mGOSubtitleResult.Owner.SetActive(result.Action != TPVPLeague.eAction.E_NONE);
        UIUtils.setText(mGOSubtitleResult,
            texts.get(result.Action == TPVPLeague.eAction.E_PROMOTE ? "TID_END_SEASON_RESULT_PROMOTE" : "TID_END_SEASON_RESULT_DEMOTE"));
    }

    /// <summary>News want to be seen, where there are any.</summary>
    public override void forceClose()
    {
        if (mIsDirectDemote) __no();
    }

    [Tap("ButtonCollect")]
    private void __no()
    {
        if (mLastPendingReward is not { } result) __close();
        else
        {
            if (lootLayout.Exists()) FlyingPrize.From(lootLayout);
            ManagerGameFlow.getThis().addActionPVPRewardApply(result.Key, __close);
        }
    }

    private void __close() => ManagerGameFlow.getThis().changeState(E_ARENA, close);
}
