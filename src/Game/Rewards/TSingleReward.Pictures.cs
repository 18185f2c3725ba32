using Stonewake.Engine.Ui;

namespace Stonewake.Game.Rewards;

public abstract partial class TSingleReward
{
    /// <summary>Shows the reward's picture on an image; without one the image stays as it is.</summary>
    public virtual void loadIconInGO(SceneObject target)
    {
        var picture = Icon.Length > 0 ? World.Current.Assets.Load<Sprite>(Icon) : null;
        if (picture.Exists() && target.Get<ImageView>().Exists(out var image)) image.Sprite = picture;
    }
}
