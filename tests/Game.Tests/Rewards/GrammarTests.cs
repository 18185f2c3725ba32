using Stonewake.Engine;

namespace Stonewake.Game.Tests.Rewards;

public sealed class GrammarTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("stonewake-grammar-").FullName;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Theory]
    [InlineData("sc:5;hc:-2", "prices[price[good{sc} amount{5}] price[good{hc} amount{-2}]]")]
    [InlineData("free", "gift{free}")]
    [InlineData("?sc:5", "")]
    public void A_text_becomes_a_tree(string text, string tree)
    {
        File.WriteAllText(Path.Combine(folder, "prices.txt"), """
            grammar Prices;

            all: prices | gift;
            prices: price (';' price)*;
            price: good ':' amount;
            good: [a-z]+;
            amount: [-]?[0-9]+;
            gift: 'free';
            """);
        _ = new HeadlessHost(new AssetFolder(folder));
        var root = GrammarParser.Instance.executeGrammar("prices", text);
        Assert.Equal(tree, string.Join(' ', root.Childs.SelectMany(static all => all.Childs).Select(Write)));
        Assert.Equal(tree.Split("amount").Length - 1, root.getNodes("amount").Count());
        Assert.Empty(GrammarParser.Instance.executeGrammar("nothing", text).Childs);
    }

    private static string Write(GrammarParser.TNode node) =>
        node.Childs.Count == 0 ? $"{node.Name}{{{node.Value}}}" : $"{node.Name}[{string.Join(' ', node.Childs.Select(Write))}]";
}
