using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.City;

/// <summary>The team is home with what it has found. It may go out again at once.</summary>
public sealed class PopupTeamBack : IPopup
{
    [Part("Rewards")] private RewardPanel rewards = null!;
    [Part("Team")] private SceneObject team = null!;
    [Part("ParticlesHolder")] private SceneObject particles = null!;

    public override void configure(string parameters)
    {
        if (ManagerQuests.getThis().collect() is { } mission) rewards.show(ManagerQuests.LootOf(mission));
        ScreenQuests.ShowCards(team, ManagerQuests.getThis().CreatureSkus.Split(';'));
        UIUtils.CreateParticlesFor("Particles/2D/UIVFX/UIGodRays", particles, "reward");
    }

    [Tap("TakeButton")]
    public override void forceClose()
    {
        if (ManagerGameFlow.getThis().changeState(E_CITY_BUILDING, close)) FlyingPrize.From(rewards.Owner);
    }

    [Tap("ButtonQuestAgain")]
    private void __retry() => ManagerGameFlow.getThis().changeState(E_QUESTS, close);
}
