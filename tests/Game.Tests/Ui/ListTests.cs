using Stonewake.Engine.Input;
using Stonewake.Engine.Ui;
using static Stonewake.Game.Collection.UIScrollListFilterTypeCreature.eScreenFilter;

namespace Stonewake.Game.Tests.Ui;

public sealed class ListTests
{
    private sealed class Tile : IScrollBoxItem;

    private sealed class Tiles(int count, string prefix = "") : IUIScrollListFilterType
    {
        public int Count { get; set; } = count;
        /// <summary>One comes in each frame.</summary>
        public bool IsSlow { get; set; }

        protected override IEnumerable<Wait?> Fill(ScrollBox box)
        {
            for (var i = 0; i < Count; i++)
            {
                var tile = new SceneObject(prefix + i, box.Content, rect: true);
                ((RectNode)tile.Node).SizeDelta = new Vector2(100, 100);
                tile.Add<ImageView>();
                tile.Add<Tile>();
                box.add(tile);
                yield return IsSlow ? Wait.Seconds(0) : null;
            }
        }
    }

    /// <summary>Each row takes so long that the next one comes in another frame.</summary>
    private sealed class SlowErrands(ManualClock clock) : MissionFilter("UI/Screens/ScreenMissions Items/ScreenMissionsItem")
    {
        protected override IEnumerable<IMission> Of(MissionStatus.eStatus status) =>
            MissionsManager.Instance.DailyMissions.All.Where(errand => MissionsManager.Instance.getStatus(errand.Sku) == status);

        protected override string FaceOf(MissionStatus.eStatus status)
        {
            clock.Advance(1);
            return base.FaceOf(status);
        }
    }

    private readonly InterfaceWorld ui = new();
    private readonly SceneObject root;

    public ListTests()
    {
        root = new SceneObject("Screen", rect: true);
        UIManager.Instance.addElementToLayer(root, UIManager.eUILayer.E_NORMAL_UI, false);
        InterfaceWorld.Fill(root);
        ((RectNode)new SceneObject("Box", root.Node, rect: true).Node).SizeDelta = new Vector2(350, 250);
    }

    private UIScrollList List(bool multiple, bool canPick, params IUIScrollListFilterType[] contents)
    {
        var list = new UIScrollList(ScrollBox.eScrollType.E_VERTICAL, root, multiple, center: true,
            canPick, [.. contents.Select(content => new UIScrollListFilterClass(content))]);
        ui.Run(0.1);
        return list;
    }

    private static Vector2 Place(UIScrollList list, int index) => ((RectNode)list.getHolderAt(index)!.Node).AnchoredPosition;
    private static Vector2 Centre(UIScrollList list, int index) => ((RectNode)list.getHolderAt(index)!.Node).WorldRect.Center;

    [Fact]
    public void Elements_stand_in_lines_and_only_those_in_view_are_switched_on()
    {
        var list = List(multiple: true, canPick: false, new Tiles(30));
        Assert.Equal([new(25, 0), new(125, 0), new(225, 0), new(25, -100)], Enumerable.Range(0, 4).Select(i => Place(list, i)));
        Assert.Equal(9, list.Box!.Objects.Count(static tile => tile.ActiveSelf));
        list.scrollTo(1);
        ui.Run(0.1);
        Assert.Equal([21, 22, 23, 24, 25, 26, 27, 28, 29], Enumerable.Range(0, 30).Where(i => list.getHolderAt(i)!.ActiveSelf));

        // Few elements stand in the middle.
        list.Box.clear();
        Assert.Equal(0, list.Count);
        var single = List(multiple: false, canPick: false, new Tiles(1));
        Assert.Equal(new Vector2(125, -75), Place(single, 0));
    }

    [Fact]
    public void The_others_close_the_gap_of_what_is_taken_out_and_find_their_new_order()
    {
        var list = List(multiple: false, canPick: false, new Tiles(5));
        var last = list.getHolderAt(4)!;
        list.Box!.remove(list.getHolderAt(0), instant: false);
        ui.Run(0.1);
        Assert.InRange(Place(list, 0).Y, -99, -1);
        ui.Run(0.4);
        Assert.Equal((0, 4), ((int)Place(list, 0).Y, list.Count));
        list.Box.reorder(new Dictionary<SceneObject, int> { [last] = 0, [list.getHolderAt(0)!] = 1 });
        ui.Run(0.5);
        Assert.Equal(("4", 2), (list.First!.Name, list.Count));
    }

