namespace Stonewake.Server.Tests;

public sealed class RuneRaisingTests
{
    private const int HighestLevel = 16;

    /// <summary>The server is not told the results: it comes to the same ones by itself.</summary>
    [Fact]
    public void A_thousand_tries_raise_the_same_runes_on_both_sides()
    {
        using var game = new PlayedGame(rich: true, tools: true);
        game.LogIn();
        GameSessionManager.SharedInstance.SendGamePlayActionInJSON("cheat/give", new() { ["prize"] = "sc:1000000000" }, true, false);
        var ids = RuneManager.Instance.Obtained.Keys.Take(25).ToArray();
        var random = new Random(5);
        for (var tries = 0; tries < 1000; tries++) ManagerGameFlow.getThis().addActionRuneUpgradeSingle(ids[random.Next(ids.Length)], null, null);
        Assert.Equal(HighestLevel, RuneManager.Instance.Obtained.Values.Max(static rune => rune.Level));
        game.Settle();
        var before = Runes();
        game.Restart();
        Assert.Equal(before, Runes());
    }

    private static string[] Runes() =>
        [.. Holdings.Now().Where(static thing => thing.Key.StartsWith("rune ", StringComparison.Ordinal)).Select(static thing => thing.ToString())];
}
