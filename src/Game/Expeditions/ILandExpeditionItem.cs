using System.Globalization;
using Stonewake.Engine.Ui;

namespace Stonewake.Game.Expeditions;

/// <summary>What everything says that shows a trip: where it goes, how long, and what it brings.</summary>
public abstract class ILandExpeditionItem : Component
{
    [Part("RewardImage")] private SceneObject mRewardImage = null!;
    [Part("RewardText")] private TextView mRewardText = null!;
    [Part("TitleQuest")] private TextView mTitleQuest = null!;
    [Part("Duration")] private TextView mDuration = null!;
    [Part("Experience")] private TextView mExperience = null!;

    protected void ConfigureVisualsFromExpedition(LandExpeditionsManager.Expedition expedition)
    {
        foreach (var reward in expedition.Rewards.Rewards)
            if (reward.Type == TSingleReward.eRewardType.expeditionXP) mExperience.Text = string.Create(CultureInfo.InvariantCulture, $"+{reward.Amount}");
            else
            {
                reward.loadIconInGO(mRewardImage);
                mRewardText.Text = reward.Amount.ToString(CultureInfo.InvariantCulture);
            }
        mTitleQuest.Text = TranslationsManager.Instance.get("TID_LAND_EXPEDITIONS_RARITY_" + expedition.Rarity.ToString().ToUpperInvariant());
        mDuration.Text = TimeUtils.getShortTime(expedition.Duration);
    }
}
