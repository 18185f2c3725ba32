using Stonewake.Engine.Ui;

namespace Stonewake.Game.Ui.Widgets;

/// <summary>A button that says what pressing it costs.</summary>
public sealed class PriceButton : Component
{
    private Action? mPress;

    [TemplateField] public TextView? Price { get; set; }
    [TemplateField] public SceneObject? PriceIcon { get; set; }

    /// <summary>What most players will want to press.</summary>
    public void MakeMain()
    {
        if (Get<ImageView>().Exists(out var face) && World.Current.Assets.Load<Sprite>("UI/Art/Frames/Button@gold").Exists(out var gold)) face.Sprite = gold;
    }

    public void setUp(string price, Action press) => setUp(RewardsParser.getRewards(price), press);

    /// <summary>Shows the first good of a price. What the button did before is forgotten.</summary>
    public void setUp(TRewardPack price, Action press)
    {
        mPress = press;
        var first = price.getRewardAt(0);
        UIUtils.setText(Price, first is null ? "" : UIUtils.formatWhole(first.Amount));
        if (!PriceIcon.Exists()) return;
        PriceIcon.SetActive(first is not null);
        first?.loadIconInGO(PriceIcon);
    }

    protected override void OnCreated()
    {
        if (Get<PushButton>().Exists(out var button)) button.Clicked += () => mPress?.Invoke();
    }
}
