namespace Stonewake.Game.Ui.Widgets;

/// <summary>Shows rewards side by side, and says so if there are none.</summary>
public sealed class RewardPanel : Component
{
    private const float Gap = 24;

    [TemplateField] public RewardsParser.eUIType Kind { get; set; } = RewardsParser.eUIType.E_INLINE;

    /// <summary>So much larger a few rewards stand that leave room for it. Above 1, many become smaller until all find room.</summary>
    [TemplateField] public float Largest { get; set; } = 1;

    /// <summary>Seen instead of rewards.</summary>
    [TemplateField] public SceneObject? Empty { get; set; }

    /// <summary>Rewards that never change, as a prize formula.</summary>
    [TemplateField] public string Rewards { get; set; } = "";

    /// <summary>Everything that a formula can give.</summary>
    public void show(string formula) => show(RewardsParser.getRewards(formula, new RewardsParser.Option_All()));

    /// <summary>The pack itself stays as it is.</summary>
    public void show(TRewardPack rewards)
    {
        rewards.addLoot(Owner, Kind);
        if (Largest > 1)
            Node.LocalScale = new Vector3(MathF.Min(Largest, RectNode.Rect.Width / MathF.Max(1,
                Node.Children.OfType<RectNode>().Sum(static reward => reward.Rect.Width + Gap) - Gap)));
        if (Empty.Exists()) Empty.SetActive(Node.Children.Count == 0);
    }

    protected override void OnCreated()
    {
        if (Rewards.Length > 0) show(Rewards);
    }
}
