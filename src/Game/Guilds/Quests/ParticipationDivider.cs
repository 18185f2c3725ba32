using Stonewake.Engine.Ui;
using Stonewake.Rules.Guilds;

namespace Stonewake.Game.Guilds.Quests;

/// <summary>A tier of helpers and what each of them gets.</summary>
public sealed class ParticipationDivider : IScrollBoxItem
{
    [Part("Text")] private TextView text = null!;
    [Part("Loot")] private SceneObject loot = null!;
    [Part("BG")] private ImageView sign = null!;

    [Part("Progression")] private SceneObject? progression = null;
    [Part("Percentage")] private TextView? part = null;

    private IHelperTier mTier = null!;
    private int mPercentage;

    /// <param name="percentage">From how much of a quest on these are the prizes; -1 says nothing of it.</param>
    public void configure(IHelperTier tier, string rewards, int percentage = -1)
    {
        (mTier, mPercentage) = (tier, percentage);
        UIUtils.setActive(progression, percentage >= 0);
        sign.Colour = UIUtils.hexStrtoColor(tier.Color, applyAlpha: false);
        RewardsParser.getRewards(rewards, new RewardsParser.Option_All()).addLoot(loot, RewardsParser.eUIType.E_INLINE);
        translate();
    }

    public override void translate()
    {
        UIUtils.setText(text, TranslationsManager.Instance.get(mTier.Tid));
        UIUtils.setText(part, mPercentage < 1 ? TranslationsManager.Instance.get("TID_START") : QuestLook.Percent(mPercentage));
    }
}
