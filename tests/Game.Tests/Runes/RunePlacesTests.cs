using Stonewake.Engine.Input;
using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Tests.Runes;

/// <summary>What becomes of the player's runes, as a player does it.</summary>
public sealed class RunePlacesTests : IDisposable
{
    private readonly PlayedGame game = new(rich: true);

    public void Dispose() => game.Dispose();

    [Fact]
    public void A_rune_rises_to_the_chosen_level_and_every_try_is_paid_once()
    {
        Enter();
        var id = ChooseRune();
        game.Tap("ButtonPowerupLeft");
        for (var press = 0; press < 3; press++) game.Tap("UpgradeToRightArrow");
        var clinks = Clinks();
        game.Tap("ButtonPowerup");
        game.Press(Key.Back);
        game.RunUntil(static () => PopupManager.Instance.exists("RunePowerupInfo"));
        Assert.Equal(4, RuneManager.Instance.getRune(id)!.Level);
        Assert.Contains((clinks - Clinks()).ToString(System.Globalization.CultureInfo.InvariantCulture),
            game.Find("Spent")!.GetAllBelow<TextView>().Select(static text => text.Text));
        game.Run(1);
        game.Tap("ButtonOk");
        game.Press(Key.Back);
        Assert.Equal("4", game.Find("UngravedRune")!.FindBelow("RuneLevel")!.Get<TextView>()!.Text);
        AssertSameAfterRestart(id);
    }

    [Fact]
    public void Whoever_runs_out_of_Clinks_between_two_tries_is_told_so_and_sees_what_was_spent()
    {
        Enter();
        ChooseRune();
        game.Tap("ButtonPowerupLeft");
        for (var press = 0; press < 3; press++) game.Tap("UpgradeToRightArrow");
        PlayerProfile.Instance.setCurrency(Currency.eType.E_SOFT, int.Parse(game.Text("PriceAmount"), System.Globalization.NumberStyles.AllowThousands));
        game.Tap("ButtonPowerup");
        game.RunUntil(static () => ObjectSearch.FindAll<FloatingFeedbackText>().Any());
        Assert.Equal((TranslationsManager.Instance.get("TID_GLYPH_MULTIPLE_POWERUP_NOT_RESOURCES"), true),
            (ObjectSearch.FindAll<FloatingFeedbackText>().Single().Owner.FindBelow("Text")!.Get<TextView>()!.Text, PopupManager.Instance.exists("RunePowerupInfo")));
    }

    [Fact]
    public void A_third_rune_of_a_shape_breaks_the_one_that_the_player_chooses()
    {
        Enter();
        string[] ids = [ChooseRune(), "", ""];
        for (var rune = 0; rune < 3; rune++)
        {
            if (rune > 0) game.Tap(game.Find("Runes")!.GetBelow<ListRuneItem>()!.Owner);
            ids[rune] = game.Find("Runes")!.GetBelow<ListRuneItem>()!.RuneId;
            game.Tap("ButtonEngrave");
        }
        game.Tap("ButtonOk");
        Assert.True(PopupManager.Instance.exists("RuneEngrave"));
        game.Tap("ChooseLeft");
        game.Tap("ChooseRight");
        game.Tap("ButtonOk");
        Assert.Equivalent(new[] { ids[0], ids[2] },
            CreatureManager.Instance.get(CreatureManager.Instance.SorteredObtainedSkus[0])!.getNonEmptyRunes(), strict: true);
        Assert.DoesNotContain(ids[1], RuneManager.Instance.Obtained.Keys);
        AssertSameAfterRestart(ids);
    }

