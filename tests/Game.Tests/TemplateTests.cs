using Stonewake.Engine;

namespace Stonewake.Game.Tests;

public sealed class TemplateTests
{
    /// <summary>The game's components are known here, so this is where templates are held against them.</summary>
    [Fact]
    public void Templates_have_all_that_they_name_and_all_that_their_components_want()
    {
        var problems = TemplateCheck.Run(new HeadlessHost().World.Assets);
        Assert.True(problems.Count == 0, string.Join('\n', problems));
    }
}
