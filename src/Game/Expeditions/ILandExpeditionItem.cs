using System.Globalization;
using Stonewake.Engine.Ui;

namespace Stonewake.Game.Expeditions;

/// <summary>What everything says that shows a trip: where it goes, how long, and what it brings.</summary>
public abstract class ILandExpeditionItem : Component
{
    /// <summary>By rarity.</summary>
    private static readonly string[] Tints = ["#FFFFFF", "#2DCDD3", "#6BF362", "#FCAC3C", "#EF72FA", "#F745B6"];

    [Part("RewardImage")] private SceneObject mRewardImage = null!;
    [Part("RewardText")] private TextView mRewardText = null!;
    [Part("TitleQuest")] private TextView mTitleQuest = null!;
    [Part("Duration")] private TextView mDuration = null!;
    [Part("Experience")] private TextView mExperience = null!;

    [Part("DurationBorder")] private SceneObject mDurationBorder = null!;
    [Part("ExperienceBorder")] private SceneObject mExperienceBorder = null!;

    [Part("GoldenChance")] private TextView? mRewardGoldenChance = null;
    [Part("NatRankImage")] private ImageView? mNatRankImage = null;
    [Part("NatRankAmount")] private TextView? mNatRankAmount = null;

    /// <summary>Whatever a golden catch makes better is golden.</summary>
    protected void ConfigureVisualsFromExpedition(LandExpeditionsManager.Expedition expedition)
    {
        var golden = expedition.GoldenCatch;
        mExperience.Text = "+0";
        foreach (var reward in expedition.Rewards.Rewards)
            if (reward.Type == TSingleReward.eRewardType.expeditionXP)
                mExperience.Text = Paint("+" + UIUtils.formatWhole(reward.Amount), golden.Kind == "expMultiplier");
            else
            {
                reward.loadIconInGO(mRewardImage);
                mRewardText.Text = Paint(UIUtils.formatWhole(reward.Amount), golden.Kind == "rewardsMultiplier");
            }
        if (mRewardGoldenChance.Exists(out var more))
        {
            more.Owner.Node.Parent!.Owner.SetActive(golden.Kind == "rewardsMultiplier");
            more.Text = "+" + UIUtils.formatPercentage((golden.Factor - 1) * 100);
        }
        var title = TranslationsManager.Instance.get("TID_LAND_EXPEDITIONS_RARITY_" + expedition.Rarity.ToString().ToUpperInvariant());
        mTitleQuest.Text = golden.Kind == "bonusExpeditionChance"
            ? title + " " + Paint(TranslationsManager.Instance.get("TID_LAND_EXPEDITIONS_GOLDEN_CHANCE_GCBONUS"), true)
            : title;
        mDurationBorder.SetActive(golden.Kind == "cooldownTimeMultiplier");
        mExperienceBorder.SetActive(golden.Kind == "expMultiplier");
        mTitleQuest.Colour = UIUtils.hexStrtoColor(Tints[(int)expedition.Rarity], false);
        mDuration.Text = Paint(TimeUtils.getShortTime(expedition.Duration), golden.Kind == "cooldownTimeMultiplier");
    }

    /// <summary>How many must have woken up with so many stars.</summary>
    /// <param name="crew">Those who are chosen, while the player chooses.</param>
    protected void ShowNaturalRank(LandExpeditionsManager.Expedition expedition, IReadOnlyList<string>? crew = null)
    {
        if (!mNatRankImage.Exists(out var stars) || !mNatRankAmount.Exists(out var amount)) return;
        stars.Owner.SetActive(expedition.NatRankAmount > 0);
        amount.Owner.SetActive(expedition.NatRankAmount > 0);
        if (expedition.NatRankAmount == 0) return;
        stars.Sprite = World.Current.Assets.Load<Sprite>("UI/Assets/Icons/"
            + string.Create(CultureInfo.InvariantCulture, $"icon-creature-naturalRank-{Math.Clamp(expedition.MinNatRank, 1, 4)}star"));
        TooltipManager.Instance.add(stars.Owner, null, TooltipManager.eAnchorType.E_CENTER,
            TooltipManager.eTooltipType.E_SHORT_DESC, TooltipManager.eOffsetType.E_NONE, null, "TID_NATURAL_RANK");
        var text = expedition.NatRankAmount.ToString(CultureInfo.InvariantCulture);
        var aboard = crew?.Select(CreatureManager.Instance.get).OfType<CreatureData>().Count(expedition.HasNaturalRank);
        amount.Text = aboard is not { } count ? text
            : count < expedition.NatRankAmount ? string.Create(CultureInfo.InvariantCulture, $"<color=ember>{count}/{text}</color>")
            : string.Create(CultureInfo.InvariantCulture, $"{count}/{text}");
    }

    private static string Paint(string text, bool isGolden) => isGolden ? $"<color=gold>{text}</color>" : text;
}

/// <summary>Who may sail: how many, of which element, class, rank and level, and whom the trip wishes for.</summary>
public sealed class LandExpeditionRequirements : Component
{
    [Part("CreaturesNumber")] private TextView mCreaturesNumber = null!;
    [Part("Element")] private ImageView mElement = null!;
    [Part("Role")] private ImageView mRole = null!;
    [Part("Rank")] private TextView rank = null!;
    [Part("MinLevel")] private TextView mMinLevel = null!;
    [Part("Tags")] private SceneObject mTagsParent = null!;

    /// <param name="crew">Those who are chosen, while the player chooses: a wish is lit as soon as one of them fits it.</param>
    public void Show(LandExpeditionsManager.Expedition expedition, IReadOnlyList<string>? crew = null)
    {
        mCreaturesNumber.Text = expedition.MinCreatures.ToString(CultureInfo.InvariantCulture);
        mElement.Sprite = World.Current.Assets.Load<Sprite>("UI/Assets/Icons/" + $"icon-element-{expedition.Element}");
        mRole.Sprite = World.Current.Assets.Load<Sprite>("UI/Assets/Icons/" + $"creature-item-class-{expedition.Role}");
        rank.Text = expedition.MinRank.ToString(CultureInfo.InvariantCulture);
        mMinLevel.Text = TranslationsManager.Instance.get("TID_LAND_EXPEDITIONS_MIN_LEVEL", expedition.MinLevel.ToString(CultureInfo.InvariantCulture));
        mTagsParent.SetActive(expedition.GoldenChanceTags.Count > 0);
        foreach (var (number, sign) in mTagsParent.Node.Children.Index())
        {
            var tag = expedition.GoldenChanceTags.ElementAtOrDefault(number);
            var wish = tag is null ? null : CreatureManager.Instance.getCreatureTag(tag);
            sign.Owner.SetActive(wish is not null);
            if (wish is null) continue;
            sign.Owner.Get<ImageView>()!.Sprite = World.Current.Assets.Load<Sprite>("UI/Assets/Icons/" + wish.Icon);
            var isLit = crew?.Select(CreatureManager.Instance.get).OfType<CreatureData>().Any(creature => creature.IsTaggedAs(tag!)) ?? true;
            UIUtils.setAlpha(sign.Owner, isLit ? 1 : 0.4f);
        }
    }
}
