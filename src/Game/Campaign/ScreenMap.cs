using Stonewake.Engine.Ui;
using static Stonewake.Game.Battle.Modes.DungeonContent;
using static Stonewake.Game.Battle.Modes.DungeonContent.TLevel;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Campaign;

/// <summary>The regions of the campaign as islands, and one more island for the dungeons beside it.</summary>
public sealed class ScreenMap : IScreen
{
    private const string Dungeons = "SpecialDungeons";

    [Part("IslandSD")] private ScreenMapLevel mButtonSD = null!;

    public override string NavBar => "ScreenNavigationBar";
    public override INavBar.eItem[] RightNavBarComponents => [INavBar.eItem.E_HOME, INavBar.eItem.E_CURRENCY_TICKETS, INavBar.eItem.E_CURRENCY_ENERGY];
    public override INavBar.eItem[] LeftNavBarComponents => [INavBar.eItem.E_BACK_BUTTON];
    public override Action? BackCallback => () => ManagerGameFlow.getThis().changeState(E_CITY_BUILDING, FadeBlocker.FADE_BASIC, close);

    public override void configure(string parameters)
    {
        TrackingStatesManager.Instance.TrackStwkMapFunnel(TrackingStatesManager.eMapStep.Map, "");
        var regions = LevelManager.Instance.InGameRegions.ToArray();
        var next = NextOf(regions);
        for (var i = 0; Owner.FindBelow(FormattableString.Invariant($"Anchor{i + 1}")).Exists(out var anchor); i++)
        {
            // Content may have fewer regions than there are islands.
            var isThere = i < regions.Length;
            anchor.SetActive(isThere);
            if (Owner.FindBelow(FormattableString.Invariant($"Way{i + 1}")).Exists(out var way)) way.SetActive(isThere);
            if (!isThere || !anchor.GetBelow<ScreenMapLevel>().Exists(out var island)) continue;
            island.ConfigureRegion(regions[i], i == 0, Play);
            island.IsNext = regions[i] == next;
            if (way.Exists()) Light(way, island.IsPlayable);
        }
        ConfigureDungeons();
        __setTitleTID("TID_BATTLE_TITLE");
    }

    /// <summary>Draws the eye to an island, by the name of its template.</summary>
    public void activateGlow(string name)
    {
        if (Owner.FindBelow(name).Exists(out var island) && island.Get<ScreenMapLevel>().Exists(out var level)) level.IsNext = true;
    }

    /// <summary>Colours a way: gold where the player may go.</summary>
    internal static void Light(SceneObject way, bool isOpen)
    {
        foreach (var stone in way.GetAllBelow<ImageView>())
            stone.Sprite = World.Current.Assets.Load<Sprite>("UI/Art/Frames/Round@" + (isOpen ? "gold" : "night"));
    }

    /// <summary>Where there is still something to win, on the lowest difficulty on which there is.</summary>
    private static TRegion? NextOf(TRegion[] regions) => Enum.GetValues<eDifficultyLevel>()
        .Select(difficulty => Array.Find(regions, region => region is { Enabled: true } && !region.hasPlayedAllLevelsOnDifficulty(difficulty)))
        .FirstOrDefault(static region => region is not null);

    private void ConfigureDungeons()
    {
        var (avatar, flow) = (AvatarManager.Instance, ManagerGameFlow.getThis());
        var opensAt = avatar.unlockLevel(Dungeons);
        var isOpen = avatar.IsFeatureObtained(Dungeons);
        mButtonSD.ConfigurePlace("TID_SPECIAL_DUNGEONS", isOpen, () =>
        {
            if (ScreenMapSDLevel.MayEnter(Dungeons)) flow.changeState(E_SD_MAP, close);
        });
        if (isOpen || !Owner.FindBelow("AreaLock").Exists(out var place)) return;
        mButtonSD.HidePlate();
        place.Node.Make<IslandsLockedItem>("UI/Prefabs/Lists/IslandsLockedItem").Set("TID_SPECIAL_DUNGEONS", opensAt);
    }

    private void Play(TRegion region) => ManagerGameFlow.getThis().changeState(E_MAP_DETAIL, close, region.Sku);
}

/// <summary>An island of the map.</summary>
public sealed class ScreenMapLevel : Component
{
    private const float PlateWithoutStars = 58;

    [Part("Island")] private PushButton button = null!;
    [Part("Picture")] private ImageView picture = null!;
    [Part("Lock")] private SceneObject mark = null!;
    [Part("Plate")] private SceneObject plate = null!;
    [Part("Name")] private TextView mTextName = null!;
    [Part("Stars")] private SceneObject stars = null!;
    [Part("EasyStar")] private ImageView mEasyStar = null!;
    [Part("MediumStar")] private ImageView mMediumStar = null!;
    [Part("HardStar")] private ImageView mHardStar = null!;
    [Part("Here")] private SceneObject here = null!;
    [Part("Arrow")] private SceneObject arrow = null!;

    public bool IsPlayable { get; private set; }

    /// <summary>The player will want to go here.</summary>
    public bool IsNext
    {
        set
        {
            here.SetActive(value);
            arrow.SetActive(value);
        }
    }

    /// <param name="isFirstOne">Always open.</param>
    public void ConfigureRegion(TRegion region, bool isFirstOne, Action<TRegion> play)
    {
        IsPlayable = isFirstOne || region.Enabled && (LevelManager.Instance.getInGameRegion(region.PrevSku)?.PlayedLast ?? false);
        ConfigurePlace(region.Name, IsPlayable, () =>
        {
            if (IsPlayable) play(region);
            else UIUtils.showFeedbackText(region.Enabled ? "TID_REGION_LOCKED" : "TID_REGION_NOT_AVAILABLE");
        });
        stars.SetActive(IsPlayable);
        if (!IsPlayable && plate.Node is RectNode room) room.SetSize(room.Rect.Size with { Y = PlateWithoutStars });
        foreach (var (star, difficulty) in new[]
        {
            (mEasyStar, eDifficultyLevel.E_EASY), (mMediumStar, eDifficultyLevel.E_MEDIUM), (mHardStar, eDifficultyLevel.E_HARD)
        })
            star.Sprite = World.Current.Assets.Load<Sprite>("UI/Art/Icons/" + (region.hasPlayedAllLevelsOnDifficulty(difficulty) ? "Star" : "StarEmpty"));
    }

    public void ConfigurePlace(string nameTID, bool isOpen, Action press)
    {
        UIUtils.setText(mTextName, TranslationsManager.Instance.get(nameTID));
        mark.SetActive(!isOpen);
        picture.Colour = Theme.Current.ColourOf(isOpen ? "cream.light" : "plum");
        button.Clicked += press;
        button.Get<ButtonSound>()!.setSFXByName(isOpen ? "/click_in" : "/click_disabled", null);
        if (isOpen) UIUtils.uiTrigger("OnFloat", Owner);
    }

    public void HidePlate() => plate.SetActive(false);
}

/// <summary>Says from which level on a place is open.</summary>
public sealed class IslandsLockedItem : Component
{
    [Part("Name")] private TextView textName = null!;
    [Part("Level")] private TextView textLevel = null!;

    public void Set(string name, int level)
    {
        var texts = TranslationsManager.Instance;
        textName.Text = texts.get(name);
        textLevel.Text = texts.get("TID_LEVEL", level.ToString(System.Globalization.CultureInfo.InvariantCulture));
    }
}
