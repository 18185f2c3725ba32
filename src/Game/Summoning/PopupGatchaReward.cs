using Stonewake.Engine.Ui;

namespace Stonewake.Game.Summoning;

/// <summary>What was in a trunk. Parameters: the pack as text, ";" and the state that the player comes from.</summary>
public sealed class PopupGatchaReward : IPopup
{
    /// <summary>Seconds in which a press beside it, or Escape, still means the trunk.</summary>
    private const double Reading = 1;

    [Part("Rewards")] private RewardPanel rewards = null!;

    [Part("ParticlesHolder")] private SceneObject particles = null!;
    [Part("LimitationInfo")] private SceneObject mGOLimitationInfo = null!;

    private bool mChanged;
    private double seen;
    private ManagerGameFlow.eGameState mGameState = ManagerGameFlow.eGameState.E_GATCHA;

    public override void configure(string parameters)
    {
        var split = parameters.LastIndexOf(';');
        if (split < 0) return;
        Enum.TryParse(parameters[(split + 1)..], out mGameState);
        rewards.show(TRewardPack.FromString(parameters[..split]));
        UIUtils.CreateParticlesFor("Particles/2D/UIVFX/UIGodRays", particles, "ui_godrays");
    }

    public override void translate() => UIUtils.setLimitationInfo(mGOLimitationInfo);

    /// <summary>Tells once that the shelves for runes are full now.</summary>
    public override void update()
    {
        seen += World.Current.Clock.RealDelta;
        var limits = LimitationsManager.Instance;
        if (mChanged || mGameState is not (ManagerGameFlow.eGameState.E_GATCHA or ManagerGameFlow.eGameState.E_EVENTS_DETAIL)
            || limits.GameRunesFree < limits.SoftRunesInventory || !ManagerGameFlow.getThis().CanChangeState) return;
        mChanged = ManagerGameFlow.getThis().changeState(ManagerGameFlow.eGameState.E_GATCHA_ITEM_REWARD_RUNE_EXCEEDED);
    }

    public override void forceClose()
    {
        if (seen >= Reading) Take();
    }

    [Tap("TakeButton")]
    private void Take()
    {
        if (ManagerGameFlow.getThis().changeState(mGameState, Leave)) FlyingPrize.From(rewards.Owner);

        void Leave()
        {
            if (ScreenManager.Instance.get<ScreenGatcha>(ScreenGatcha.NAME).Exists(out var ring)) ring.reset();
            else if (ScreenManager.Instance.get<ScreenGuildsMain>("Guilds").Exists(out var hall)) hall.chestPurchased();
            close();
        }
    }
}
