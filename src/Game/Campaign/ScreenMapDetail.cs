using Stonewake.Engine.Ui;
using static Stonewake.Game.Battle.Modes.DungeonContent;
using static Stonewake.Game.Battle.Modes.DungeonContent.TLevel;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Campaign;

/// <summary>One region: its levels on a path, and beside them what the chosen one is about.
/// Its parameters are the region, a difficulty level to begin with, and "noOpenTickets" if that shall not be cleared at once; "," between them.</summary>
public sealed class ScreenMapDetail : IScreen
{
    [Part("BG")] private ImageView background = null!;
    [Part("MapAnchor")] private IScreenMapDetailMap mGOMap = null!;
    [Part("MapLoot")] private ScreenMapDetailMapLoot mGOMapLoot = null!;
    [Part("ButtonLore")] private SceneObject mGOButtonLore = null!;
    [Part("EventInfo")] private SceneObject mGOEventInfo = null!;
    [Part("RunesPlate")] private SceneObject runesPlate = null!;

    [Part("Runes")] private RectNode runes = null!;

    private string mCurrentDifficultyLevelSku = "";
    private TRegion? region;
    private UIScrollList? mRunesBox;

    public string SelectedRegionSku => region?.Sku ?? "";
    public string SelectedLevelSku => mGOMapLoot.SelectedLevelSku;
    public eDifficultyLevel DifficultySelected => mGOMapLoot.IsFullyLoaded ? mGOMapLoot.SelectedDifficulty : eDifficultyLevel.E_EASY;
    public TRewardPack? PricePerLevel => mGOMapLoot.PricePerLevel;

    /// <summary>The talk about the level; few have one.</summary>
    private string Lore => $"opt_lore_{SelectedRegionSku}_{SelectedLevelSku}";

    public override string NavBar => "ScreenNavigationBar";
    public override INavBar.eItem[] RightNavBarComponents => [INavBar.eItem.E_HOME, INavBar.eItem.E_CURRENCY_TICKETS, INavBar.eItem.E_CURRENCY_MAP_DETAIL];
    public override INavBar.eItem[] LeftNavBarComponents => [INavBar.eItem.E_BACK_BUTTON];
    public override Action? BackCallback => () => ManagerGameFlow.getThis().changeState(E_MAP, close);
    public override bool IsFullyLoaded => mRunesBox?.Loaded != false && mGOMapLoot.IsFullyLoaded;

    public override void configure(string parameters)
    {
        var given = parameters.Split(',');
        var campaign = LevelManager.Instance;
        region = campaign.getInGameRegion(given[0]);
        if (region is null) return;
        TrackingStatesManager.Instance.TrackStwkMapFunnel(TrackingStatesManager.eMapStep.Dungeon, region.Sku);
        TrackingStatesManager.Instance.TrackStwkMapFunnel(TrackingStatesManager.eMapStep.Map, region.Sku);
        if (World.Current.Assets.Load<Sprite>($"Scene/Backgrounds/{region.Path}/UI/map-detail-BG").Exists(out var picture)) background.Sprite = picture;
        mMustPlayDroneMusic = region.Path;
        mGOMap.setUp(region, SelectLevel);
        mGOMapLoot.configure(region, SelectNewDifficulty);
        ShowRunes(region);

        var wanted = given.ElementAtOrDefault(1) ?? "";
        // Whoever comes back after making room for runes still wants what there was no room for.
        var offers = wanted.Length > 0 && given.ElementAtOrDefault(2) != "noOpenTickets";
        if (!IsHere(wanted)) (wanted, offers) = (campaign.LastPlayed, false);
        if (!IsHere(wanted)) wanted = Enum.GetValues<eDifficultyLevel>().Select(region.getLastUnlocked).LastOrDefault(static sku => sku.Length > 0) ?? "";
        SelectLevel(wanted);
        __setBackButtonMode(IBackButton.eType.E_ARROW_BACK);
        if (offers) Run(WaitForChangeState(wanted));
    }

