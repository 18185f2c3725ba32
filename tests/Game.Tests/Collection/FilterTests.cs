using Stonewake.Engine.Ui;
using Stonewake.Game.Tests.Ui;

namespace Stonewake.Game.Tests.Collection;

public sealed class FilterTests
{
    private readonly InterfaceWorld ui = new();
    private readonly SceneObject root = new("Board", rect: true);

    public FilterTests()
    {
        ContentManager.InitDefinitions();
        GameContentManager.Instance.initializeContent();
        UIManager.Instance.addElementToLayer(root, UIManager.eUILayer.E_NORMAL_UI, false);
        InterfaceWorld.Fill(root);
    }

    private static CreatureData Own(string sku, int rank = 0, int level = 1, bool favourite = false)
    {
        var creature = CreatureManager.Instance.get(CreatureManager.Instance.addCreature(sku))!;
        (creature.Rank, creature.Level, creature.IsFavorite) = (rank > 0 ? rank : creature.Rank, level, favourite);
        return creature;
    }

    [Theory]
    [InlineData("", true)]
    [InlineData("Elementfire;Elementwater", true)]
    [InlineData("Elementwater", false)]
    [InlineData("Elementfire;rank4", false)]                // kinds must all hold
    [InlineData("rank5;rankI", true, 5)]
    [InlineData("rank5;rankI", true, 8)]
    [InlineData("rank5", false, 6)]
    [InlineData("rank5;rankI", false, 4)]
    [InlineData("naturalRank7", false)]
    [InlineData("creatureLevel11", false)]
    [InlineData("creatureLevelten", true)]                  // a mistake restricts nothing
    [InlineData("noGlyphs;6Glyph", true)]
    [InlineData("vitality", false)]
    [InlineData("tag:nonsense", true)]
    [InlineData("tag:anima", false)]
    [InlineData("family:somebody,else", false)]
    [InlineData("whatever", true)]
    public void Words_decide_who_may_go(string filter, bool passes, int rank = 1) =>
        Assert.Equal(passes, new TLevelFilter(filter).isValid(Own("creature_0000", rank, 10)));

    [Theory]
    [InlineData("favorite", true, false)]
    [InlineData("non_favorite", false, true)]
    [InlineData("favorite;non_favorite", true, true)]
    public void Favourites_are_a_choice_of_the_player(string filter, bool favourite, bool other)
    {
        var chosen = new CreatureListFilterComponent(filter);
        Assert.Equal((favourite, other), (chosen.isValid(Own("creature_0000", favourite: true)), chosen.isValid(Own("creature_0000"))));
    }

    [Fact]
    public void What_a_place_demands_stays_and_the_players_choice_is_remembered()
    {
        CreatureListFilter Open(TLevelFilter? demanded, params string[] news)
        {
            var filter = root.Node.Make<CreatureListFilter>("UI/Prefabs/Lists/CreatureListFilter");
            filter.configure(null, "pve", showNotification: true, levelFilter: demanded, newCreatures: news);
            return filter;
        }
        var first = Open(new TLevelFilter("Elementfire"));
        Assert.True(first.emptyFilter());
        ui.Tap(first.Owner.FindBelow("ButtonCreatureListFilter")!);
        ui.Tap(Word("attacker").Owner);
        ui.Tap(Word("Elementwater").Owner);
        Assert.Equal(["Elementfire"], first.RestrictionLevelFilter!.AllFilters);
        Assert.Equal(["attacker"], ((TLevelFilter)UIManager.Instance.CreatureFilter("pve")!).AllFilters);
        first.Owner.DestroyNow();

        // The next screen of that name begins with the same choice, and somebody new is hidden by it.
        var hidden = CreatureManager.Instance.Skus.Select(CreatureManager.Instance.get).First(static creature => creature!.Class == "defender")!;
        var second = Open(null, Own(hidden.Sku).ID, "gone");
        Assert.Equal((true, false), (Word("attacker").Toggle.IsOn, Word("Elementfire").Toggle.IsOn));
        Assert.Equal("1", second.Owner.FindBelow("GlobalNotification")!.Get<TextView>()!.Text);
        second.clearPressed();
        Assert.True(second.emptyFilter());
        Assert.Equal(0, second.Owner.FindBelow("GlobalNotification")!.Get<AlphaGroup>()!.Alpha);
    }

    /// <summary>Fire and water may come. Whatever is tapped, nobody else is shown.</summary>
    [Theory]
    [InlineData("", "fire water")]
    [InlineData("Elementwater", "fire")]
    [InlineData("Elementwater Elementfire", "")]
    [InlineData("Elementearth", "fire water")]
    public void What_a_place_allows_can_be_narrowed(string taps, string shown)
    {
        var filter = root.Node.Make<CreatureListFilter>("UI/Prefabs/Lists/CreatureListFilter");
        filter.configure(null, "pve", levelFilter: new TLevelFilter("Elementfire;Elementwater"));
        filter.Show();
        foreach (var tap in taps.Split(' ', StringSplitOptions.RemoveEmptyEntries)) ui.Tap(Word(tap).Owner);
        string[] elements = ["fire", "water", "earth"];
        Assert.Equal(shown, string.Join(' ', elements.Where(element => filter.isValid(CreatureManager.Instance.Skus
            .Select(CreatureManager.Instance.get).First(creature => creature!.Element == element)))));
        Assert.True(filter.emptyFilter());
        filter.clearPressed();
        Assert.Equal(["Elementfire", "Elementwater"], filter.RestrictionLevelFilter!.AllFilters.Order());
    }

    private CreatureListFilterData Word(string word) => root.GetAllBelow<CreatureListFilterData>().Last(toggle => toggle.filterValue == word);
}
