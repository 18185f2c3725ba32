using System.Globalization;
using Stonewake.Engine.Ui;
using static Stonewake.Game.Avatars.AvatarManager;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;
using static Stonewake.Game.Presentation.Characters.AnimatorManager.ePartToShow;
using static Stonewake.Game.Tracking.TrackingStatesManager;

namespace Stonewake.Game.Avatars;

/// <summary>Changes how the avatar looks. The player tries things on; only "Keep" makes them stay.</summary>
public sealed class ScreenAvatarCustomize : IScreen
{
    private enum eTab { E_GENRE, E_HEAD, E_HAIR, E_SKIN, E_HAIR_COLOR, E_EYES_COLOR, E_SECONDARY_COLOR }

    /// <param name="IsShape">Its list stands on the left; colours are on the right.</param>
    /// <param name="IsNear">The camera goes up to the head.</param>
    private sealed record Tab(string Button, string Title, bool IsShape, bool IsNear, bool IsFromSide, Func<UIScrollListFilterClass> List);

    private const float ZoomTime = 0.2f, GrowTime = 0.2f, BobTime = 1, BobWay = 6;
    private const string Icons = "UI/Assets/Buttons/Icons Avatar Customize/btn-customize-icon-";
    private const float SmallScale = 0.75f, WheelScale = 0.8f;

    private static TAvatarData Look => AvatarManager.Instance.AvatarTempData;

    private static readonly Tab[] Tabs =
    [
        new("GenreButton", "TID_GENRE", true, false, false, static () => UIScrollListFilterClass.idAvatarGenre()),
        new("HeadButton", "TID_HEAD", true, true, false, static () => UIScrollListFilterClass.idAvatarHead(Look.Genre)),
        new("HairButton", "TID_HAIR", true, true, true, static () => UIScrollListFilterClass.idAvatarHair(Look.Genre)),
        new("SkinButton", "TID_SKIN_COLOR", false, false, false, static () => UIScrollListFilterClass.idAvatarSkinColor()),
        new("HairColorButton", "TID_HAIR_COLOR", false, true, true, static () => UIScrollListFilterClass.idAvatarHairColor()),
        new("EyesColorButton", "TID_EYES_COLOR", false, true, false, static () => UIScrollListFilterClass.idAvatarEyesColor()),
        new("SecondaryColorButton", "TID_SECONDARY_COLOR", false, false, false, static () => UIScrollListFilterClass.idAvatarSecondaryColor()),
    ];

    [Part("AvatarCenter")] private SceneObject stage = null!;
    [Part("LeftPanelContent")] private SceneObject left = null!;
    [Part("RightPanelContent")] private SceneObject right = null!;
    [Part("ButtonConfirm")] private PushButton confirm = null!;
    [Part("ButtonRandom")] private PushButton random = null!;
    [Part("ColorOptionsExpander")] private SceneObject colourOptions = null!;
    [Part("ColorPickerAnchor")] private SceneObject wheelPlace = null!;
    [Part("ComingSoon")] private SceneObject comingSoon = null!;

    private readonly VisualFXManager mFXs = new(), mArrowsFXs = new();
    private readonly SceneObject?[] buttons = new SceneObject?[Tabs.Length];
    private Canvas3DAvatar mCanvas3D = null!;
    private UIScrollList? mLeftScrollBox, mRightScrollBox;
    private ColorSelector? mColorPicker;
    private eTab open = eTab.E_GENRE;
    private bool mChangesMade, showsAll;

    public override string NavBar => "ScreenNavigationBarAvatarCustomizer";
    public override INavBar.eItem[] RightNavBarComponents => [INavBar.eItem.E_HOME, INavBar.eItem.E_CURRENCY_HARD, INavBar.eItem.E_CURRENCY_SOFT];
    public override INavBar.eItem[] LeftNavBarComponents => [INavBar.eItem.E_BACK_BUTTON];
    public override Action? BackCallback => () => AskAndLeave(E_AVATAR);
    public override Action? HomeCallback => () => AskAndLeave(E_CITY_BUILDING);
    public override bool IsFullyLoaded => mCanvas3D.Loaded && Current is null or { Loaded: true };