    public override void translate()
    {
        if (region is not null) __setTitleTID(region.Name + "_TITLE");
        mGOMapLoot.translate();
    }

    public override void update() => mGOMapLoot.update();

    /// <summary>Also behind a popup.</summary>
    protected override void OnAnimate() => Cover();

    public void SelectLevel(string difficultyLevelSku)
    {
        var campaign = LevelManager.Instance;
        if (difficultyLevelSku == mCurrentDifficultyLevelSku || campaign.getLevelWithDifficultyLevel(difficultyLevelSku) is not { } level) return;
        mCurrentDifficultyLevelSku = difficultyLevelSku;
        mGOMap.Show(campaign.DifficultyOf(difficultyLevelSku), difficultyLevelSku);
        mGOMapLoot.setLevelSku(level, campaign.DifficultyOf(difficultyLevelSku));
        mGOButtonLore.SetActive(ConversationManager.Instance.Exists(Lore));
        mGOEventInfo.SetActive(campaign.hasRestrictionsCreatures(level.Sku));
    }

    public void SelectNewDifficulty(eDifficultyLevel difficulty)
    {
        if (region is not null && difficulty != mGOMapLoot.SelectedDifficulty) SelectLevel(region.getLastUnlocked(difficulty));
    }

    public SceneObject? getFirstRewardOfType(TSingleReward.eRewardType type) => mGOMapLoot.getFirstRewardOfType(type);

    public override void shopClosed() => reloadMapLoot();

    /// <summary>After the player has got something that the panel speaks of.</summary>
    public void reloadMapLoot() => mGOMapLoot.Refresh();

    /// <summary>
    /// The picture fills the window, whatever shape that has. In a wide one the way grows with it,
    /// and rises a little from what lies below; in a tall one that would lead it out of sight.
    /// </summary>
    private void Cover()
    {
        const float rise = 80;
        if (background.Node is not RectNode picture || picture.Parent is not RectNode { Parent: RectNode window } content) return;
        var missing = window.Rect.Size / picture.Rect.Size;
        var wide = MathF.Max(1, missing.X);
        content.LocalScale = Vector3.One * wide;
        content.AnchoredPosition = new Vector2(0, rise * (wide - 1));
        picture.LocalScale = Vector3.One * MathF.Max(1, missing.Y / wide);
    }

    private bool IsHere(string difficultyLevelSku) => LevelManager.Instance.getRegionWithDifficultyLevel(difficultyLevelSku) == region;

    private void ShowRunes(TRegion region)
    {
        mRunesBox = new UIScrollList(ScrollBox.eScrollType.E_HORIZONTAL, Owner, false,
            false, false, "", "Runes", UIScrollListFilterClass.idMapRuneReward(region));
        mRunesBox.setCallbackLoaded(() =>
        {
            runesPlate.SetActive(mRunesBox.Count > 0);
            // The plate is as long as what lies on it.
            if (mRunesBox.Box.Exists(out var box) && mRunesBox.First.Exists(out var rune))
                runes.SetSize(runes.Rect.Size with { X = MathF.Min(runes.Rect.Size.X, box.calculateSize(mRunesBox.Count, ((RectNode)rune.Node).Rect.Size).X) });
        });
    }

    private IEnumerator<Wait?> WaitForChangeState(string difficultyLevelSku)
    {
        yield return Wait.EndOfFrame;
        mGOMapLoot.tryPlayInstant(difficultyLevelSku);
    }

    [Tap("ButtonLore")]
    private void __throwConversation()
    {
        // What was said after the victory is told again only to those who have won.
        if (LevelManager.Instance.getLevel(SelectedLevelSku)?.Played == true) ConversationManager.Instance.Play(Lore, Lore + "_end");
        else ConversationManager.Instance.Play(Lore);
        TutorialManager.Instance.LeaveOut(Lore);
    }

    [Tap("EventInfo")]
    private void __onEventInfo() =>
        ManagerGameFlow.getThis().changeState(E_MAP_REQUIREMENTS_NEEDED, null, "regionSku:" + SelectedRegionSku, "mode:preview");
}