    [Fact]
    public void Many_runes_are_sold_at_once_and_a_sold_out_set_makes_room_for_the_others()
    {
        Enter();
        game.Tap("ButtonMassSell");
        game.Tap(game.Find("Box")!.GetBelow<ScreenCharacterRunesListRuneFilterItem>()!.Owner);
        var type = RuneManager.Instance.getTypeAt(0)!.Sku;
        var (ids, clinks) = (RuneManager.Instance.getObtainedByTypeAndShape(type).ConvertAll(static rune => rune.ID), Clinks());
        var price = ids.Sum(RuneManager.Instance.getSCPriceForSellingRune);
        game.Tap("ButtonFastSelect");
        foreach (var kind in game.Find("PopupRuneMassSellFastSelect(Clone)")!.GetAllBelow<RunesFastSelectFilterShape>()) game.Tap(kind.Owner);
        game.Tap("ButtonDone");
        game.Tap("ButtonSell");
        game.Tap("ButtonCancel");
        Assert.Equal(clinks, Clinks());
        game.Tap("ButtonSell");
        game.Tap("ButtonContinue");
        Assert.Equal(clinks + price, Clinks());
        Assert.Empty(RuneManager.Instance.getObtainedByTypeAndShape(type));
        Assert.True(game.Find("RuneTypeSelection").Exists());

        // The next set begins without a choice.
        game.Tap(game.Find("Box")!.GetAllBelow<ScreenCharacterRunesListRuneFilterItem>()[1].Owner);
        game.Tap("ButtonFastSelect");
        Assert.All(game.Find("PopupRuneMassSellFastSelect(Clone)")!.GetAllBelow<RunesFastSelectFilterShape>(),
            static kind => Assert.False(kind.Get<CheckToggle>()!.IsOn));
        game.Press(Key.Back);
        game.Press(Key.Back);
        Assert.Equal(E_CHARACTER_MANAGEMENT_RUNES, ManagerGameFlow.getThis().CurrentState);
        AssertSameAfterRestart([.. ids]);
    }

    [Theory]
    [InlineData(E_GUILDS_MAIN, E_DARK_CHEST_NO_SIM_ALLOWED)]
    [InlineData(E_GUILD_SHOP_PURCHASE, E_GUILD_SHOP_PURCHASE_LIMIT)]
    public void A_sale_that_makes_room_for_something_of_the_guild_leads_back_to_it(ManagerGameFlow.eGameState place, ManagerGameFlow.eGameState isFull)
    {
        const string glyph = "guild_shop_0005";
        game.LogIn();
        game.Go(E_GUILDS_MAIN);
        if (place != E_GUILDS_MAIN) game.Go(place, glyph);
        game.Go(isFull, glyph);
        game.Tap("ButtonGoToRunes");
        Assert.True(PopupManager.Instance.exists("RuneMassSell"));
        game.Press(Key.Back);
        Assert.Equal((place, false), (ManagerGameFlow.getThis().CurrentState, PopupManager.Instance.exists("RuneMassSell")));
    }

    /// <summary>After a restart runes come in the order of their ids as texts.</summary>
    [Fact]
    public void Of_runes_that_are_alike_the_newest_comes_first()
    {
        game.LogIn();
        var runes = RuneManager.Instance;
        var sku = runes.Obtained.Values.First().Sku;
        string[] ids = ["90100", "90101", "9098", "9099"];
        foreach (var id in ids) runes.addRune(id, sku, null, false);
        foreach (var worstFirst in new[] { false, true })
            Assert.Equal(["90101", "90100", "9099", "9098"], runes.sortToShowOnList(ids.Select(id => runes.Obtained[id]), worstFirst).Select(static rune => rune.ID));
    }

    [Fact]
    public void Sets_stand_in_the_order_of_their_table_whatever_the_player_has()
    {
        game.LogIn();
        var runes = RuneManager.Instance;
        var only = runes.Obtained.Values.Last(static rune => rune.ShapeSku == "rune_shape_0002");
        foreach (var id in runes.Obtained.Keys.Where(id => id != only.ID).ToArray()) runes.removeRune(id);
        game.Tap("TeamManagementButton");
        game.Go(E_CHARACTER_MANAGEMENT_RUNES, CreatureManager.Instance.SorteredObtainedSkus[0]);
        Assert.NotEqual(runes.getTypeAt(0)!.Sku, only.TypeSku);
        game.Run(0.5);
        Assert.Equal(Enumerable.Range(0, 20).Select(place => runes.getTypeAt(place)?.Sku).OfType<string>(),
            game.Find("LeftPanel")!.GetAllBelow<ScreenCharacterRunesListRuneFilterItem>().Select(static set => set.Id));
        // An empty place changes nothing.
        game.Tap("SlotLeaf1");
        Assert.False(game.Find("ListRunes").Exists());
    }

