using Stonewake.Rules.Json;

namespace Stonewake.Rules.Tests;

public sealed class JsonReadingTests
{
    [Theory]
    [InlineData("""{"a":1,"a":2}""")]
    [InlineData("""{"a":1,"b":[{"\ud83d":2}]}""")]
    [InlineData("""{"\udc00x":2,"a":1}""")]
    public void A_key_that_is_damaged_costs_nothing_else(string text) => Assert.Equal(1, JsonReading.Parse(text).Int("a"));
}
