using Stonewake.Engine.Input;
using Stonewake.Engine.Ui;
using Stonewake.Game.Tests.Ui;

namespace Stonewake.Game.Tests.Collection;

public sealed class CardTests
{
    private readonly InterfaceWorld ui = new();
    private readonly SceneObject root = new("Board", rect: true);

    public CardTests()
    {
        ContentManager.InitDefinitions();
        GameContentManager.Instance.initializeContent();
        UIManager.Instance.addElementToLayer(root, UIManager.eUILayer.E_NORMAL_UI, false);
        InterfaceWorld.Fill(root);
    }

    /// <summary>Y and p are yellow and purple stars, I and i infinite ones, - a hole and . the room of one.</summary>
    [Theory]
    [InlineData(3, 1, NewRank.eMode.E_SHOW_HOLES, "pYY--", "")]
    [InlineData(3, 1, NewRank.eMode.E_AS_LAYOUT, "pYY", "")]
    [InlineData(3, 0, NewRank.eMode.E_HIDE_STARS, "YYY..", "")]
    [InlineData(6, 0, NewRank.eMode.E_AS_LAYOUT, "YYIYY", "1")]
    [InlineData(7, 5, NewRank.eMode.E_SHOW_HOLES, "ppipp", "2")]
    public void A_rank_is_a_row_of_stars(int rank, int heroicRank, NewRank.eMode mode, string stars, string level)
    {
        var widget = NewRank.LoadAndConfigure(mode, root, rank, heroicRank, centred: true, scale: 1);
        Assert.Equal(stars,
            string.Concat(widget.Owner.FindBelow("Stars")!.Node.Children
                .Select(static node => node.Owner)
                .Where(static star => star.ActiveSelf)
                .Select(Letter)));
        Assert.Equal(level, widget.Owner.FindBelow("InfiniteStar")!.ActiveSelf ? widget.Owner.FindBelow("InfiniteLevel")!.Get<TextView>()!.Text : "");

        static char Letter(SceneObject star)
        {
            var view = star.Get<ImageView>()!;
            if (view.Colour.A == 0) return '.';
            var drawing = (VectorPicture)view.Sprite!.Texture;
            return (Path.GetFileName(drawing.Path), drawing.Ramp) switch
            {
                ("Star", _) => 'Y',
                ("StarColour", _) => 'p',
                ("StarInfinite", "gold") => 'I',
                ("StarInfinite", _) => 'i',
                _ => '-'
            };
        }
    }

    [Fact]
    public void Of_two_buttons_only_the_other_one_does_something()
    {
        foreach (var name in (string[])["ButtonFirst", "ButtonSecond"])
        {
            var button = new SceneObject(name, rect: true);
            button.Node.SetParent(root.Node, false);
            button.Add<ImageView>();
            button.Add<PushButton>();
        }
        var (heard, two) = ("", root.Add<CreaturesSwitch>());
        two.configure(() => heard += "1", () => heard += "2", "", "");
        foreach (var name in (string[])["ButtonFirst", "ButtonSecond", "ButtonSecond", "ButtonFirst"]) root.FindBelow(name)!.Get<PushButton>()!.Click();
        Assert.Equal("21", heard);
    }

    [Fact]
    public void A_card_tells_taps_from_long_presses_and_says_what_matters()
    {
        var (heard, creature) = (new List<string>(), CreatureManager.Instance.get(CreatureManager.Instance.addCreature("creature_0000"))!);
        var card = root.Node.Make<ListCreatureCircularCard>(ListCreatureCircularCard.Template);
        card.setPressedCallback(pressed => heard.Add("tap " + pressed.ID));
        card.setHeldCallback(held => heard.Add("hold " + held.ID));
        card.setUp(creature.ID, CreatureStats.eMode.E_CLASS_LEVEL, showSocial: true, showWithRunes: true);
        ui.Tap(card.Owner);
        ui.Press(card.RectNode.WorldRect.Center);
        ui.Run(1.2);
        InputState.Current.Release(card.RectNode.WorldRect.Center);
        ui.Run(0.1);
        Assert.Equal(["tap " + creature.ID, "hold " + creature.ID], heard);

        bool Seen(string part) => card.Owner.FindBelow(part)!.ActiveSelf;
        Assert.Equal((true, false, false), (Seen("State"), Seen("WithRunes"), Seen("SelectBehavior")));
        card.SetOrder(3);
        card.highlightAsNew();
        Assert.Equal(("3", true, true), (card.Owner.FindBelow("OrderText")!.Get<TextView>()!.Text, Seen("SelectBehavior"), Seen("New")));

        // A card that serves the next creature forgets all of it.
        card.setUp("creature_0024", CreatureStats.eMode.E_NONE);
        Assert.Equal((false, false, 0f), (Seen("State"), Seen("New"), UIUtils.getAlpha(card.Owner.FindBelow("Stats"))));
    }

    [Theory]
    [InlineData(1000, 1, "leaf")]
    [InlineData(0.3, 0.3, "ember")]
    [InlineData(0, 0, "")]       // beaten
    [InlineData(-1, 1, "")]      // nobody fights it
    public void A_raid_boss_shows_its_life(double life, double filled, string colour)
    {
        var boss = CreatureManager.Instance.cloneFromBase("creature_0000")!;
        var card = root.Node.Make<ListCreatureCircularCardLifeBar>(ListCreatureCircularCardLifeBar.Template);
        card.setUp(boss.Sku, CreatureStats.eMode.E_CLASS_LEVEL, boss, (float)life * boss.getStat(CreatureData.eStatType.hp), false);
        var bar = card.Owner.FindBelow("ProgressBarForegroundActive")!.Get<ImageView>()!;
        Assert.Equal(colour, card.Owner.FindBelow("LifebarRaidsUI")!.ActiveSelf ? ((VectorPicture)bar.Sprite!.Texture).Ramp : "");
        if (colour.Length > 0) Assert.Equal(filled, bar.FillAmount, 5);
        Assert.Equal(life == 0 ? EScrollListElementState.E_DISABLED : EScrollListElementState.E_NORMAL, card.State);
    }
}