    [Fact]
    public void The_chosen_rune_stays_marked_when_the_drawer_is_filled_anew()
    {
        Enter();
        var rune = ChooseRune();
        ScreenCharacterRunes.Open!.reloadFromPowerup();
        game.Run(0.5);
        Assert.Equal([rune], game.Find("LeftPanel")!.GetAllBelow<ListRuneItem>()
            .Where(static item => item.Owner.FindBelow("SelectedBG")!.ActiveSelf).Select(static item => item.RuneId));
    }

    [Fact]
    public void A_rune_without_a_main_stat_does_not_show_that_of_another()
    {
        const string Sku = "rune_01_1_3";
        Enter();
        ChooseRune();
        var card = game.Find("UngravedRune")!.Get<RuneInfo>()!;
        var main = card.Owner.FindBelow("RuneStatMain")!;
        card.setRuneSku(Sku);
        Assert.Equal(1, UIUtils.getAlpha(main));
        DefinitionsManager.SharedInstance.GetDefinition(Sku)!.SetValue("mainStat", "");
        GameContentManager.Instance.addFilesToReload(["runeDefinitions"]);
        GameContentManager.Instance.reloadContent();
        card.setRuneSku(Sku);
        Assert.Equal(0, UIUtils.getAlpha(main));
    }

    /// <summary>One shape is looked at, the others stay new until their turn comes.</summary>
    [Fact]
    public void New_runes_are_new_until_their_tab_was_open()
    {
        Enter();
        var runes = RuneManager.Instance;
        var type = runes.getTypeAt(0)!.Sku;
        foreach (var (number, shape) in new[] { "rune_shape_0001", "rune_shape_0002" }.Index())
            runes.addRune($"{900_000 + number}",
                runes.getRunesByTypeRarityAndShape([type], ["rune_rarity_0001"], [shape], [1, 2, 3, 4, 5])[0].Sku, null, isNew: true);
        game.Tap(game.Find("LeftPanel")!.GetBelow<ScreenCharacterRunesListRuneFilterItem>()!.Owner);
        game.RunUntil(() => runes.countNewRunes(type) == 1);
        game.Tap("TabLeaf");
        game.RunUntil(() => runes.countNewRunes(type) == 0);
    }

    [Fact]
    public void Runes_that_are_gone_no_longer_count_as_worn()
    {
        Enter();
        var (runes, creature) = (RuneManager.Instance, CreatureManager.Instance.Obtained.items().First());
        var rune = runes.Obtained.Keys.First();
        creature.addRuneSku(rune);
        CreatureManager.Instance.removeCreature(creature.ID);
        Assert.False(runes.isRuneEngraved(rune));
        runes.onRuneEngraved(rune, "1");
        runes.loadPersistence([]);
        Assert.False(runes.isRuneEngraved(rune));
    }