    private UIScrollList? Current => Tabs[(int)open].IsShape ? mLeftScrollBox : mRightScrollBox;

    public override void configure(string parameters)
    {
        __setBackButtonMode(IBackButton.eType.E_CLOSE_CROSS);
        Copy(AvatarManager.Instance.AvatarData!, Look);
        mCanvas3D = stage.Add<Canvas3DAvatar>();
        mCanvas3D.configureScene(Look, 0);
        for (var i = 0; i < Tabs.Length; i++)
        {
            var tab = (eTab)i;
            if (!(buttons[i] = Owner.FindBelow(Tabs[i].Button)).Exists(out var thing)) continue;
            if (thing.Get<PushButton>().Exists(out var button)) button.Clicked += () => Select(tab);
            mArrowsFXs.addMovementOffsetRT(thing.FindBelow("Arrow"), BobTime, 0, IEaseFunction.eType.E_ABS_SIN_2_PI,
                true, true, new Vector3(Tabs[i].IsShape ? -BobWay : BobWay, 0, 0));
        }
        Select(eTab.E_SKIN);
        __reloadIcons();
    }

    public override void translate()
    {
        __setTitleTID(AvatarManager.Instance.Name);
        var tab = Tabs[(int)open];
        if ((tab.IsShape ? left : right).FindBelow("ListTitle").Exists(out var title)) UIUtils.setText(title, TranslationsManager.Instance.get(tab.Title));
        UIUtils.setText(colourOptions.FindBelow("Text"),
            TranslationsManager.Instance.get(mColorPicker.Exists() ? "TID_BASIC_OPTIONS" : "TID_ADVANCED_OPTIONS"));
        Current?.translate();
    }

    public override void update()
    {
        confirm.Interactable = random.Interactable = mCanvas3D.Loaded;
        mFXs.update();
        mArrowsFXs.update();
        if (!mCanvas3D.Initialized) return;
        mCanvas3D.configure();
        // A new model starts to turn by itself.
        mCanvas3D.AutoRotationBlocked = true;
        if (showsAll) ShowAll();
        else Frame(0);
        showsAll = false;
    }

    /// <summary>A surprise is seen whole, whatever tab is open.</summary>
    private void ShowAll()
    {
        mCanvas3D.front();
        mCanvas3D.showPart(E_ALL);
        mCanvas3D.initPos(0);
        mCanvas3D.setSecondaryColor(Look.SecondaryColor);
    }

    private void Select(eTab tab)
    {
        open = tab;
        mFXs.clear();
        var chosen = Tabs[(int)tab];
        for (var i = 0; i < buttons.Length; i++)
        {
            if (!buttons[i].Exists(out var button)) continue;
            mFXs.addScale(button, GrowTime, 0, IEaseFunction.eType.E_LINEAL, false, false, new Vector3(i == (int)tab ? 1 : SmallScale));
            if (button.FindBelow("Arrow").Exists(out var arrow)) UIUtils.setAlpha(arrow, i == (int)tab ? 1 : 0);
        }
        UIUtils.setGOVisible(left, chosen.IsShape);
        UIUtils.setGOVisible(right, !chosen.IsShape);
        UIUtils.setGOVisible(comingSoon, tab == eTab.E_HEAD, interactable: false);
        // Nobody mixes colours of his own.
        UIUtils.setGOVisible(colourOptions, false);
        mCanvas3D.AutoRotationBlocked = true;
        Frame(ZoomTime);
        Fill();
        translate();
    }

    private void Frame(float time)
    {
        var tab = Tabs[(int)open];
        if (tab.IsFromSide) mCanvas3D.back45();
        else mCanvas3D.front();
        mCanvas3D.showPart(tab.IsNear ? E_OVERHEAD | E_HEAD : E_ALL);
        if (tab.IsNear) mCanvas3D.near(time);
        else mCanvas3D.initPos(time);
    }

