using Stonewake.Engine.Input;
using Stonewake.Engine.Ui;

namespace Stonewake.Game.Tests.Collection;

/// <summary>The places of the player's creatures, as a player goes through them.</summary>
public sealed class CreaturePlacesTests : IDisposable
{
    private readonly PlayedGame game = new(rich: true);

    public void Dispose() => game.Dispose();

    [Fact]
    public void A_rune_from_the_drawer_is_worn_after_a_restart_and_costs_its_price_when_it_is_taken_off()
    {
        game.LogIn();
        game.Tap("TeamManagementButton");
        var creature = Shown();
        game.Tap(game.Find("Runes")!.GetBelow<CreatureHolderRune>()!.Owner);
        Assert.Equal(creature, Shown());
        game.Tap(game.Find("LeftPanel")!.GetBelow<ScreenCharacterRunesListRuneFilterItem>()!.Owner);
        var rune = game.Find("LeftPanel")!.GetBelow<ListRuneItem>()!;
        var id = rune.RuneId;
        game.Tap(rune.Owner);
        game.Tap("ButtonEngrave");
        Assert.Equal([id], Worn());
        Assert.DoesNotContain(game.Find("LeftPanel")!.GetAllBelow<ListRuneItem>(), item => item.RuneId == id);

        game.Restart();
        Assert.Equal([id], Worn());

        game.Go(ManagerGameFlow.eGameState.E_CHARACTER_MANAGEMENT);
        game.Go(ManagerGameFlow.eGameState.E_CHARACTER_MANAGEMENT_RUNES, creature);
        game.Tap(game.Find("RightPanel")!.GetBelow<RunePicture>()!.Owner.Node.Parent!.Parent!.Owner);
        game.Tap("ButtonUngrave");
        var clinks = Clinks();
        game.Tap("ButtonContinue");
        var price = RuneManager.Instance.getRarity(RuneManager.Instance.getRune(id)!.RaritySku)!.UngraveSC;
        Assert.Empty(Worn());
        Assert.Equal(clinks - price, Clinks());
        game.Restart();
        Assert.Empty(Worn());
        Assert.Equal(clinks - price, Clinks());
        Assert.DoesNotContain(game.Messages, static message => message.Contains("Out of step", StringComparison.Ordinal));

        List<string> Worn() => CreatureManager.Instance.get(creature)!.getNonEmptyRunes();
    }

    [Theory]
    [InlineData("ButtonGodAltar", "Hearth")]
    [InlineData("SlotSquare", "Meadow")]
    public void A_creature_and_the_picture_behind_it_go_along_to_the_next_screen_and_back(string way, string picture)
    {
        game.LogIn();
        game.Tap("TeamManagementButton");
        var (holder, background) = Seen();
        if (way == "ButtonGodAltar") game.Tap(way);
        else game.Tap(game.Find("Runes")!.GetBelow<CreatureHolderRune>()!.Owner);
        Assert.Equal((holder, background, picture), (Seen().Holder, Seen().Background, background.ImageFileName));
        Assert.False(ScreenManager.Instance.exists("CharacterManagement"));
        game.Press(Key.Back);
        Assert.Equal((holder, background, "Meadow"), (Seen().Holder, Seen().Background, background.ImageFileName));
        Assert.True(ScreenManager.Instance.exists("CharacterManagement") && holder.RunesEnabled && holder.IsFullyLoaded);

        (CreatureHolder Holder, ScreenBackground Background) Seen()
        {
            game.RunUntil(() => game.Places().First().Get<UIBase>() is { Loaded: true, IsFullyLoaded: true });
            game.Run(0.5);
            var screen = game.Places().First();
            return (screen.GetBelow<CreatureHolder>()!, screen.GetBelow<ScreenBackground>()!);
        }
    }