    /// <summary>Whatever was engraved, broken, taken off and sold, in one packet or in several, and whatever the creature has become meanwhile.</summary>
    [Fact]
    public void Each_rune_is_found_where_it_was()
    {
        game.LogIn();
        var random = new Random(1);
        var id = CreatureManager.Instance.Obtained.Keys.First();
        var shape = RuneManager.Instance.Obtained.Values.First().ShapeSku;
        for (var login = 0; login < 15; login++)
        {
            var flow = ManagerGameFlow.getThis();
            var played = new List<string>();
            for (var moves = random.Next(1, 8); moves > 0; moves--)
            {
                var creature = CreatureManager.Instance.Obtained.getById(id)!;
                var worn = creature.getNonEmptyRunes();
                var chosen = worn.Count == 0 ? "" : worn[random.Next(worn.Count)];
                // Two of one shape are what can change places.
                var move = worn.Count == 0 || worn.Count == 1 && random.Next(3) > 0 ? 0 : random.Next(1, 5);
                played.Add($"{move} {chosen}");
                switch (move)
                {
                    case 0: Engrave(creature); break;
                    case 1:
                        flow.addActionCreatureRuneDestroy(chosen);
                        Engrave(creature);
                        break;
                    case 2:
                        PlayerProfile.Instance.decCurrency(Currency.eType.E_SOFT,
                            RuneManager.Instance.getRarity(RuneManager.Instance.getRune(chosen)!.RaritySku)!.UngraveSC);
                        flow.addActionCreatureRuneDecouple(chosen, id);
                        creature.removeRuneSku(chosen);
                        break;
                    case 3:
                        creature.removeRuneSku(chosen);
                        flow.addActionRuneSell([chosen], null);
                        break;
                    default: CreatureManager.Instance.swapCreature(creature.Sku, id); break;
                }
                if (random.Next(2) == 0) game.Settle();
            }
            game.Settle();
            var before = CreatureManager.Instance.Obtained.getById(id)!.getRunes();
            game.Restart();
            Assert.True(before.SequenceEqual(CreatureManager.Instance.Obtained.getById(id)!.getRunes()), $"Login {login}: {string.Join(", ", played)}");
        }

        void Engrave(CreatureData creature)
        {
            if (RuneManager.Instance.Obtained.Values.FirstOrDefault(rune => rune.ShapeSku == shape && !RuneManager.Instance.isRuneEngraved(rune.ID))
                is not { ID: var rune }) return;
            creature.addRuneSku(rune);
            if (creature.hasRune(rune)) ManagerGameFlow.getThis().addActionCreatureRuneCouple(rune, id);
        }
    }

    private void Enter()
    {
        game.LogIn();
        game.Tap("TeamManagementButton");
        game.Go(E_CHARACTER_MANAGEMENT_RUNES, CreatureManager.Instance.SorteredObtainedSkus[0]);
    }

    /// <summary>The first one of the first set in the drawer.</summary>
    private string ChooseRune()
    {
        game.Tap(game.Find("LeftPanel")!.GetBelow<ScreenCharacterRunesListRuneFilterItem>()!.Owner);
        var rune = game.Find("LeftPanel")!.GetBelow<ListRuneItem>()!;
        game.Tap(rune.Owner);
        return rune.RuneId;
    }

    private void AssertSameAfterRestart(params string[] runes)
    {
        var before = What();
        game.Restart();
        Assert.Equal(before, What());
        Assert.DoesNotContain(game.Messages, static message => message.Contains("Out of step", StringComparison.Ordinal));

        string What() => $"{Clinks()} {string.Join(' ', runes.Select(static id => RuneManager.Instance.Obtained.GetValueOrDefault(id) is { } rune
            ? $"{id}: {rune.Level} {rune.seed} {RuneManager.Instance.isRuneEngraved(id)} {string.Join(',', rune.SecondaryStats.Order())}" : $"{id}: gone"))}";
    }

    private static int Clinks() => (int)PlayerProfile.Instance.getCurrency(Currency.eType.E_SOFT);

    /// <summary>The place to which he was on his way has closed meanwhile.</summary>
    [Fact]
    public void Whoever_sells_runes_over_midnight_gets_out_again()
    {
        const int Runes = 300;
        using var played = new PlayedGame(rich: true);
        played.LogIn();
        for (var i = 0; i < Runes; i++) RuneManager.Instance.addRune($"{90_000 + i}", "rune_01_1_3", null, isNew: false);
        played.Go(ManagerGameFlow.eGameState.E_MAP);
        played.Tap(played.Find("IslandSD")!.FindBelow("Plate")!);
        played.Tap("GroupElementalTower");
        played.Tap("ButtonPlay");
        played.Tap("ButtonGoToRunes");
        for (var i = 0; i < Runes; i++) RuneManager.Instance.removeRune($"{90_000 + i}");
        played.Pass(TimeSpan.FromHours(13));
        played.Tap("ButtonClose");
        played.Tap("ButtonOk");
        played.RunUntil(static () => !PopupManager.Instance.PopupsOpen && ScreenManager.Instance.isOnTop("MapSDDetailElementalTower"));
        Assert.Equal("Clod Kettle", played.Text("Title"));
    }
}