    private void Fill()
    {
        ShowWheel(false);
        mLeftScrollBox?.clean();
        mRightScrollBox?.clean();
        var tab = Tabs[(int)open];
        var list = new UIScrollList(ScrollBox.eScrollType.E_VERTICAL, Owner, multiple: true, center: false,
            canPick: false, "", tab.IsShape ? "LeftScroll" : "BasicRightScroll", tab.List());
        list.setCallbackClickElement(element =>
        {
            if (element.Get<IScreenAvatarMainCustomizeItem>().Exists(out var item)) changeAvatar(item);
        });
        (mLeftScrollBox, mRightScrollBox) = (tab.IsShape ? list : null, tab.IsShape ? null : list);
    }

    private void changeAvatar(IScreenAvatarMainCustomizeItem item)
    {
        // Beside the wheel, the colours of the list are paint for it: the avatar keeps what the wheel shows.
        if (mColorPicker.Exists(out var wheel) && item is ColourItem paint)
        {
            wheel.setColor(paint.Worn);
            Mark(entry => entry == item);
            return;
        }
        item.Wear(Look);
        mChangesMade = true;
        Mark(entry => entry.IsWorn(Look));
        if (item is ShapeItem) Remake();
        else Dye();
    }

    private void Mark(Func<IScreenAvatarMainCustomizeItem, bool> isChosen)
    {
        for (var i = 0; i < (Current?.Count ?? 0); i++)
            if (Current!.getAt(i).Exists(out var other) && other.Get<IScreenAvatarMainCustomizeItem>().Exists(out var entry)) entry.setEnabled(isChosen(entry));
    }

    [Tap("ColorOptionsExpander")]
    private void __switchColorMode()
    {
        ShowWheel(!mColorPicker.Exists());
        Mark(static entry => entry.IsWorn(Look));
        translate();
    }

    private void ShowWheel(bool isShown)
    {
        if (mColorPicker.Exists(out var old)) old.Owner.Destroy();
        mColorPicker = null;
        UIUtils.setAlpha(colourOptions.FindBelow("IconPositive"), isShown ? 0 : 1);
        UIUtils.setAlpha(colourOptions.FindBelow("IconNegative"), isShown ? 1 : 0);
        if (!isShown) return;
        mColorPicker = wheelPlace.Node.Make<ColorSelector>("UI/Prefabs/Screens & Popups/ColorPicker");
        mColorPicker.Node.LocalScale = new Vector3(WheelScale);
        var colour = open switch
        {
            eTab.E_SKIN => Look.SkinColor,
            eTab.E_HAIR_COLOR => Look.HairColor,
            eTab.E_EYES_COLOR => Look.EyesColor,
            _ => Look.SecondaryColor
        };
        mColorPicker.configure(colour, colour, Wear);
    }

    /// <summary>A colour from the wheel.</summary>
    private void Wear(Colour colour)
    {
        switch (open)
        {
            case eTab.E_SKIN: Look.SkinColor = colour; break;
            case eTab.E_HAIR_COLOR: Look.HairColor = colour; break;
            case eTab.E_EYES_COLOR: Look.EyesColor = colour; break;
            default: Look.SecondaryColor = colour; break;
        }
        mChangesMade = true;
        Dye();
    }

    private void Remake()
    {
        mCanvas3D.configureScene(Look, 0);
        __reloadIcons();
    }

    /// <summary>Some tabs show the figure that the player tries on.</summary>
    private void __reloadIcons()
    {
        var figure = Look.Genre == eGenre.E_FEMALE ? "female" : "male";
        foreach (var (tab, icon) in new[]
        {
            (eTab.E_GENRE, "gender-" + figure), (eTab.E_SKIN, figure + "-skincolor"), (eTab.E_HAIR_COLOR, figure + "-haircolor")
        })
            if (buttons[(int)tab].Exists(out var button) && button.FindBelow("Icon").Exists(out var place))
                place.Get<ImageView>()!.Sprite = World.Current.Assets.Load<Sprite>(Icons + icon);
    }

