/*
 * Lets the player fill in a guild on three tabs: name, description and country, then who may join,
 * then the emblem. A tab takes its values through setParams, and its owner reads them back from
 * the public properties. Country, level and league are chosen elsewhere: a tap changes the game
 * state and hands over the present value as a string. The emblem is changed on its own tab, where
 * tapping a list item swaps one sku. Two small popups choose level and league and return to the
 * creation state with the result.
 */
using System.Globalization;
using Stonewake.Engine.Ui;
using Stonewake.Rules.Guilds;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Guilds;

/// <summary>What the guild is called, what it says of itself and where it is at home.</summary>
public sealed class PopupGuildCreationNameTab : Component
{
    private static readonly Colour COLOR_OK = Colour.White, COLOR_FAIL = Colour.FromBytes(244, 96, 63);

    [Part("InputFieldName")] private TextField name = null!;
    [Part("InputFieldDescription")] private TextField description = null!;
    [Part("CharsCountName")] private TextView nameCount = null!;
    [Part("CharsCountDescription")] private TextView descriptionCount = null!;
    [Part("Region")] private TextView region = null!;
    [Part("ErrorIconName")] private SceneObject nameError = null!;
    [Part("ErrorIconDescription")] private SceneObject descriptionError = null!;
    [Part("InfoText")] private TextView info = null!;

    /// <summary>
    /// Set only by Count, so IsSetupValid can be read often without running the filter again.
    /// </summary>
    private bool mHasBadWords;

    private static ManagerGuilds Guilds => ManagerGuilds.getThis();

    /// <summary>
    /// The counter, the length check, the filter and the sent config take this trimmed text, not
    /// the raw field, so they agree.
    /// </summary>
    public string CurrentName => UIUtils.trimUnseen(name.Text);
    public string CurrentDescription => description.Text.Trim();

    /// <summary>Empty for a guild that is at home anywhere.</summary>
    public string CurrentCountryCode { get; private set; } = "";

    /// <summary>
    /// Lengths are measured at each read, the bad-word flag is as old as the last Count. Both
    /// limits are allowed: between 3 and 15, a name of 3 or 15 characters passes and one of 2 does
    /// not.
    /// </summary>
    public bool IsSetupValid => !mHasBadWords && IsValid(CurrentName, Guilds.MinGuildName, Guilds.MaxGuildName)
        && IsValid(CurrentDescription, Guilds.MinGuildDescription, Guilds.MaxGuildDescription);

    public void setParams(string guildName, string words, string isoCode)
    {
        (name.Text, description.Text) = (guildName, words);
        setCountry(isoCode);
        // Called directly, so that flag and counters fit the new texts even if assigning Text
        // raises no change.
        Count();
    }

    public void setCountry(string isoCode)
    {
        // An unknown code becomes the empty string, which stands for no country; a known one is
        // stored as the found entry spells it.
        CurrentCountryCode = CountriesManager.Instance.getCountryByISOCode(isoCode)?.ISOCode ?? "";
        translate();
    }

    public void translate() => UIUtils.setText(region,
        TranslationsManager.Instance.get(CountriesManager.Instance.getCountryByISOCode(CurrentCountryCode)?.TID
            ?? "TID_GUILDS_GUILD_CREATION_COUNTRY_NOT_DEFINED"));

    protected override void OnCreated()
    {
        name.CharacterLimit = Guilds.MaxGuildName;
        description.CharacterLimit = Guilds.MaxGuildDescription;
        name.Check = static (text, _, added) => UIUtils.validateName(added, text);
        name.Changed += _ => Count();
        description.Changed += _ => Count();
    }

    [Tap("ButtonRegion")] private void Choose() => ManagerGameFlow.getThis().changeState(E_COUNTRY_SELECTION, null, CurrentCountryCode);

