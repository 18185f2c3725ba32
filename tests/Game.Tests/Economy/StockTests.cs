namespace Stonewake.Game.Tests.Economy;

public sealed class StockTests
{
    [Fact]
    public void Who_has_more_than_a_number_holds_has_plenty()
    {
        var stock = new Stock();
        foreach (var tea in new[] { "potion_small", "potion_medium" }) stock.Add(tea, 2_000_000_000);
        Assert.Equal(int.MaxValue, stock.Total);
    }
}