    private void Dye()
    {
        mCanvas3D.setSkinColor(Look.SkinColor);
        mCanvas3D.setHairColor(Look.HairColor);
        mCanvas3D.setEyesColor(Look.EyesColor);
        mCanvas3D.setSecondaryColor(Look.SecondaryColor);
    }

    [Tap("ButtonRandom")]
    private void __random()
    {
        var looks = AvatarConfigurationsManager.Instance;
        var dice = World.Current.Random;
        Look.Genre = (eGenre)dice.Range(0, 2);
        Look.SkinColor = looks.getSkinColorAt(dice.Range(0, looks.CountSkinColors));
        Look.HairColor = looks.getHairColorAt(dice.Range(0, looks.CountHairColors));
        Look.EyesColor = looks.getEyesColorAt(dice.Range(0, looks.CountEyesColors));
        Look.SecondaryColor = looks.getSecondaryColorAt(dice.Range(0, looks.CountSecondaryColors));
        Look.Overhead = looks.getHairAt(Look.Genre, dice.Range(0, looks.countHairsForGenre(Look.Genre)))?.Model ?? "1";
        Look.Head = looks.getHeadAt(Look.Genre, dice.Range(0, looks.countHeadsForGenre(Look.Genre)))?.Model ?? "1";
        mChangesMade = showsAll = true;
        Fill();
        translate();
        Remake();
    }

    [Tap("ButtonConfirm")]
    private void __confirm()
    {
        __save();
        Leave(E_AVATAR);
    }

    private void __save()
    {
        Copy(Look, AvatarManager.Instance.AvatarData!);
        ManagerGameFlow.getThis().addActionProfileAvatar();
        Track();
    }

    private static void Track()
    {
        var looks = AvatarConfigurationsManager.Instance;
        var record = TrackingStatesManager.Instance;
        record.TrackAvatarCustom(eAvatar_Part.Gender, Look.Genre == eGenre.E_FEMALE ? "female" : "male");
        record.TrackAvatarCustom(eAvatar_Part.Head, SkuOf(looks.getHeadAt, Look.Head));
        record.TrackAvatarCustom(eAvatar_Part.Hair, SkuOf(looks.getHairAt, Look.Overhead));
        record.TrackAvatarCustom(eAvatar_Part.Skin_Color, UIUtils.colortoHexStr(Look.SkinColor));
        record.TrackAvatarCustom(eAvatar_Part.Hair_Color, UIUtils.colortoHexStr(Look.HairColor));
        record.TrackAvatarCustom(eAvatar_Part.Second_Color, UIUtils.colortoHexStr(Look.SecondaryColor));
    }

    private static string SkuOf(Func<eGenre, int, LookPiece?> pieceAt, string number) =>
        int.TryParse(number, CultureInfo.InvariantCulture, out var place) ? pieceAt(Look.Genre, place - 1)?.Sku ?? "" : "";

    private void AskAndLeave(ManagerGameFlow.eGameState state)
    {
        if (!mChangesMade) ManagerGameFlow.getThis().changeState(state, state == E_CITY_BUILDING ? FadeBlocker.FADE_BASIC : FadeBlocker.FADE_NONE, close);
        else ManagerGameFlow.getThis().openConfirmPopup(() =>
        {
            __save();
            Leave(state);
        }, () => Leave(state), "TID_SAVE_AVATAR_CHANGES_QUESTION", "TID_SAVE_AVATAR_CHANGES_QUESTION_TITLE", turnedAway: static () => { });
    }

    private void Leave(ManagerGameFlow.eGameState state) => ManagerGameFlow.getThis().changeState(state, close);

    private static void Copy(TAvatarData from, TAvatarData to) =>
        (to.Genre, to.Head, to.Overhead, to.SkinColor, to.HairColor, to.EyesColor, to.SecondaryColor, to.HouseSku, to.Level) =
        (from.Genre, from.Head, from.Overhead, from.SkinColor, from.HairColor, from.EyesColor, from.SecondaryColor, from.HouseSku, from.Level);
}
