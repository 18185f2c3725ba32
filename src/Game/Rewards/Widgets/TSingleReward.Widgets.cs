using Stonewake.Engine.Ui;

namespace Stonewake.Game.Rewards;

public abstract partial class TSingleReward
{
    private const string Folder = "UI/Prefabs/Rewards/";

    /// <summary>In the order of the kinds.</summary>
    private static readonly string[] Templates =
    [
        "RewardInline", "RewardGrid", "RewardFlag", "RewardGridItemName", "RewardGridItemAmount", "RewardBig", "ItemAFKrewardPrefab"
    ];

    /// <summary>Shows the reward's picture on an image; without one the image stays as it is.</summary>
    public virtual void loadIconInGO(SceneObject target)
    {
        TRune.destroy(target);
        var picture = Icon.Length > 0 ? World.Current.Assets.Load<Sprite>(Icon) : null;
        if (picture.Exists() && target.Get<ImageView>().Exists(out var image)) image.Sprite = picture;
    }

    /// <summary>A widget that shows this reward; none for an unknown kind.</summary>
    public SceneObject? createUI(RewardsParser.eUIType uiType, SceneObject? parent = null)
    {
        if ((uint)uiType >= (uint)Templates.Length || !World.Current.Assets.Load<ObjectTemplate>(Folder + Templates[(int)uiType]).Exists(out var template))
            return null;
        var made = template.Create(parent.Exists() ? parent.Node : null);
        if (made.Get<Reward>().Exists(out var widget)) widget.configure(this);
        return made;
    }
}
