using Stonewake.Game.Flow;
using Stonewake.Game.Guilds;

namespace Stonewake.Game.Tests.Guilds;

/// <summary>A raid by the buttons that a player has.</summary>
public sealed class RaidRoundTripTests : IDisposable
{
    private readonly PlayedGame game = new(rich: true);

    public void Dispose() => game.Dispose();
}
