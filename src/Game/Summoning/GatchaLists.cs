using static Stonewake.Game.Summoning.GatchaManager;
using static Stonewake.Game.Summoning.GatchaManager.eRewardSize;

namespace Stonewake.Game.Summoning;

/// <summary>What lies at the Waking Ring, by tabs.</summary>
public static class GatchaLists
{
    private static readonly eRewardSize[] PlainSizes = [E_SMALL, E_MEDIUM, E_BIG, E_MINORDARKLIGHT, E_DARKLIGHT],
        ElementSizes = [E_FIRE, E_WATER, E_EARTH, E_AIR], ChestSizes = [E_SMALL, E_MEDIUM, E_BIG, E_DARK];

    extension(UIScrollListFilterClass)
    {
        public static UIScrollListFilterClass idGatchaStones() => new(new GoodList(() => [.. Stones]));
        public static UIScrollListFilterClass idGatchaElementalStones() => new(new GoodList(() => [.. ElementalStones]));
        public static UIScrollListFilterClass idGatchaChest() => new(new GoodList(() => [.. Chests]));
        public static UIScrollListFilterClass idGatchaJoker() => new(new GoodList(() => [.. Guests]));
    }

    public static IEnumerable<SummonGood> Stones => OfStones(PlainSizes);
    public static IEnumerable<SummonGood> ElementalStones => OfStones(ElementSizes);
    public static IEnumerable<SummonGood> Chests => ChestSizes.Select(static size => new ChestGood(size));
    public static IEnumerable<SummonGood> Guests => OfGuests();

    private static IEnumerable<SummonGood> OfStones(eRewardSize[] sizes) =>
        sizes.Where(static size => GatchaManager.Instance.getStoneSku(size).Length > 0).Select(static size => new StoneGood(size))
            .Concat(sizes.Where(static size => GatchaManager.Instance.getStonePartSku(size).Length > 0).Select(static size => new StonePartGood(size)));

    /// <summary>Guests of the week and month, and the cards that are in use or in hand.</summary>
    private static IEnumerable<SummonGood> OfGuests()
    {
        foreach (var sku in ExclusiveStonesManager.Instance.Skus)
        {
            if (ExclusiveStonesManager.Instance.getDrop(sku, 0) is not { Content.Count: > 0 }) continue;
            yield return new ExclusiveGood(sku, isPart: false);
            yield return new ExclusiveGood(sku, isPart: true);
        }
        foreach (var rank in Enum.GetValues<eJokerType>())
        {
            SummonGood card = new JokerGood(rank), part = new JokerPartGood(rank);
            if (card.IsInUse || card.Held > 0) yield return card;
            if (part.IsInUse || part.Held > 0) yield return part;
        }
    }

    private sealed class GoodList(Func<SummonGood[]> goods) : IUIScrollListFilterType
    {
        protected override IEnumerable<Wait?> Fill(ScrollBox box)
        {
            var template = World.Current.Assets.Load<ObjectTemplate>("UI/Screens/ScreenGatcha Items/ScreenGatchaListItem");
            if (template == null) yield break;
            foreach (var good in goods())
            {
                var item = template.Create(box.Content).Get<ScreenGatchaListItem>()!;
                item.configure(good);
                box.add(item.Owner);
            }
        }
    }
}
