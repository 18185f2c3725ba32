using Stonewake.Rules.Definitions;

namespace Stonewake.Rules.Tests;

public sealed class DefinitionTests
{
    private readonly List<string> reports = [];
    private readonly DefinitionTables tables;

    public DefinitionTests() => tables = new DefinitionTables(reports.Add);

    private DefinitionNode Row(string attributes)
    {
        tables.Add("row", "rows", $"<Definitions><Definition sku=\"a\" {attributes}/></Definitions>");
        return tables.GetDefinition("row", "a")!;
    }

    [Theory]
    [InlineData("<Definition sku='c'/><Definition sku='a'/>", "rows, line 2")]        // a sku of an earlier file
    [InlineData("<Definition sku='c'/>\n<Definition sku='c'/>", "rows, line 3")]      // a sku of its own
    [InlineData("<Definition sku='c'/>\n<Definition sku=d/>", "rows, line 3")]        // no table at all
    public void A_damaged_file_adds_nothing_and_says_where(string rows, string place)
    {
        tables.Add("all", "first", "<D><Definition sku='b'/><Definition sku='a'/></D>");
        Assert.False(tables.Add("all", "rows", "<D>\n" + rows + "</D>"));
        Assert.Equal(["b", "a"], tables.GetSkuList("all"));
        Assert.Contains(place, Assert.Single(reports));
    }

    [Fact]
    public void Numbers_flags_and_lists_are_read_by_one_format()
    {
        var row = Row("i=\"12\" f=\"1.5\" empty=\"\" yes=\"TRUE\" two=\"2\" minus=\"-1\" list=\"1;;x;2.5\" damageMin=\"3\" bad=\"1,5\"");
        Assert.Equal((12, 5, 5, 1.5f), (row.GetAsInt("i", 5), row.GetAsInt("empty", 5), row.GetAsInt("none", 5), row.GetAsFloat("f")));
        Assert.Equal((true, true, true, false), (row.GetAsBool("yes"), row.GetAsBool("two"), row.GetAsBool("minus", true), row.GetAsBool("minus")));
        Assert.Equal([1f, 0, 0, 2.5f], row.GetAsList<float>("list", ";"));
        Assert.Equal("[3 - 9]", row.GetAsRange("damage", 1, 9).ToString());
        Assert.Contains("rows, line 1, a: bad", Assert.Throws<FormatException>(() => row.GetAsFloat("bad")).Message);
    }

    [Fact]
    public void A_customised_row_goes_back_to_what_it_was()
    {
        var row = Row("price=\"5\"");
        row.ChangeValueByCustomizer("price", "4", 77);
        row.ChangeValueByCustomizer("price", "3", 77);
        row.AddValueByCustomizer("badge", "new", 77);
        row.AddValueByCustomizer("price", "9", 77);
        Assert.Equal(("3", "new", 77L), (row.Get("price"), row.Get("badge"), row.customizationCode));
        row.ResetToOriginalValues();
        Assert.Equal(("5", false, -1L), (row.Get("price"), row.Has("badge"), row.customizationCode));
    }

    [Theory]
    [InlineData("item2", "item10")]
    [InlineData("a10b", "a10c")]
    [InlineData("x", "x1")]
    [InlineData("9", "99999999999999999999")]
    public void Natural_order_compares_numbers_by_value(string first, string second)
    {
        Assert.True(AlphanumComparatorFast.Compare(first, second) < 0);
        Assert.True(AlphanumComparatorFast.Compare(second, first) > 0);
    }

    [Fact]
    public void A_look_up_by_sku_allocates_nothing()
    {
        Row("price=\"5\"");
        var sum = LookUp();
        var before = GC.GetAllocatedBytesForCurrentThread();
        sum += LookUp();
        Assert.Equal(before, GC.GetAllocatedBytesForCurrentThread());
        Assert.Equal(20, sum);

        int LookUp() => tables.GetDefinition("row", "a")!.GetAsInt("price") + tables.GetDefinition("a")!.GetAsInt("price");
    }
}
