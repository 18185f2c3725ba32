using System.Globalization;
using Stonewake.Engine.Ui;

namespace Stonewake.Game.Campaign;

/// <summary>Who may go to a region. Its parameters are pairs of names and values with ";" between them: the region, whom it is about
/// ("avatar", "creatures", or "preview" if nobody was sent away), and the state to go back to.</summary>
public sealed class PopupDungeonLimitations : IPopup
{
    private const string Items = "UI/Popups/PopupDungeonLimitations Items/PopupDungeonLimitationsCreatures";

    [Part("AvatarLevel")] private SceneObject mGOTabAvatar = null!;
    [Part("Creatures")] private SceneObject mGOTabCreatures = null!;
    [Part("Icon")] private ImageView mGOIcon = null!;
    [Part("Title")] private TextView mGOTitle = null!;
    [Part("SubTitleCreatures")] private TextView mGOSubtitleCreatures = null!;
    [Part("AvatarInfoText")] private TextView mGOAvatarInfoText = null!;
    [Part("ConditionsGrid")] private SceneObject mGOCreatureConditionsGrid = null!;
    [Part("Conditions")] private ScrollView conditions = null!;
    [Part("ConditionsTrack")] private SceneObject track = null!;

    private Dictionary<string, string> mParams = [];

    private string RegionSku => mParams.GetValueOrDefault("regionSku", "");
    private string Mode => mParams.GetValueOrDefault("mode", "");
    private TLevelFilter? Filter => (LevelManager.Instance.getInGameRegion(RegionSku) ?? SpecialDungeonManager.Instance.getRegion(RegionSku))?.Filter;

    public override void configure(string parameters)
    {
        mParams = parameters.Split(';')
            .Select(static pair => pair.Split(':'))
            .Where(static pair => pair.Length == 2)
            .ToDictionary(static pair => pair[0], static pair => pair[1]);
        TrackingStatesManager.Instance.TrackStwkLimitations(RegionSku);
        mGOTabAvatar.SetActive(Mode == "avatar");
        mGOTabCreatures.SetActive(Mode != "avatar");
    }

    public override void translate()
    {
        var texts = TranslationsManager.Instance;
        mGOTitle.Text = texts.get(Mode == "preview" ? "TID_REQUIREMENTS_TITLE" : "TID_REQUIREMENTS_NOT_MET");
        mGOSubtitleCreatures.Text = texts.get(Mode == "preview" ? "TID_REQUIREMENTS_DESC" : "TID_RESTRICTION_CREATURE_INFO_DESC");
        if (Mode == "preview") mGOIcon.Sprite = World.Current.Assets.Load<Sprite>("UI/Assets/Icons/warning-big");
        if (Filter is not { } filter) return;
        if (Mode == "avatar")
            mGOAvatarInfoText.Text = texts.get("TID_RESTRICTION_AVATAR_INFO_DESC2", filter.MinimumAllowedAvatarLevel.ToString(CultureInfo.InvariantCulture));
        else ShowConditions(filter);
    }

    public override void update() => track.SetActive(conditions.VisibleShare.Y < 1);

    public override void forceClose()
    {
        if (Enum.TryParse<ManagerGameFlow.eGameState>(mParams.GetValueOrDefault("prevState"), out var before) && Enum.IsDefined(before))
            ManagerGameFlow.getThis().changeState(before);
        close();
    }

    private void ShowConditions(TLevelFilter filter)
    {
        mGOCreatureConditionsGrid.Node.DestroyChildren();
        Add("ELEMENT", "ELEMENT", filter.ElementSigns);
        Add("MAGICAL_HOUSE", "MAGICAL_HOUSE", filter.HouseSigns);
        Add("ROLE", "ROLE", filter.RoleSigns);
        Add("NATURAL_STARS", "SOULSTONE", Bare(filter.NaturalRankSigns));
        Add("STARS", "RANKUP", Bare(filter.RankSigns));
        Add("FAMILY", "ANY_SOULSTONE", filter.TagSigns);
        Add("AMOUNT_GLYPHS", "GLYPHS",
            filter.AllowedGlyphsNumber.Select(static count => (string.Create(CultureInfo.InvariantCulture, $"icon-glyph-{count}"), "")));
        Add("TYPE_GLYPHS", "GLYPHS_TYPE", filter.AllowedGlyphsType.Select(static set => ($"icon-glyph-{set}-182", "")));
        if (filter.MinimumAllowedCreatureLevel > 1)
            Add("TextItem", "TID_RESTRICTION_CREATURE_MINIMUM_LEVEL", "LEVEL_UP", filter.MinimumAllowedCreatureLevel.ToString(CultureInfo.InvariantCulture));
    }

    /// <summary>The line already names what is counted.</summary>
    private static IEnumerable<(string, string)> Bare(IEnumerable<(string Icon, string)> signs) => signs.Select(static sign => (sign.Icon, ""));

    private void Add(string kind, string help, IEnumerable<(string Icon, string Tooltip)> signs)
    {
        var icons = signs.ToArray();
        if (icons.Length == 0) return;
        var row = Add("IconsItem", "TID_RESTRICTION_CREATURE_TYPE_" + kind, help, "");
        foreach (var (icon, tooltip) in icons) row.addIcon(icon, tooltip);
    }

    private PopupDungeonLimitationsCreatureLimitation Add(string template, string tid, string help, string value)
    {
        var row = mGOCreatureConditionsGrid.Node.Make<PopupDungeonLimitationsCreatureLimitation>(Items + template);
        row.setText(tid, value);
        row.setTooltipTid("TID_RESTRICTION_CREATURE_TOOLTIP_" + help);
        return row;
    }
}

/// <summary>One condition, with a button that explains it.</summary>
public sealed class PopupDungeonLimitationsCreatureLimitation : Component
{
    [Part("Text")] private TextView mGOText = null!;

    private string mTooltipTID = "";
    private int mCurrIconIdx;

    public void setText(string tid, string value) => mGOText.Text = TranslationsManager.Instance.get(tid, value);
    public void setTooltipTid(string tid) => mTooltipTID = tid;

    /// <summary>There is room for some of them.</summary>
    public void addIcon(string icon, string tooltipTID)
    {
        if (!Owner.FindBelow(FormattableString.Invariant($"Icon{mCurrIconIdx}")).Exists(out var slot)) return;
        mCurrIconIdx++;
        slot.SetActive(true);
        if (slot.Get<ImageView>().Exists(out var image)) image.Sprite = World.Current.Assets.Load<Sprite>("UI/Assets/Icons/" + icon);
        if (tooltipTID.Length > 0)
            TooltipManager.Instance.add(slot, null, TooltipManager.eAnchorType.E_CENTER,
                TooltipManager.eTooltipType.E_SHORT_DESC, TooltipManager.eOffsetType.E_NONE, null, tooltipTID);
    }

    [Tap("ButtonViewInfo")]
    private void onButtonClick() =>
        PopupManager.Instance.enqueue("DungeonLimitationsInfo", "DungeonLimitationsInfo", mTooltipTID, UIManager.eUILayer.E_NORMAL_UI);
}

/// <summary>Explains a condition. Its parameter is the id of the text.</summary>
public sealed class PopupDungeonLimitationsInfo : IPopup
{
    [Part("Body")] private TextView mGOBody = null!;

    private string mBodyTID = "";

    public override void configure(string parameters) => mBodyTID = parameters;

    public override void translate()
    {
        if (mBodyTID.Length > 0) mGOBody.Text = TranslationsManager.Instance.get(mBodyTID);
    }

    [Tap("GoButton")] private void __yes() => close();
}
