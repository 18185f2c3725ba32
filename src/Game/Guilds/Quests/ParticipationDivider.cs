using Stonewake.Engine.Ui;
using Stonewake.Rules.Guilds;

namespace Stonewake.Game.Guilds.Quests;

/// <summary>A tier of helpers and what each of them gets.</summary>
public sealed class ParticipationDivider : IScrollBoxItem
{
    [Part("Text")] private TextView text = null!;
    [Part("Loot")] private SceneObject loot = null!;
    [Part("BG")] private ImageView sign = null!;

    private IHelperTier mTier = null!;

    public void configure(IHelperTier tier, string rewards)
    {
        mTier = tier;
        sign.Colour = UIUtils.hexStrtoColor(tier.Color, applyAlpha: false);
        RewardsParser.getRewards(rewards, new RewardsParser.Option_All()).addLoot(loot, RewardsParser.eUIType.E_INLINE);
        translate();
    }

    public override void translate() => UIUtils.setText(text, TranslationsManager.Instance.get(mTier.Tid));
}