    private void Count()
    {
        // People of all languages look for a guild.
        nameError.SetActive(!ProfanityFilter.Instance.Check(CurrentName));
        descriptionError.SetActive(!ProfanityFilter.Instance.Check(CurrentDescription));
        // The icons hold the two results, so the flag is read back from them and must come after
        // both SetActive calls.
        mHasBadWords = nameError.ActiveSelf || descriptionError.ActiveSelf;
        info.Colour = mHasBadWords ? COLOR_FAIL : COLOR_OK;
        // Bad words win over the hint: with a bad word in the description and an empty name, the
        // failure text is shown.
        UIUtils.setText(info, TranslationsManager.Instance.get(mHasBadWords ? "TID_GUILDS_QUESTS_CREATION_DIALOG_FAIL_TEXT_DESC"
            : name.Text.Length == 0 || description.Text.Length == 0 ? "TID_GUILDS_GUILD_CREATION_INFO"
            : ""));
        Show(nameCount, CurrentName, Guilds.MinGuildName, Guilds.MaxGuildName);
        Show(descriptionCount, CurrentDescription, Guilds.MinGuildDescription, Guilds.MaxGuildDescription);
    }

    private static void Show(TextView counter, string text, int shortest, int longest)
    {
        // Five characters with a limit of 15 read 5/15. An empty text keeps the normal colour even
        // below the minimum, so the colour alone does not tell whether the setup is valid.
        UIUtils.setText(counter, string.Create(CultureInfo.InvariantCulture, $"{text.Length}/{longest}"));
        // Nobody has done anything wrong before he begins to write.
        counter.Colour = text.Length == 0 || IsValid(text, shortest, longest) ? COLOR_OK : COLOR_FAIL;
    }

    private static bool IsValid(string text, int shortest, int longest) => text.Length >= shortest && text.Length <= longest;
}

/// <summary>Who may join.</summary>
public sealed class PopupGuildCreationRulesTab : Component
{
    [Part("GuildTypePublic")] private CheckToggle open = null!;
    [Part("GuildTypePrivate")] private CheckToggle closed = null!;
    [Part("LevelAmount")] private TextView level = null!;
    [Part("LeagueName")] private TextView league = null!;
    [Part("LeagueIcon")] private ImageView leagueIcon = null!;

    public bool IsPublic => open.IsOn;
    /// <summary>
    /// No level is demanded at 1: translate shows the word for any up to 1, and the number from 2.
    /// </summary>
    public int MinLevel { get; private set; } = 1;

    /// <summary>A group of leagues.</summary>
    public int MinLeague { get; private set; } = ManagerGuilds.AnyLeague;

    /// <summary>
    /// Only the wanted toggle is switched on; switching off the other is left to the group that
    /// OnCreated gives them both. Level and league must be stored before translate, which reads
    /// them from the properties.
    /// </summary>
    public void setParams(bool isPublic, int minLevel, int minLeague)
    {
        (isPublic ? open : closed).IsOn = true;
        (MinLevel, MinLeague) = (minLevel, minLeague);
        translate();
    }

    public void translate()
    {
        UIUtils.setText(level, MinLevel > 1 ? MinLevel.ToString(CultureInfo.InvariantCulture) : TranslationsManager.Instance.get("TID_GUILDS_CREATION_ANY"));
        // When no league is found for the group, the text falls back to the word for any, and the
        // icon is hidden without loading a picture.
        var wanted = PVPManager.getLeagueByGroup(MinLeague);
        UIUtils.setText(league, TranslationsManager.Instance.get(wanted?.LeagueGroupNameTID ?? "TID_GUILDS_CREATION_ANY"));
        leagueIcon.Owner.SetActive(wanted is not null);
        if (wanted is not null) leagueIcon.Sprite = World.Current.Assets.Load<Sprite>(wanted.Icon);
    }

    protected override void OnCreated() => open.Group = closed.Group = Owner.GetOrAdd<ToggleGroup>();

    [Tap("ButtonSetLevel")]
    private void Choose() =>
        ManagerGameFlow.getThis().changeState(E_GUILDS_CREATION_LEVEL, null, MinLevel.ToString(CultureInfo.InvariantCulture));

