namespace Stonewake.Game.Tests.Net;

/// <summary>A game whose answers come through somebody who may refuse, lose or delay them.</summary>
public abstract class MessengerTests : IDisposable
{
    private protected readonly Messenger line = new();
    private protected readonly PlayedGame game;

    protected MessengerTests()
    {
        game = new(rich: true, otherServer: line.Port);
        game.StartServer();
        line.Target = game.Server.Port;
        game.LogIn();
    }

    public void Dispose()
    {
        line.Deliver();
        game.Dispose();
        line.Dispose();
        GC.SuppressFinalize(this);
    }
}
