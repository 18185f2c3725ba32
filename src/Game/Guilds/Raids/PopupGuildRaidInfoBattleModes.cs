using Stonewake.Engine.Ui;

namespace Stonewake.Game.Guilds.Raids;

/// <summary>What a battle of a raid costs, and what practice does not. Its parameter is the state to go back to.</summary>
public sealed class PopupGuildRaidInfoBattleModes : IPopup
{
    private ManagerGameFlow.eGameState? mPrevState;

    public override void configure(string parameters) => mPrevState = Enum.TryParse<ManagerGameFlow.eGameState>(parameters, out var state) ? state : null;

    [Tap("ButtonConfirm")]
    public override void forceClose()
    {
        if (mPrevState is { } state) ManagerGameFlow.getThis().changeState(state, close);
        else close();
    }
}
