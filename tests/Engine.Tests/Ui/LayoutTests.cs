/*
 * Checks how rows, grids, fitted elements and the canvas turn sizes into rectangles. Each test
 * builds a small tree with the Add helper of UiTest, changes a property or two and reads the world
 * rectangles back, mostly through Places as one string. The layout tests run no frame in between,
 * so a rectangle must reflect the last change as soon as it is read; only the window test runs
 * one.
 */
using System.Numerics;
using Stonewake.Engine.Objects;
using Stonewake.Engine.Platform;
using Stonewake.Engine.Ui;

namespace Stonewake.Engine.Tests.Ui;

public sealed class LayoutTests : UiTest
{
    /// <summary>
    /// Children that are switched off are left out; the rest appear in sibling order as
    /// x,y,width,height, rounded to whole units.
    /// </summary>
    private static string Places(Node parent) => string.Join(" ", parent.Children.Cast<RectNode>().Where(child => child.Owner.ActiveSelf)
        .Select(child => $"{child.WorldRect.X:0},{child.WorldRect.Y:0},{child.WorldRect.Width:0},{child.WorldRect.Height:0}"));

    [Fact]
    public void A_row_places_shares_and_follows_changes()
    {
        var row = Add<RowLayout>(Canvas.Node, "row", 0, 0, 500, 100);
        (row.Gap, row.Pad) = (new Vector2(10), new Vector2(20, 0));
        var first = Add<ImageView>(row.Node, "first", 0, 0, 100, 40).RectNode;
        var second = Add<ImageView>(row.Node, "second", 0, 5, 50, 100).RectNode;
        // The pair is centred: 100 + 10 + 50 = 160 of 500 leaves 170 on the left. Upright, the
        // first stands at (100 - 40) / 2 = 30, the second at 0 plus its own offset of 5.
        Assert.Equal("170,30,100,40 280,5,50,100", Places(row.Node));

        // Anchors that span the width make the element take what is left: 500 - 2 * 20 - 10 - 100
        // = 350.
        second.AnchorMax = Vector2.UnitX;
        second.SizeDelta = new Vector2(0, 100);
        Assert.Equal("20,30,100,40 130,5,350,100", Places(row.Node));
        first.SizeDelta = new Vector2(200, 40);
        Assert.Equal("20,30,200,40 230,5,250,100", Places(row.Node));
        first.Owner.SetActive(false);
        Assert.Equal("20,5,460,100", Places(row.Node));
        first.Owner.SetActive(true);
        first.SiblingIndex = 1;
        Assert.Equal("20,5,250,100 280,30,200,40", Places(row.Node));
        row.RectNode.SizeDelta = new Vector2(400, 100);
        Assert.Equal("20,5,150,100 180,30,200,40", Places(row.Node));
    }

    [Fact]
    public void An_element_grows_with_the_text_inside_the_row_inside_it()
    {
        var outer = Add<RowLayout>(Canvas.Node, "outer", 0, 0, 0, 50);
        outer.Pad = new Vector2(15, 0);
        outer.Owner.Add<FitContent>();
        var text = Add<TextView>(outer.Node, "text", 0, 0, 0, 50);
        text.Owner.Add<FitContent>();
        text.Text = "Ash";
        var narrow = outer.RectNode.WorldRect.Width;
        Assert.Equal(text.PreferredWidth + 30, narrow);
        text.Text = "Ash Claw";
        Assert.True(outer.RectNode.WorldRect.Width > narrow + 30);
        Assert.Equal(15, text.RectNode.WorldRect.X);
    }

    [Fact]
    public void A_grid_breaks_its_rows_and_knows_its_height()
    {
        var grid = Add<GridLayout>(Canvas.Node, "grid", 0, 0, 250, 0);
        grid.Gap = new Vector2(10, 20);
        var fit = grid.Owner.Add<FitContent>();
        (fit.Width, fit.Height) = (false, true);
        for (var i = 0; i < 3; i++) Add<ImageView>(grid.Node, "cell", 0, 0, 100, 50);
        Assert.Equal(120, grid.RectNode.WorldRect.Height);
        // Two cells need 210 of 250, a third would need 320. Y grows upwards, so the first row
        // stands at 120 - 50 = 70.
        Assert.Equal("0,70,100,50 110,70,100,50 0,0,100,50", Places(grid.Node));
        (fit.Height, grid.Level) = (false, TextLevel.Bottom);
        grid.RectNode.SizeDelta = new Vector2(250, 300);
        Assert.Equal("0,70,100,50 110,70,100,50 0,0,100,50", Places(grid.Node));
    }

    [Theory]
    [InlineData(1920, 1080, 1, 1920, 1080)]
    [InlineData(1280, 960, 0.6667, 1920, 1440)]      // 4:3 gets more height
    [InlineData(3440, 1440, 1.3333, 2580, 1080)]     // ultra-wide more width
    public void The_whole_reference_area_stays_visible(int width, int height, float scale, float unitsWide, float unitsHigh)
    {
        ((NoWindow)Host.World.Window).Size = new Vector2(width, height);
        Host.RunFrame();
        // The smaller ratio wins: 1280 / 1920 = 0.6667 against 960 / 1080 = 0.89, and 960 / 0.6667
        // gives 1440 units.
        Assert.Equal(scale, Canvas.Scale, 0.001f);
        Assert.Equal(new Vector2(unitsWide, unitsHigh), Vector2.Round(Canvas.RectNode.Rect.Size));
        Assert.Equal(new Vector2(width, height), Vector2.Round(Canvas.RectNode.WorldRect.Size));
    }
}
