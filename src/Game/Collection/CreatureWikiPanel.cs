using System.Globalization;
using Stonewake.Engine.Ui;
using Stonewake.Rules.Collection;

namespace Stonewake.Game.Collection;

/// <summary>What others think of a creature, or that too few have said it.</summary>
public sealed class CreatureWikiPanel : Component
{
    public enum eUsage { CHARACTER_MANAGEMENT, NEW_CREATURE, MENAGERIE }

    private static readonly (eSection Section, int Count)[] Shown =
    [
        (eSection.gameArea, 2), (eSection.glyphSet, 2), (eSection.playerExperience, 1)
    ];

    [Part("PanelWikiStars")] private WikiStars stars = null!;
    [Part("PanelWikiStats")] private SceneObject PanelWikiStats = null!;
    [Part("TextDescription")] private TextView TextDescription = null!;

    private eUsage mUsage;
    private string mCreatureSku = "";

    public void configure(eUsage usage) => mUsage = usage;

    /// <param name="sku">Or the id of one of the player's creatures.</param>
    public void setCreatureSku(string sku)
    {
        mCreatureSku = sku;
        translate();
    }

    public void translate()
    {
        var (wiki, texts) = (WikiManager.Instance, TranslationsManager.Instance);
        stars.Owner.SetActive(wiki.canShowStars(mCreatureSku));
        stars.SetData(mCreatureSku);
        PanelWikiStats.Node.DestroyChildren();
        foreach (var field in Shown.SelectMany(part => wiki.getBestFieldsForSection(mCreatureSku, part.Section).Take(part.Count)))
        {
            var row = PanelWikiStats.Node.Make("UI/Screens/ScreenWiki Items/WikiResult");
            row.FindBelow("Icon")!.Get<ImageView>()!.Sprite = World.Current.Assets.Load<Sprite>("UI/Assets/Icons/" + field.Icon);
            UIUtils.setText(row.FindBelow("Text"), texts.get(field.Tid));
            UIUtils.setText(row.FindBelow("LikeAmount"), wiki.getTotalVotesForField(mCreatureSku, field.Sku).ToString(CultureInfo.InvariantCulture));
        }
        TextDescription.Owner.SetActive(!wiki.canShowVotes(mCreatureSku));
        UIUtils.setText(TextDescription, texts.get(mUsage != eUsage.CHARACTER_MANAGEMENT ? "TID_WIKI_NO_VOTES_COLLECTION"
            : AvatarManager.Instance.IsFeatureObtained("wiki") ? "TID_WIKI_NO_VOTES" : "TID_WIKI_NO_VOTES_NO_LEVEL"));
    }
}

/// <summary>The stars that all players together give a creature.</summary>
public sealed class WikiStars : Component
{
    [Part("AvgStars")] private TextView mTextAvgStars = null!;
    [Part("Votes")] private TextView mTextVotes = null!;

    /// <param name="sku">Or the id of one of the player's creatures.</param>
    public void SetData(string sku)
    {
        var average = WikiManager.Instance.getAverageVoteForStars(sku);
        UIUtils.setText(mTextAvgStars, StringUtils.FormatNumber(average, 1, forceDecimals: true));
        UIUtils.setText(mTextVotes, $"({WikiManager.Instance.getNumberOfStars(sku)})");
        for (var star = 0; star < WikiManager.Stars; star++)
            Owner.FindBelow($"StarOn{star + 1}")!.Get<ImageView>()!.FillAmount = Math.Clamp(average - star, 0, 1);
    }
}