    /// <summary>The list comes along as it is, so the filter has to say so everywhere. Among glyphs it leaves the creature where it stands.</summary>
    [Fact]
    public void A_filter_for_relatives_is_still_chosen_after_a_look_at_the_runes()
    {
        game.LogIn();
        game.Tap("TeamManagementButton");
        game.RunUntil(() => PlayedGame.CanReach(game.Find("ButtonCompare")!));
        game.Tap(game.Find("BottomCenter")!.GetAllBelow<ListCreatureCircularCard>(inactive: false)
            .Where(static card => PlayedGame.CanReach(card.Owner)).ElementAt(2).Owner);
        Choose("SameFamily");
        Go(() => game.Tap(game.Find("Runes")!.GetBelow<CreatureHolderRune>()!.Owner), "CharacterRunes");
        Go(() => game.Press(Key.Back), "CharacterManagement");
        Assert.False(Filter().emptyFilter());

        Go(() => game.Tap(game.Find("Runes")!.GetBelow<CreatureHolderRune>()!.Owner), "CharacterRunes");
        var shown = Shown();
        Choose("ButtonClear");
        Assert.Equal((shown, true), (Shown(), Filter().emptyFilter()));

        void Choose(string word)
        {
            game.Tap("ButtonCreatureListFilter");
            game.Tap(word);
            game.Tap("ButtonDone");
            game.Run(1);
        }

        CreatureListFilter Filter() => game.Find("AnchorCreatureListFilter")!.GetBelow<CreatureListFilter>()!;

        void Go(Action way, string screen)
        {
            way();
            game.RunUntil(() => ScreenManager.Instance.IAmIn(screen) && game.Places().First().Get<UIBase>()!.IsFullyLoaded);
            game.Run(1);
            game.Settle();
            game.RunUntil(static () => ManagerGameFlow.getThis().CanChangeState && !FadeBlocker.Instance.isFading && !TutorialManager.Instance.IsAnyTutorialRunning());
        }
    }

    /// <summary>In the middle of a long row, and with the creature that is shown in view.</summary>
    [Fact]
    public void The_row_of_creatures_goes_along_and_stays_where_it_stood()
    {
        game.LogIn();
        game.Tap("TeamManagementButton");
        game.RunUntil(() => PlayedGame.CanReach(game.Find("ButtonCompare")!));
        var row = Row();
        row.ScrollPosition = 0.5f;
        game.Run(0.5);
        game.Tap(row.Owner.GetAllBelow<ListCreatureCircularCard>(inactive: false).Where(static card => PlayedGame.CanReach(card.Owner)).ElementAt(2).Owner);
        var (content, at, shown) = (row.Content, row.Content.AnchoredPosition, Shown());
        game.Tap(game.Find("Runes")!.GetBelow<CreatureHolderRune>()!.Owner);
        Check("CharacterRunes");
        game.Press(Key.Back);
        Check("CharacterManagement");
        game.Tap("ButtonCompare");
        Check("CharacterCompare");
        game.Press(Key.Back);
        Check("CharacterManagement");

        ScrollBox Row() => game.Find("BottomCenter")!.GetAllBelow<ScrollBox>().First(static box => box.Content is not null);

        void Check(string screen)
        {
            game.RunUntil(() => ScreenManager.Instance.IAmIn(screen) && game.Places().First().Get<UIBase>()!.IsFullyLoaded);
            game.Run(1);
            Assert.Equal((content, at), (Row().Content, Row().Content.AnchoredPosition));
            var chosen = Assert.Single(Row().Objects, static element => element.Get<IScrollBoxItem>()!.State == EScrollListElementState.E_ACTIVE);
            Assert.Equal((shown, true), (chosen.Get<IScrollBoxItem>()!.Id, chosen.ActiveSelf));
            // Until then no way leads on.
            game.Settle();
            game.RunUntil(static () => ManagerGameFlow.getThis().CanChangeState && !FadeBlocker.Instance.isFading && !TutorialManager.Instance.IsAnyTutorialRunning());
        }
    }