    [Fact]
    public void Rows_never_lie_on_each_other_however_quickly_the_list_changes()
    {
        var list = List(multiple: false, canPick: false, new Tiles(12));
        for (var time = 0; time < 3; time++)
        {
            list.Box!.remove(list.getHolderAt(1), instant: false);
            for (var frame = 0; frame < 4; frame++)
            {
                ui.Run(0);
                for (var row = 2; row < list.Count; row++) Assert.InRange(Place(list, row - 1).Y - Place(list, row).Y, 99.9f, 100.1f);
            }
        }
        ui.Run(0.5);
        Assert.Equal(Enumerable.Range(0, 9).Select(static row => -100f * row), Enumerable.Range(0, 9).Select(row => Place(list, row).Y));

        // What has just come glides from where it stands, and not from a corner.
        var (first, added) = (list.getHolderAt(0)!, new SceneObject("New", list.Box!.Content, rect: true));
        ((RectNode)added.Node).SizeDelta = new Vector2(100, 100);
        list.Box.add(added);
        list.Box.reorder(list.Box.Objects.Select(static (tile, i) => (tile, i)).ToDictionary(static pair => pair.tile, static pair => 9 - pair.i));
        ui.Run(0);
        Assert.InRange(((RectNode)added.Node).AnchoredPosition.Y, -900, -500);
        list.Box.reorder(list.Box.Objects.Select(static (tile, i) => (tile, i)).ToDictionary(static pair => pair.tile, static pair => 9 - pair.i));
        ui.Run(0.5);
        Assert.Equal((first, 0f, -900f), (list.getHolderAt(0), Place(list, 0).Y, Place(list, 9).Y));
    }