    [Tap("ButtonSetLeague")]
    private void ChooseLeague() =>
        ManagerGameFlow.getThis().changeState(E_GUILDS_CREATION_LEAGUE, null, MinLeague.ToString(CultureInfo.InvariantCulture));
}

/// <summary>The emblem between a list of pictures and one of colours.</summary>
public sealed class PopupGuildCreationEmblemTab : Component
{
    /// <summary>
    /// The place in these arrays is the arrow number that the tap methods pass: 0 for shape, 1 for
    /// pattern, 2 for logo. A new order here must be followed there.
    /// </summary>
    private static readonly string[] Pictures = ["ArrowShape", "ArrowPattern", "ArrowLogo"],
        Colours = ["ArrowBackgroundColor", "ArrowPatternColor", "ArrowLogoColor"];

    [Part("GuildEmblem")] private GuildEmblem emblem = null!;
    [Part("ListTitleL")] private TextView left = null!;
    [Part("ListTitleR")] private TextView right = null!;

    private UIScrollList? mPictures, mColours;
    /// <summary>
    /// The tap methods that last filled each side, kept so that Surprise can rebuild the lists now
    /// shown.
    /// </summary>
    private Action? mShowPictures, mShowColours;

    public EmblemParts Parts => emblem.Parts;

    public void setParams(EmblemParts parts)
    {
        // Must come first, because both lists are built from the skus they read out of Parts.
        emblem.Parts = parts;
        Shape();
        ShapeColour();
    }

    [Tap("ButtonRandom")]
    private void Surprise()
    {
        // The new parts come before the lists, which would otherwise be built from the old skus.
        // Until setParams has run, both delegates are null and only the emblem changes.
        emblem.Parts = EmblemParts.Random();
        mShowPictures?.Invoke();
        mShowColours?.Invoke();
    }

    /// <summary>
    /// Passes itself as the action to repeat, with a reader and a changer for one sku. The changer
    /// makes a copy by "with", so the other five skus stay as they are.
    /// </summary>
    [Tap("ShapeButton")]
    private void Shape() =>
        ShowPictures<TGuildEmblemShape>(Shape, 0, "SHAPE", static parts => parts.Shape, static (parts, sku) => parts with { Shape = sku });

    [Tap("PatternButton")]
    private void Pattern() =>
        ShowPictures<TGuildEmblemPattern>(Pattern, 1, "PATTERN", static parts => parts.Pattern, static (parts, sku) => parts with { Pattern = sku });

    [Tap("LogoButton")]
    private void Logo() =>
        ShowPictures<TGuildEmblemLogo>(Logo, 2, "LOGO", static parts => parts.Logo, static (parts, sku) => parts with { Logo = sku });

    [Tap("BackgroundColorButton")]
    private void ShapeColour() => ShowColours<TGuildEmblemBackgroundColor>(ShapeColour,
        0, "SHAPE_COLOR", static parts => parts.ShapeColor, static (parts, sku) => parts with { ShapeColor = sku });

    [Tap("PatternColorButton")]
    private void PatternColour() => ShowColours<TGuildEmblemPatternColor>(PatternColour, 1,
        "PATTERN_COLOR", static parts => parts.PatternColor, static (parts, sku) => parts with { PatternColor = sku });

    [Tap("LogoColorButton")]
    private void LogoColour() =>
        ShowColours<TGuildEmblemLogoColor>(LogoColour, 2, "LOGO_COLOR", static parts => parts.LogoColor, static (parts, sku) => parts with { LogoColor = sku });

    private void ShowPictures<T>(Action again, int arrow, string title, Func<EmblemParts, string> read, Func<EmblemParts, string, EmblemParts> change)
        where T : class, IEmblemPicture
    {
        mShowPictures = again;
        Show(ref mPictures, "LeftScroll", left, Pictures, arrow, title, UIScrollListFilterClass.idGuildEmblem<T>(read(Parts)), change);
    }

