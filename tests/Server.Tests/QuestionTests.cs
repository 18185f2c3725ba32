using System.Text.RegularExpressions;

namespace Stonewake.Server.Tests;

public sealed partial class QuestionTests
{
    /// <summary>Whoever builds one of these on the server strikes it here.</summary>
    private static readonly string[] NotYet =
    [
        "rune/upgrade/finish",
    ];

    [Fact]
    public void What_the_game_asks_the_server_answers()
    {
        string[] open = [.. Names("Game", Questions()).Except(Names("Server", Answers()))];
        Assert.Equal("", string.Join(", ", open.Except(NotYet)));
        Assert.Equal("", string.Join(", ", NotYet.Except(open)));
    }

    private static IEnumerable<string> Names(string project, Regex pattern) =>
        Directory.EnumerateFiles(Path.Combine(AssetFolder.Find().Root, "../src", project), "*.cs", SearchOption.AllDirectories)
            .SelectMany(file => pattern.Matches(File.ReadAllText(file))).Select(static match => match.Groups[1].Value);

    [GeneratedRegex("""
        "(/api/[A-Za-z/]+|[a-z][A-Za-z]*(?:/[A-Za-z]+)+(?=", E_))"
        """)]
    private static partial Regex Questions();

    [GeneratedRegex("""
        (?:GameAction\(|PlayerRequest\(|routes\.Add\(|\[)"([A-Za-z/]+)"
        """)]
    private static partial Regex Answers();
}