    [Fact]
    public void Whoever_is_in_the_middle_of_a_list_stays_there_when_it_is_filled_anew()
    {
        var tiles = new Tiles(30);
        var list = List(multiple: false, canPick: false, tiles);
        list.scrollTo(0.5f);
        var (before, place) = (list.getHolderAt(14), At());
        tiles.IsSlow = true;
        list.refillCurrent();
        while (!list.Loaded)
        {
            Assert.Equal(place, At());
            ui.Run(0);
        }
        ui.Run(0.1);
        Assert.Equal((30, place), (list.Count, At()));
        Assert.NotEqual(before, list.getHolderAt(14));

        // Of fewer he sees the last ones, and no empty room below them.
        tiles.Count = 10;
        list.refillCurrent();
        ui.Run(0.1);
        list.refillCurrent();
        ui.Run(1);
        Assert.Equal((10, 1000, 750), (list.Count, list.Box!.mArea.Y, At()));

        float At() => MathF.Round(list.Box!.Content.AnchoredPosition.Y);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_list_can_be_built_again_in_its_place(bool cleans)
    {
        new SceneObject("Filter", root.Node, rect: true);
        root.FindBelow("Box")!.Add<ScrollBox>().Gap = new Vector2(0, 20);
        var before = List(multiple: false, canPick: false, new Tiles(4, "a"), new Tiles(2, "b"));
        before.scrollTo(1);
        if (cleans) before.clean();
        var after = List(multiple: false, canPick: false, new Tiles(3, "c"), new Tiles(2, "d"));
        Assert.Equal(["c0", "c1", "c2"], root.GetAllBelow<Tile>().Select(static tile => tile.Owner.Name));
        Assert.Equal((new Vector2(125, -120), 2), (Place(after, 1), root.GetAllBelow<CheckToggle>().Count));
        Assert.Equal(0, before.Count);
    }

    [Fact]
    public void A_list_can_be_scrolled_before_it_is_full()
    {
        var list = List(multiple: false, canPick: false, new Tiles(30) { IsSlow = true });
        ui.Run(0.5);
        list.scrollTo(1);
        var first = list.Box!.Objects.First(static tile => tile.ActiveSelf);
        ui.Run(0.2);
        Assert.Equal((false, first), (list.Loaded, list.Box.Objects.First(static tile => tile.ActiveSelf)));
    }

    /// <summary>Filling stops with what is hidden.</summary>
    [Fact]
    public void A_list_that_was_hidden_before_it_was_full_is_filled_when_it_is_seen_again()
    {
        var list = List(multiple: true, canPick: false, new Tiles(2, "a"), new Tiles(20, "b") { IsSlow = true });
        list.Box!.Owner.SetActive(false);
        ui.Run(1);
        // Nobody waits for it meanwhile.
        Assert.True(list.Loaded && list.Count < 22);
        list.Box.Owner.SetActive(true);
        Assert.False(list.Loaded);
        ui.Run(1);
        Assert.Equal((22, true), (list.Count, list.Loaded));
    }

    [Fact]
    public void A_list_that_changes_while_it_is_hidden_is_whole_when_it_is_seen_again()
    {
        var tiles = new Tiles(3);
        var list = List(multiple: true, canPick: false, tiles);
        list.Box!.Owner.SetActive(false);
        tiles.Count = 5;
        list.refillCurrent();
        list.Box.Owner.SetActive(true);
        ui.Run(0.1);
        Assert.Equal((5, true), (list.Count, list.Loaded));
    }

    [Fact]
    public void Who_collects_a_prize_before_all_errands_are_listed_finds_none_of_them_twice()
    {
        ContentManager.InitDefinitions();
        GameContentManager.Instance.initializeContent();
        var errands = new SlowErrands(ui.Clock);
        var list = List(multiple: false, canPick: false, errands);
        Assert.False(list.Loaded);
        errands.reorder(list.Box!);
        ui.Run(1);
        string[] rows = [.. list.Box!.Objects.Select(static row => row.Get<IScrollBoxItem>()!.Id)];
        Assert.Equal(rows.Distinct(), rows);
    }

    [Fact]
    public void Only_what_is_in_view_stays_switched_on_when_elements_change_places()
    {
        var list = List(multiple: false, canPick: false, new Tiles(30));
        list.Box!.reorder(Enumerable.Range(0, 30).ToDictionary(i => list.getHolderAt(i)!, i => 29 - i));
        ui.Run(0.5);
        Assert.Equal(["29", "28", "27"], list.Box.Objects.Where(static tile => tile.ActiveSelf).Select(static tile => tile.Name));
    }

    [Fact]
    public void Taps_long_presses_and_drags_are_told_apart()
    {
        var list = List(multiple: true, canPick: false, new Tiles(30));
        var seen = new List<string>();
        list.setCallbackTapElement(tile => seen.Add("tap " + tile.Name));
        list.setCallbackTapDisabledElement(tile => seen.Add("refused " + tile.Name));
        list.setCallbackHoldElement(tile => seen.Add("held " + tile.Name));
        list.setElementState("1", EScrollListElementState.E_DISABLED);
        ui.Tap(list.getHolderAt(0)!);
        ui.Tap(list.getHolderAt(1)!);
        ui.Press(Centre(list, 2));
        ui.Run(1.2);
        InputState.Current.Release(Centre(list, 2));
        ui.Run(0.1);
        // Between two slow frames a whole tap has room.
        ui.Press(Centre(list, 0));
        InputState.Current.Release(Centre(list, 0));
        ui.Host.RunFrame(0.7);
        Assert.Equal(["tap 0", "refused 1", "held 2", "tap 0"], seen);

        // Slow hands mean to hold, and need not rest until a whole second is over.
        ui.Press(Centre(list, 3));
        ui.Run(0.7);
        InputState.Current.Release(Centre(list, 3));
        ui.Run(0.1);
        Assert.Equal("held 3", seen[^1]);
        seen.RemoveAt(seen.Count - 1);

        // A drag scrolls and means no element.
        var start = Centre(list, 4);
        ui.Press(start);
        InputState.Current.Move(start + new Vector2(0, 20));
        ui.Run(0);
        InputState.Current.Move(start + new Vector2(0, 120));
        ui.Run(0.1);
        InputState.Current.Release(start + new Vector2(0, 120));
        ui.Run(0.1);
        Assert.True(list.ScrollPosition > 0 && seen.Count == 4);

        // Nor is an element meant that a message covers before the finger is lifted.
        list.scrollTo(0);
        ui.Run(0.1);
        ui.Press(Centre(list, 4));
        PopupDialogSystemMessage.OpenDialogSystemMessage(PopupDialogSystemMessage.eType.E_DISK_FULL, UIManager.eUILayer.E_SYSTEM_MESSAGES_UI);
        ui.Run(0.1);
        InputState.Current.Release(InputState.Current.Position);
        ui.Run(0.1);
        Assert.Equal(4, seen.Count);
    }

    [Fact]
    public void Who_presses_an_element_again_and_again_in_a_hurry_means_it_once()
    {
        var list = List(multiple: true, canPick: false, new Tiles(6));
        var seen = new List<string>();
        list.setCallbackTapElement(tile => Choose(tile, EScrollListElementState.E_ACTIVE));
        list.setCallbackTapDisabledElement(tile => Choose(tile, EScrollListElementState.E_NORMAL));
        list.setCallbackHoldElementDisabled(tile => seen.Add("held " + tile.Name));
        ui.Tap(list.getHolderAt(0)!);
        for (var press = 0; press < 2; press++)
        {
            ui.Run(0.2);
            ui.Tap(list.getHolderAt(0)!);
        }
        // Somebody else is chosen as quickly as one likes.
        ui.Tap(list.getHolderAt(1)!);
        ui.Run(0.1);
        ui.Press(Centre(list, 1));
        ui.Run(1.2);
        InputState.Current.Release(Centre(list, 1));
        ui.Run(0.1);
        ui.Tap(list.getHolderAt(0)!);
        Assert.Equal(["0 E_ACTIVE", "1 E_ACTIVE", "held 1", "0 E_NORMAL"], seen);

        void Choose(SceneObject tile, EScrollListElementState state)
        {
            list.setElementState(tile, state);
            seen.Add($"{tile.Name} {state}");
        }
    }

    [Fact]
    public void An_element_can_be_picked_up_and_carried()
    {
        var list = List(multiple: true, canPick: true, new Tiles(6));
        var log = new List<string>();
        list.setCallbackPickElements((source, copy) => log.Add($"picked {source.Name} {copy != source}"));
        list.setCallbackReleaseElements(() => log.Add("dropped " + list.PickedElement!.Node.Position.X));
        var start = Centre(list, 0);
        ui.Press(start);
        InputState.Current.Move(start + new Vector2(60, 0));
        ui.Run(0.1);
        InputState.Current.Move(start + new Vector2(400, 0));
        ui.Run(0.1);
        InputState.Current.Release(start + new Vector2(400, 0));
        ui.Run(0.1);
        Assert.Equal(["picked 0 True", $"dropped {list.getHolderAt(0)!.Node.Position.X + 400}"], log);
        Assert.Null(list.PickedElement);
    }

    [Fact]
    public void What_is_carried_goes_with_its_list()
    {
        var list = List(multiple: true, canPick: true, new Tiles(6));
        var start = Centre(list, 0);
        ui.Press(start);
        InputState.Current.Move(start + new Vector2(60, 0));
        ui.Run(0.1);
        var copy = list.PickedElement;
        Assert.True(copy.Exists());
        list.clean();
        Assert.False(copy.Exists());
    }

    [Fact]
    public void A_list_as_wide_as_the_window_follows_its_shape()
    {
        InterfaceWorld.Fill(root.FindBelow("Box")!);
        var list = List(multiple: true, canPick: false, new Tiles(60));
        // Reckoned for another window.
        list.Box!.setPrecalculatedSize(new Vector2(0, 2000));
        foreach (var (width, inLine) in new[] { (2560, 25), (1920, 19) })
        {
            ((NoWindow)ui.Host.World.Window).Size = new Vector2(width, 1080);
            ui.Run(0.1);
            Assert.Equal((list.getHolderAt(inLine), 1080), (list.Box.FirstObjects[1], list.Box.mArea.Y));
        }
    }

    /// <summary>All of a short list is seen in the first window, which is high.</summary>
    [Theory]
    [InlineData(3000, 0.4f)]
    [InlineData(3000, 1)]
    [InlineData(300, 0)]
    [InlineData(300, 1)]
    public void Whoever_reads_a_list_stays_there_when_the_window_changes(int count, float place)
    {
        InterfaceWorld.Fill(root.FindBelow("Box")!);
        Widen(1000);
        var box = List(multiple: true, canPick: false, new Tiles(count)).Box!;
        box.ScrollPosition = place;
        ui.Run(0.1);
        var before = box.Content.AnchoredPosition;
        var read = place < 1 ? box.Objects.First(static tile => tile.ActiveSelf) : box.Objects[^1];
        foreach (var width in new[] { 2560, 1000, 1920, 1000 })
        {
            Widen(width);
            Assert.True(read.ActiveSelf);
        }
        Assert.Equal(before, box.Content.AnchoredPosition);

        void Widen(float width)
        {
            ((NoWindow)ui.Host.World.Window).Size = new Vector2(width, 1080);
            ui.Run(0.1);
        }
    }

    [Fact]
    public void Tabs_show_one_content_each_and_without_tabs_all_share_the_list()
    {
        Assert.Equal(5, List(multiple: true, canPick: false, new Tiles(2, "a"), new Tiles(3, "b")).Count);
        new SceneObject("Filter", root.Node, rect: true).Add<RowLayout>();
        var changes = 0;
        var list = List(multiple: true, canPick: false, new Tiles(2, "a"), new Tiles(3, "b"));
        list.setCallbackTabChanged(() => changes++);
        Assert.Equal((2, "a0"), (list.Count, list.First!.Name));
        ui.Tap(root.FindBelow("Filter")!.Node.Children[1].Owner);
        ui.Run(0.1);
        Assert.Equal((3, "b0", 1), (list.Count, list.First!.Name, changes));
        list.setFilterEnabled(1, false);
        ui.Run(0.1);
        Assert.True(list.existsElement("a1") && list.Loaded);
    }

    [Fact]
    public void Creature_lists_keep_back_what_must_not_be_given_away()
    {
        ContentManager.InitDefinitions();
        GameContentManager.Instance.initializeContent();
        var creatures = CreatureManager.Instance;
        string[] ids = [.. creatures.Skus.Where(sku => creatures.get(sku)!.Element == "fire").Take(3)
            .Append(creatures.Skus.First(sku => creatures.get(sku)!.Element == "water")).Select(creatures.addCreature)];
        creatures.get(ids[0])!.IsFavorite = true;
        UIScrollListFilterClass[] lists =
        [
            UIScrollListFilterClass.idObtainedCreatureElement("fire", false, false, CreatureStats.eMode.E_CLASS_LEVEL, GOD_ALTAR_SKILL_UP, [ids[1]]),
            UIScrollListFilterClass.idObtainedAll(true, false, CreatureStats.eMode.E_CLASS_LEVEL, TEAM_SELECTION, null, null),
        ];
        var material = new UIScrollList(ScrollBox.eScrollType.E_VERTICAL, root, true, true, false, lists[0]);
        ui.Run(0.1);
        Assert.Equal([(ids[2], EScrollListElementState.E_NORMAL), (ids[0], EScrollListElementState.E_DISABLED)],
            material.Box!.Objects.Select(element => element.Get<TCreatureFilterHolder>()!).Select(holder => (holder.Id, holder.State)));
        Assert.Equal(creatures.get(ids[2]), material.First!.Get<ListCreatureCircularCard>()!.CreatureData);
        var cards = root.GetAllBelow<ListCreatureCircularCard>().Count;
        material.refillCurrent();
        ui.Run(0.1);
        Assert.Equal(cards, root.GetAllBelow<ListCreatureCircularCard>().Count);
        var team = new UIScrollList(ScrollBox.eScrollType.E_VERTICAL, root, true, true, false, lists[1]);
        ui.Run(0.1);
        Assert.Equal((4, EScrollListElementState.E_NORMAL), (team.Count, team.getElementState(ids[0])));

        // Coming home makes no favourite free for sale.
        ManagerQuests.getThis().loadPersistence(new() { ["mission"] = "errand_0001", ["team"] = new JsonArray(ids[0], ids[1]), ["remaining"] = 9000 });
        var sale = new UIScrollList(ScrollBox.eScrollType.E_VERTICAL, root, true, true, false,
            UIScrollListFilterClass.idObtainedAll(true, false, CreatureStats.eMode.E_CLASS_LEVEL, SELL_CREATURES, null, null));
        ui.Run(0.1);
        Assert.Equal(EScrollListElementState.E_DISABLED, sale.getElementState(ids[1]));
        ManagerQuests.getThis().loadPersistence(null);
        ui.Run(0.1);
        Assert.Equal((EScrollListElementState.E_DISABLED, EScrollListElementState.E_NORMAL), (sale.getElementState(ids[0]), sale.getElementState(ids[1])));
    }

    /// <summary>Boats keep nobody from the arena, from glyphs or from being looked at.</summary>
    [Fact]
    public void Who_is_at_sea_is_grey_only_where_he_would_leave_or_be_sent_out()
    {
        ContentManager.InitDefinitions();
        GameContentManager.Instance.initializeContent();
        var id = CreatureManager.Instance.addCreature("creature_0000");
        LandExpeditionsManager.Instance.Start(new(new JsonObject()), [id]);
        foreach (var screen in Enum.GetValues<UIScrollListFilterTypeCreature.eScreenFilter>())
        {
            var list = new UIScrollList(ScrollBox.eScrollType.E_VERTICAL, root, true, true, false,
                UIScrollListFilterClass.idObtainedAll(true, false, CreatureStats.eMode.E_CLASS_LEVEL, screen, null, null));
            ui.Run(0.1);
            var isHeld = screen is GOD_ALTAR_SKILL_UP or GOD_ALTAR_RANK_UP or GOD_ALTAR_RANK_UP_INFINITE or GOD_ALTAR_HEROIC
                or SELL_CREATURES or LAND_EXPEDITION or OUTING;
            Assert.Equal((screen, isHeld, isHeld),
                (screen, list.getElementState(id) == EScrollListElementState.E_DISABLED, list.First!.FindBelow("LandExpedition")!.ActiveSelf));
            list.clean();
        }
    }

    [Fact]
    public void What_a_beast_withstands_stands_below_how_well()
    {
        ContentManager.InitDefinitions();
        GameContentManager.Instance.initializeContent();
        var beast = CreatureManager.Instance.cloneFromBase("creature_0000")!;
        beast.SetResistances(["poison=0.5", "stun=-0.1", "freeze=0.5"]);
        beast.SetDamageVariations(["thornMail=1.2"]);
        beast.SetImmunities(["polymorph"]);
        var list = new UIScrollList(ScrollBox.eScrollType.E_VERTICAL, root, true, false, false, UIScrollListFilterClass.idBossResistances(beast));
        ui.Run(0.1);
        Assert.Equal(["+50% chance to resist", "-10% chance to resist", "+20% damage", "Immune"], list.Box!.Objects
            .Where(static thing => thing.Get<ScrollBoxDivider>().Exists()).Select(static thing => thing.Get<TextView>()!.Text));
        Assert.Equal(4 + 5 + 3, list.Count);
    }

    [Fact]
    public void What_sticks_out_fades_and_the_bar_is_seen_while_the_list_moves()
    {
        var list = new UIScrollList(ScrollBox.eScrollType.E_VERTICAL, root, true, true, false,
            "Filter", "Box", scrollBar: true, new UIScrollListFilterClass(new Tiles(30)));
        ui.Run(0.1);
        var bar = list.Box!.Owner.GetBelow<ScrollBar>()!;
        Assert.Equal((0, 0.5f), (UIUtils.getAlpha(bar.Owner), UIUtils.getAlpha(list.getHolderAt(6))));
        list.scrollTo(0.5f);
        ui.Run(0);
        Assert.Equal((1, true), (UIUtils.getAlpha(bar.Owner), CanTouch()));
        ui.Run(0.5);
        Assert.Equal((0, false), (UIUtils.getAlpha(bar.Owner), CanTouch()));

        // Pulled beyond its start the list moves away from there; its first elements are still in view.
        list.scrollTo(0);
        list.Box.Content.AnchoredPosition = new Vector2(0, -90);
        ui.Run(0);
        Assert.Equal((1, true), (UIUtils.getAlpha(list.getHolderAt(0)), list.getHolderAt(0)!.ActiveSelf));

        // Neither is it cut off with what lies outside the list.
        bool CanTouch() => PointerRouter.Current.HitAll(bar.RectNode.WorldRect.Center).Contains(bar.Owner);
    }

    private UIScrollList Keeping(Tiles content) =>
        new(ScrollBox.eScrollType.E_VERTICAL, root, true, false, false, "Filter", "Box", "Mine", new UIScrollListFilterClass(content));

    private static void HandOn(UIScrollList list)
    {
        UIManager.Instance.CreatureListManager.storeElements("Mine", list.FilterObject, list.Box!.Content.Owner, list.Box.Objects);
        list.clean();
    }

    [Fact]
    public void A_list_that_was_kept_before_it_was_full_is_filled_where_it_comes_next()
    {
        var before = Keeping(new Tiles(20) { IsSlow = true });
        ui.Run(0.1);
        before.Box!.Owner.SetActive(false);
        HandOn(before);
        var after = Keeping(new Tiles(20));
        Assert.InRange(after.Count, 0, 19);
        ui.Run(1);
        Assert.Equal(Enumerable.Range(0, 20).Select(static i => $"{i}"), after.Box!.Objects.Select(static tile => tile.Name));
    }

    [Fact]
    public void A_list_that_was_kept_comes_back_where_it_stood()
    {
        UIScrollList Open() => Keeping(new Tiles(30));
        var before = Open();
        ui.Run(0.1);
        var tile = before.getHolderAt(20)!;
        before.scrollTo(1);
        before.setElementState("20", EScrollListElementState.E_ACTIVE);
        HandOn(before);

        var after = Open();
        Assert.Equal((30, tile, EScrollListElementState.E_NORMAL), (after.Count, after.getHolderAt(20), after.getElementState("20")));
        ui.Run(0.3);
        Assert.Equal(1, after.ScrollPosition);
    }

    [Fact]
    public void Of_what_a_sale_has_brought_runes_tell_what_they_are()
    {
        ContentManager.InitDefinitions();
        GameContentManager.Instance.initializeContent();
        RuneManager.Instance.addRune("7", "rune_11_2_2", [("speed%", 12), ("speed%", 10)], isNew: true);
        ManagerGameFlow.getThis().sTempRewardPack = new TRewardPack([new TSingleReward_SC(500), new TSingleReward_Rune("rune_11_2_2", null, 7)]);
        var list = new UIScrollList(ScrollBox.eScrollType.E_HORIZONTAL, root, false, true, false, UIScrollListFilterClass.idSellCreaturesLoot(root));
        ui.Run(0.1);
        Assert.Equal(2, list.Count);
        var tooltip = ObjectSearch.FindAll<ITooltip>(inactive: true).Single();
        Assert.Equal("+22%", tooltip.Owner.FindBelow("RuneStatSecondary1")!.FindBelow("Value")!.Get<TextView>()!.Text);
    }

    [Fact]
    public void Each_kind_of_creature_list_keeps_what_it_is_for()
    {
        ContentManager.InitDefinitions();
        GameContentManager.Instance.initializeContent();
        var creatures = CreatureManager.Instance;
        CreatureData[] mine = [.. creatures.Skus.Take(30).Select(creatures.addCreature).Select(id => creatures.get(id)!)];
        mine[3].IsFavorite = true;
        var house = MagicHouseManager.Instance.getMagicHouseAt(1)!.Sku;
        foreach (var (content, keeps) in new (UIScrollListFilterTypeCreature, Predicate<CreatureData>)[]
        {
            (new UIScrollListFilterTypeCreatureMagicHouse(1, false, false, true, CreatureStats.eMode.E_NONE), creature => creature.MagicHouseSku == house),
            (new UIScrollListFilterTypeCreatureMagicHouse(99, false, false, true, CreatureStats.eMode.E_NONE), static _ => false),
            (new UIScrollListFilterTypeCreatureObtainedFavs(false, false, CreatureStats.eMode.E_NONE), static creature => creature.IsFavorite),
            (new UIScrollListFilterTypeCreatureRank(7, false, false, true, CreatureStats.eMode.E_NONE, CHARACTER_MANAGEMENT, null, null),
                static creature => creature.Rank >= 5),
        })
        {
            var list = List(multiple: true, canPick: false, content);
            Assert.Equal(mine.Where(creature => keeps(creature)).Select(static creature => creature.ID).Order(),
                list.Box!.Objects.Select(static element => element.Get<TCreatureFilterHolder>()!.Id).Order());
            list.Box.clear();
        }
    }
}