    private void ShowColours<T>(Action again, int arrow, string title, Func<EmblemParts, string> read, Func<EmblemParts, string, EmblemParts> change)
        where T : class, IEmblemColour
    {
        mShowColours = again;
        Show(ref mColours, "RightScroll", right, Colours, arrow, title, UIScrollListFilterClass.idGuildEmblemColor<T>(read(Parts)), change);
    }

    private void Show(ref UIScrollList? list, string box, TextView heading, string[] arrows, int arrow,
        string title, UIScrollListFilterClass content, Func<EmblemParts, string, EmblemParts> change)
    {
        for (var i = 0; i < arrows.Length; i++) UIUtils.setGOVisible(Owner.FindBelow(arrows[i]), i == arrow);
        UIUtils.setText(heading, TranslationsManager.Instance.get("TID_GUILDS_GUILD_CREATION_EMBLEM_" + title));
        // A lambda cannot capture a ref parameter, hence the local. It also ties the callback to
        // its own list, even after the field has been given a newer one.
        var made = list = new UIScrollList(ScrollBox.eScrollType.E_VERTICAL, Owner, multiple: true, center: false, canPick: false, "", box, content);
        made.setCallbackTapElement(element =>
        {
            if (!element.Get<IScrollBoxItem>().Exists(out var chosen)) return;
            // The list goes back to normal before the tapped element becomes active; the other way
            // round, the new mark would be wiped out.
            made.setState(EScrollListElementState.E_NORMAL);
            chosen.State = EScrollListElementState.E_ACTIVE;
            // Parts is read at the tap and not when the list was made, so what was changed
            // meanwhile on the other side is kept.
            emblem.Parts = change(Parts, chosen.Id);
        });
    }
}

/// <summary>A picture for an emblem.</summary>
public sealed class ListCustomizerItem : IScrollBoxItem
{
    [Part("Picture")] private ImageView image = null!;
    [Part("Selected")] private SceneObject selected = null!;

    private string mSku = "";

    /// <summary>
    /// A tap on the emblem tab writes this into the parts, so configure must have set the sku
    /// before the item is chosen.
    /// </summary>
    public override string Id => mSku;

    public void configure(string sku, string picture) => (mSku, image.Sprite) = (sku, World.Current.Assets.Load<Sprite>(picture));

    protected override void __setActive() => selected.SetActive(true);
    protected override void __setNormal() => selected.SetActive(false);
}

/// <summary>A colour for a part of an emblem.</summary>
public sealed class ListCustomizerColor : IScrollBoxItem
{
    [Part("Color")] private ImageView colour = null!;
    [Part("Selected")] private SceneObject selected = null!;

    private string mColorSku = "";

    /// <summary>
    /// The sku goes into the emblem's parts, not the colour value; GuildEmblem looks the colour up
    /// again.
    /// </summary>
    public override string Id => mColorSku;

    public void configure(string sku, Colour value) => (mColorSku, colour.Colour) = (sku, value);

    protected override void __setActive() => selected.SetActive(true);
    protected override void __setNormal() => selected.SetActive(false);
}

/// <summary>Chooses one of the conditions under which others may join. Its parameter is the present one.</summary>
public abstract class GuildCreationSettings(Func<string, UIScrollListFilterClass> choices) : ChoicePopup
{
    private string previous = "";

    public override void configure(string parameters)
    {
        previous = parameters;
        Open(parameters, choices(parameters), center: true);
    }

    public override void forceClose()
    {
        // Leaving without a choice takes the same way out as confirming, but with the old value
        // put back first. The creation state gets a value in both cases, and a choice not yet
        // confirmed is dropped.
        Selected = previous;
        Confirm();
    }

    /// <summary>
    /// Here close is handed over and not called, so running it is left to changeState.
    /// </summary>
    protected override void Confirm() => ManagerGameFlow.getThis().changeState(E_GUILDS_CREATION, close, Selected);
}

public sealed class PopupGuildCreationSettingsLevel() : GuildCreationSettings(UIScrollListFilterClass.idGuildMinLevels);

public sealed class PopupGuildCreationSettingsLeague() : GuildCreationSettings(UIScrollListFilterClass.idGuildLeagues);
