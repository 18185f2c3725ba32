namespace Stonewake.Game.Tests.Content;

/// <summary>Texts whose ids the code puts together have nobody who looks for them by name.</summary>
[Trait("Checks", "Content")]
public sealed class NameTests
{
    [Fact]
    public void Everything_that_is_named_by_its_kind_has_a_name()
    {
        _ = new TestGame();
        Assert.Empty(Ids().Where(static name => !Exists(name.Id)).Select(static name => $"{name.Of}: {name.Id}"));
    }

    private static bool Exists(string id) => id.StartsWith("PID_", StringComparison.Ordinal)
        ? id.Split('~').Skip(1).Append("TID_" + id.Split('~')[0][4..]).All(TranslationsManager.Instance.Has)
        : !id.StartsWith("TID_", StringComparison.Ordinal) || TranslationsManager.Instance.Has(id);

    private static IEnumerable<(string Of, string Id)> Ids()
    {
        foreach (var type in Enum.GetValues<TSingleReward.eRewardType>())
            foreach (var amount in new[] { 1, 3 })
                if (TSingleReward.createReward(type, amount) is { } good)
                {
                    yield return ($"{amount} {type}", good.TID);
                    yield return ($"{amount} {type}", good.translatedText());
                }
        foreach (var item in DefinitionsManager.SharedInstance.GetDefinitionsList("Content/evolveItemsDefinitions"))
            foreach (var amount in new[] { 1, 3 }) yield return (item.sku, new TSingleReward_EvolutionItem(amount, item.sku).translatedText());
        foreach (var set in DefinitionsManager.SharedInstance.Table<Rules.Runes.TRuneType>()) yield return (set.Sku, set.Name + "_MAYUS");
        foreach (var element in Enumerable.Range(0, 6).Select(CreatureData.getElementNameFromInt))
        {
            yield return (element, CreatureData.getTIDElementName(element));
            yield return (element, CreatureData.getElementNameCreature(element));
        }
        foreach (var (size, plural) in Enum.GetValues<EvolveItemsManager.TEvolveItem.eSize>().SelectMany(static size => new[] { (size, true), (size, false) }))
            yield return ($"{size}", EvolveItemsManager.Instance.getTIDBySize(size, plural));
        for (var rank = 1; rank < RankManager.INFINITE_RANK_MIN; rank++) yield return ($"rank {rank}", $"TID_EVOLVE_RANK_{rank}_CREATURE");
    }
}