    /// <summary>Slow machines still fill it when the player goes on.</summary>
    [Fact]
    public void A_row_that_was_not_full_yet_is_whole_on_the_next_screen()
    {
        using var slow = new PlayedGame(rich: true, slow: true);
        slow.LogIn();
        slow.Tap("TeamManagementButton");
        WaitFor("CharacterManagement");
        slow.Tap(Hole());
        WaitFor("CharacterRunes");
        slow.Press(Key.Back);
        WaitFor("CharacterManagement");
        slow.Tap("ButtonAddFavs");
        slow.Tap(Hole());
        WaitFor("CharacterRunes");

        SceneObject Hole() => slow.Find("Runes")!.GetBelow<CreatureHolderRune>()!.Owner;

        void WaitFor(string screen)
        {
            slow.RunUntil(() => ScreenManager.Instance.IAmIn(screen) && slow.Places().First().Get<UIBase>()!.IsFullyLoaded);
            slow.Run(6);
            slow.Settle();
            slow.RunUntil(static () => ManagerGameFlow.getThis().CanChangeState && !FadeBlocker.Instance.isFading);
            Assert.Equal(CreatureManager.Instance.CountObtained,
                slow.Find("BottomCenter")!.GetAllBelow<ScrollBox>().First(static box => box.Content is not null).Count);
        }
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_book_leads_back_to_the_town(bool byKey)
    {
        game.LogIn();
        game.Tap("TeamManagementButton");
        game.Tap("ButtonCollection");
        game.Tap(game.Find("Box")!.GetBelow<ListCreatureCircularCard>()!.Owner);
        Assert.True(ScreenManager.Instance.exists("CharacterCollectionDetail"));
        game.RunUntil(() => game.Places().First().Get<UIBase>()!.IsFullyLoaded);
        if (byKey)
        {
            game.Press(Key.Back);
            game.Press(Key.Back);
        }
        else game.Tap("Home(Clone)");
        game.RunUntil(static () => !new[] { "CharacterManagement", "CharacterCollection", "CharacterCollectionDetail" }.Any(ScreenManager.Instance.exists));
        Assert.True(ScreenManager.Instance.exists("CityBuilding"));
    }

    [Fact]
    public void The_book_leads_from_a_creature_to_the_same_one_in_another_element()
    {
        game.LogIn();
        var definitions = DefinitionsManager.SharedInstance;
        definitions.GetDefinition("creature_0106")!.SetValue("animation", definitions.GetDefinition("creature_0000")!.Get("animation"));
        GameContentManager.Instance.addFilesToReload(["creaturesDefinitions"]);
        GameContentManager.Instance.reloadContent();
        game.Go(ManagerGameFlow.eGameState.E_CHARACTER_MANAGEMENT);
        game.Go(ManagerGameFlow.eGameState.E_CHARACTER_COLLECTION);
        game.Go(ManagerGameFlow.eGameState.E_CREATURE_VIEWER, "creature_0000");
        Assert.Equal("Snuffkin", game.Text("CreatureName"));
        game.Tap("ButtonWater");
        Assert.Equal("Dewdollop", game.Text("CreatureName"));
        game.Tap("ButtonFire");
        Assert.Equal("Snuffkin", game.Text("CreatureName"));
        // All others stand alone.
        game.RunUntil(() => game.Places().First().Get<UIBase>()!.IsFullyLoaded);
        game.Tap("Right");
        Assert.False(game.Find("ButtonWater").Exists());
    }

    [Fact]
    public void A_long_story_in_the_book_is_read_to_its_end_and_the_next_one_from_its_beginning()
    {
        game.LogIn();
        game.Go(ManagerGameFlow.eGameState.E_CHARACTER_MANAGEMENT);
        game.Go(ManagerGameFlow.eGameState.E_CHARACTER_COLLECTION);
        game.Go(ManagerGameFlow.eGameState.E_CREATURE_VIEWER, "creature_0004");
        game.RunUntil(static () => ScreenManager.Instance.get<IScreen>("CharacterCollectionDetail") is { IsFullyLoaded: true });
        Assert.False(game.Find("LoreTrack").Exists());
        game.Find("Lore")!.Get<TextView>()!.Text = string.Join(' ', Enumerable.Repeat("It drums on itself when it is thinking.", 15));
        game.Run(0.2);
        Assert.True(game.Find("LoreTrack").Exists());
        var view = game.Find("LoreScroll")!.Get<ScrollView>()!;
        InputState.Current.Move(view.RectNode.WorldRect.Center);
        game.Run(0.1);
        InputState.Current.Turn(new Vector2(0, -20));
        game.Run(1);
        Assert.Equal(0, view.NormalisedPosition.Y, 0.01f);
        game.Tap("Right");
        Assert.Equal((1f, false), (view.NormalisedPosition.Y, game.Find("LoreTrack").Exists()));
    }

    [Fact]
    public void Two_creatures_are_compared_until_one_is_sent_back()
    {
        game.LogIn();
        game.Tap("TeamManagementButton");
        var creature = Shown();
        game.Tap("ButtonCompare");
        var cards = game.Find("Box")!.GetAllBelow<ListCreatureCircularCard>();
        Assert.Equal([creature, ""], Sides());
        game.Tap(cards[1].Owner);
        game.Tap(cards[2].Owner);
        Assert.Equal([creature, cards[1].Sku], Sides());
        game.Tap(game.Find("RightSide")!.FindBelow("ButtonCancel")!);
        game.Tap(cards[2].Owner);
        Assert.Equal([cards[2].Sku, cards[1].Sku], Sides());
        game.Tap(cards[1].Owner);
        Assert.Equal([cards[2].Sku, ""], Sides());
        // A place that is still loading does not hear the key.
        game.RunUntil(() =>
        {
            if (ScreenManager.Instance.IAmIn("CharacterCompare")) game.Press(Key.Back);
            return !ScreenManager.Instance.exists("CharacterCompare");
        });
        Assert.Equal(creature, Shown());

        string[] Sides() => [.. new[] { "RightSide", "LeftSide" }.Select(side => game.Find(side)!.Get<ComparedCreature>()!.Holder.ID)];
    }

    /// <summary>The heart protects also whom the player has chosen before, and all places show it.</summary>
    [Fact]
    public void Who_becomes_a_favourite_while_he_is_chosen_is_not_sold()
    {
        game.LogIn();
        game.Tap("TeamManagementButton");
        game.Tap("ButtonSellCreatures");
        var card = Card();
        game.Tap(card.Owner);
        var place = ((RectNode)card.Node).WorldRect.Center;
        InputState.Current.Press(place);
        game.Run(1.2);
        InputState.Current.Release(place);
        game.Run(0.5);
        game.Tap("ButtonAddFavs");
        game.Press(Key.Back);
        game.Tap("ButtonBless");
        Assert.True(CreatureManager.Instance.isObtained(card.Sku));
        Assert.True(card.Owner.FindBelow("State")!.ActiveSelf);
    }

    /// <summary>Teams that attack are remembered, too, and the player has to know which one to change.</summary>
    [Fact]
    public void Who_plays_at_the_Bandstand_is_not_sold_and_says_for_which_team()
    {
        game.LogIn();
        game.Tap("TeamManagementButton");
        game.Tap("ButtonSellCreatures");
        var card = Card();
        PVPManager.Instance.setAttackTeamData(card.Sku, 1, "");
        game.Tap(card.Owner);
        Assert.Contains("\"Team 2\"", ObjectSearch.FindAll<FloatingFeedbackText>().Single().Owner.GetBelow<TextView>()!.Text);
    }

    [Fact]
    public void Who_is_sent_back_while_a_filter_hides_him_is_not_marked_afterwards()
    {
        game.LogIn();
        game.Tap("TeamManagementButton");
        game.Tap("ButtonSellCreatures");
        var (id, element) = (Card().Sku, Card().Element);
        game.Tap(Card().Owner);
        Choose(element == "fire" ? "ButtonWater" : "ButtonFire");
        game.Tap("Slot_0");
        Choose("ButtonClear");
        Assert.Equal(EScrollListElementState.E_NORMAL, game.Find("CBox")!.GetAllBelow<TCreatureFilterHolder>().First(holder => holder.Id == id).State);

        void Choose(string word)
        {
            game.Tap("ButtonCreatureListFilter");
            game.Tap(word);
            game.Tap("ButtonDone");
        }
    }

    /// <summary>The others close up, and the row says when nobody is left.</summary>
    [Fact]
    public void Who_is_no_favourite_any_more_leaves_the_row_of_favourites()
    {
        game.LogIn();
        CreatureData[] favourites = [.. CreatureManager.Instance.Obtained.items().Take(2)];
        foreach (var creature in favourites) creature.IsFavorite = true;
        UIManager.Instance.SetCreatureFilter("pve", new CreatureListFilterComponent("favorite"));
        var choice = game.Open<ScreenCharacterSelection>("CharacterSelection", "levelSku:level_0001;difficultyLevelSku:difficulty_level_0000");
        // Who gets his heart back at once stays.
        var look = game.Open<PopupCharacterDetail>("CharacterDetail", favourites[0].ID + ";OWN");
        for (var press = 0; press < 2; press++) game.Tap("ButtonAddFavs");
        look.close();
        game.Run(0.5);
        Assert.Equal(2, choice.ScrollList!.Count);
        for (var left = 1; left >= 0; left--)
        {
            favourites[left].IsFavorite = false;
            game.Run(0.5);
            Assert.Equal((left, left == 0), (choice.ScrollList!.Count, game.Find("EmptyState").Exists()));
        }
    }

    /// <summary>Looked at from his place in the team, for instance.</summary>
    [Fact]
    public void Who_is_no_favourite_any_more_leaves_no_gap_farther_on_in_the_row_either()
    {
        game.LogIn();
        foreach (var creature in CreatureManager.Instance.Obtained.items()) creature.IsFavorite = true;
        UIManager.Instance.SetCreatureFilter("pve", new CreatureListFilterComponent("favorite"));
        var list = game.Open<ScreenCharacterSelection>("CharacterSelection", "levelSku:level_0001;difficultyLevelSku:difficulty_level_0000").ScrollList!;
        game.Run(0.5);
        var count = list.Count;
        list.getHolderAt(count - 2)!.Get<TCreatureFilterHolder>()!.Creature.IsFavorite = false;
        list.scrollTo(1);
        game.Run(0.5);
        Assert.Equal(count - 1, list.Count);
    }

    private ListCreatureCircularCard Card() => game.Find("CBox")!.GetAllBelow<ListCreatureCircularCard>(inactive: false).First(static card => PlayedGame.CanReach(card.Owner));

    /// <summary>Nobody names more than he has points for, and a vote counts once for all shapes.</summary>
    [Fact]
    public void What_the_player_thinks_of_a_creature_is_sent_and_kept()
    {
        game.LogIn();
        game.Tap("TeamManagementButton");
        var creature = CreatureManager.Instance.get(Shown())!.Sku;
        game.Tap("BtnWiki");
        game.Tap("ButtonWiki");
        var before = Likes();
        for (var i = 0; i < 3; i++) game.Tap(game.Find("FieldRoles")!.GetAllBelow<ListWikiItem>()[i].Owner);
        game.Tap("BtnRate");
        game.Tap("ButtonStar4");
        game.Tap("Btn");
        game.RunUntil(static () => !PopupManager.Instance.exists("WikiRate"));
        game.Run(1);
        game.Tap("BtnVote");
        game.RunUntil(static () => !ScreenManager.Instance.exists("WikiStats"));
        Check();
        game.Restart();
        Check();

        int[] Likes() => [.. WikiManager.Instance.getFieldListBySectionType(Rules.Collection.eSection.gameArea)
            .Select(field => WikiManager.Instance.getTotalVotesForField(creature, field.Sku))];

        void Check()
        {
            Assert.Equal(before.Select(static (count, number) => number < 2 ? count + 1 : count), Likes());
            Assert.Equal(4, WikiManager.Instance.getMyVoteForStars(creature));
        }
    }

    /// <summary>A slow server answers when the player has gone on.</summary>
    [Fact]
    public void Stars_wait_until_the_vote_is_answered()
    {
        game.LogIn();
        game.Tap("TeamManagementButton");
        game.Tap("BtnWiki");
        game.Tap("ButtonWiki");
        game.Tap(game.Find("FieldRoles")!.GetBelow<ListWikiItem>()!.Owner);
        var places = new[] { "BtnVote", "BtnRate" }.Select(name => ((RectNode)game.Find(name)!.Node).WorldRect.Center).ToArray();
        foreach (var place in places)
        {
            InputState.Current.Press(place);
            game.RunFrame();
            InputState.Current.Release(place);
            game.RunFrame();
        }
        game.RunUntil(static () => !ScreenManager.Instance.exists("WikiStats"), 10_000);
    }

    /// <summary>What is bought is paid once and worn at once.</summary>
    [Fact]
    public void An_outfit_is_bought_worn_and_taken_off()
    {
        game.LogIn();
        var creature = CreatureManager.Instance.Obtained.items().First(static creature => SkinsManager.Instance.getSkinsPerCreatureSku(creature.Sku).Count > 0);
        var skin = SkinsManager.Instance.getSkinsPerCreatureSku(creature.Sku)[^1];
        game.Tap("SkinsManagementButton");
        game.Tap("Button" + char.ToUpperInvariant(creature.Element[0]) + creature.Element[1..]);
        game.Tap(game.Find("ObtainedSkinneable")!.GetAllBelow<ListCreatureCircularCard>()
            .First(card => SkinsManager.Instance.getSkinsPerCreatureSku(card.CreatureData!.Sku).Contains(skin)).Owner);
        var price = RewardsParser.getRewards(SkinsManager.Instance.getSkin(skin)!.Price).Rewards[0];
        var held = Held();
        game.Tap("ButtonBuy");
        game.Tap("ButtonContinue");
        game.Run(1);
        game.Tap("ButtonOk");
        Assert.Equal((skin, held - price.Amount), (Worn(), Held()));
        game.Restart();
        Assert.Equal((skin, held - price.Amount), (Worn(), Held()));
        game.Tap("SkinsManagementButton");
        game.Tap("ButtonEquipSkin");
        game.Run(1);
        game.Tap(game.Find("ObtainedSkinneable")!.GetAllBelow<ListCreatureCircularCard>().First(card => card.Sku == creature.ID).Owner);
        game.Tap(game.Find("SkinAnchor")!.GetAllBelow<ListCreatureSkinCard>()[^1].Owner);
        game.Restart();
        Assert.Equal("", Worn());

        string Worn() => CreatureManager.Instance.get(creature.ID)!.SkinSku;
        double Held() => PlayerProfile.Instance.getCurrency(Currency.nameStrToEnum(price.Type.ToString()));
    }

    /// <summary>A favourite moves to the front of the list and stays the one that is shown.</summary>
    [Fact]
    public void A_favourite_is_one_after_a_restart_too()
    {
        game.LogIn();
        var last = CreatureManager.Instance.SorteredObtainedSkus[^1];
        game.Open<ScreenCharacterManagement>("CharacterManagement", last);
        game.Tap("ButtonAddFavs");
        game.Settle();
        game.Run(1);
        Assert.Equal((last, last), (Shown(), game.Find("Box")!.GetBelow<TCreatureFilterHolder>()!.Id));
        game.Restart();
        Assert.True(CreatureManager.Instance.get(last)!.IsFavorite);
    }

    [Fact]
    public void Creatures_are_sold_for_what_the_popup_says_and_their_runes_leave_only_after_a_question()
    {
        game.LogIn();
        game.Tap("TeamManagementButton");
        var creatures = CreatureManager.Instance;
        string[] ids = [.. creatures.SorteredObtainedSkusBlockedLast.TakeLast(2)];
        var rune = RuneManager.Instance.Obtained.Keys.First();
        creatures.get(ids[1])!.addRuneSku(rune);
        ManagerGameFlow.getThis().addActionCreatureRuneCouple(rune, ids[1]);
        game.Go(ManagerGameFlow.eGameState.E_SELL_CREATURES, string.Join(';', ids));
        var (clinks, price) = (Clinks(),
            ids.Sum(id => RewardsParser.getRewards(creatures.getRewardsForSellingCreature(id)).Rewards.OfType<TSingleReward_SC>()
                .Sum(static reward => reward.Amount)));
        game.Tap("ButtonBless");
        game.Tap("ButtonNo");
        Assert.True(creatures.isObtained(ids[0]));
        game.Tap("ButtonBless");
        game.Tap("ButtonYes");
        game.Tap("ButtonCollect");
        Assert.Equal((clinks + price, false, false), (Clinks(), creatures.isObtained(ids[0]), RuneManager.Instance.Obtained.ContainsKey(rune)));
        Assert.DoesNotContain(game.Messages, static message => message.StartsWith("Warning", StringComparison.Ordinal));
        game.Press(Key.Back);
        Assert.True(creatures.isObtained(Shown()));
        game.Restart();
        Assert.Equal((clinks + price, false, false), (Clinks(), creatures.isObtained(ids[1]), RuneManager.Instance.Obtained.ContainsKey(rune)));
    }

    /// <summary>Full shelves lead away from the sale, and it opens anew.</summary>
    [Fact]
    public void Whoever_was_sold_before_runes_were_is_no_longer_shown()
    {
        game.LogIn();
        game.Tap("TeamManagementButton");
        game.Go(ManagerGameFlow.eGameState.E_SELL_CREATURES, Shown());
        game.Tap("ButtonBless");
        game.Tap("ButtonCollect");
        game.Go(ManagerGameFlow.eGameState.E_SELL_CREATURES_RUNE_LIMIT);
        game.Tap("ButtonGoToRunes");
        game.Press(Key.Back);
        game.Press(Key.Back);
        Assert.True(CreatureManager.Instance.isObtained(Shown()));
    }

    /// <summary>Chance decides once, and the server hears of it.</summary>
    [Fact]
    public void The_rune_that_somebody_leaves_behind_stays_the_same()
    {
        var folder = Directory.CreateTempSubdirectory("stonewake-sale-").FullName;
        using (var played = new PlayedGame(rich: true,
            assets: PlayedGame.Altered(folder, "sellingCreatureDefinitions.xml", "reward=\"", "reward=\"runePattern:pattern_rune_fair:1;")))
        {
            played.LogIn();
            played.Go(ManagerGameFlow.eGameState.E_CHARACTER_MANAGEMENT);
            played.Go(ManagerGameFlow.eGameState.E_SELL_CREATURES, string.Join(';', CreatureManager.Instance.SorteredObtainedSkusBlockedLast.TakeLast(3)));
            var runes = RuneManager.Instance.Obtained.Count;
            played.Tap("ButtonBless");
            played.Tap("ButtonCollect");
            Assert.Equal(runes + 3, RuneManager.Instance.Obtained.Count);
            played.Settle();
            var before = Holdings.Now();
            played.Restart();
            Assert.Equal("", Holdings.Differences(before, Holdings.Now()));
        }
        Patience.Delete(folder);
    }

    /// <summary>The second press of a pair falls on whoever happens to lie there.</summary>
    [Fact]
    public void Who_presses_twice_on_the_way_to_the_sale_chooses_nobody()
    {
        game.LogIn();
        game.Tap("TeamManagementButton");
        game.RunUntil(() => PlayedGame.CanReach(game.Find("ButtonSellCreatures")!));
        var place = ((RectNode)game.Find("ButtonSellCreatures")!.Node).WorldRect.Center;
        Press();
        game.RunUntil(static () => PopupManager.Instance.exists("SellCreatures"));
        Press();
        game.Run(1);
        Assert.Equal(0, Chosen());
        Press();
        Assert.Equal(1, Chosen());

        int Chosen() => game.Find("HolesList")!.GetAllBelow<ListCreatureCircularCard>().Count;

        void Press()
        {
            InputState.Current.Press(place);
            game.Run(0.05);
            InputState.Current.Release(place);
            game.Run(0.1);
        }
    }

    private string Shown() => game.Find("CreatureHolderAnchor")!.GetBelow<CreatureHolder>()!.ID;
    private static int Clinks() => (int)PlayerProfile.Instance.getCurrency(Currency.eType.E_SOFT);
}
