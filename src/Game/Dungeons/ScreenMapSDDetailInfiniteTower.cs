using System.Globalization;
using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Dungeons;

/// <summary>The Endless Stair: the player's step, those around it, and what the chosen one is about.</summary>
public sealed class ScreenMapSDDetailInfiniteTower : IScreen
{
    [Part("MapLoot")] private ScreenMapSDDetailMapLoot mMapLoot = null!;
    [Part("Box")] private SceneObject mGOLevels = null!;
    [Part("Above")] private RectNode above = null!;

    /// <summary>What five steps leave free above and below them.</summary>
    private const float Above = 146, Below = 74;

    private readonly List<ListInfiniteTowerItem> steps = [];
    private float? wanted;

    public override string NavBar => "ScreenNavigationBar";
    public override INavBar.eItem[] RightNavBarComponents => [INavBar.eItem.E_HOME, INavBar.eItem.E_CURRENCY_MAP_DETAIL];
    public override INavBar.eItem[] LeftNavBarComponents => [INavBar.eItem.E_BACK_BUTTON];
    public override Action? BackCallback => () => ManagerGameFlow.getThis().changeState(E_SD_MAP, close);
    public override bool IsFullyLoaded => mMapLoot.IsFullyLoaded;

    public override void configure(string parameters)
    {
        var tower = TowerOfEternityManager.Instance;
        PersistenceManager.Instance.UnlockedToE = true;
        __setTitleTID("TID_MAP_NAME_SPECIAL_REGION_21_TITLE");
        __setBackButtonMode(IBackButton.eType.E_ARROW_BACK);
        TrackingStatesManager.Instance.TrackStwkMapFunnel(TrackingStatesManager.eMapStep.Map, TowerOfEternityManager.Region);
        // The highest stands at the top.
        for (var i = tower.Levels.Count - 1; i >= 0; i--)
        {
            if (tower.getLevel(i) is not { } level || tower.getWave(i) is not { } wave) continue;
            var step = mGOLevels.Node.Make<ListInfiniteTowerItem>("UI/Screens/ScreenLeaderboardTOE Items/LevelTowerOfeternity");
            step.setUp(tower.Levels[i].Level, wave, () => Select(step, level));
            steps.Add(step);
            if (level != tower.CurrentLevel) continue;
            Select(step, level);
            wanted = (float)i / Math.Max(1, tower.Levels.Count - 1);
        }
        // Where no server describes the steps, content does.
        if (wanted is null && tower.CurrentLevel is { } own) mMapLoot.setUp(own);
    }

    /// <summary>A server may tell of more steps than have room. The player's own comes into view as soon as all have their places.</summary>
    public override void update()
    {
        if (!mGOLevels.GetAbove<ScrollView>().Exists(out var view)) return;
        // Fewer of them stand in the middle, and so do all in a high window.
        var free = view.RectNode.Rect.Height - (((RectNode)mGOLevels.Node).Rect.Height - above.Rect.Height) - Above - Below;
        var height = Above + MathF.Round(MathF.Max(0, free) / 2);
        if (above.SizeDelta.Y != height) above.SizeDelta = above.SizeDelta with { Y = height };
        if (wanted is { } place) view.NormalisedPosition = new Vector2(0, place);
        wanted = null;
    }

    public override void translate() => mMapLoot.translate();

    public override void shopClosed() => mMapLoot.Refresh();

    private void Select(ListInfiniteTowerItem chosen, DungeonContent.TLevel level)
    {
        TrackingStatesManager.Instance.TrackStwkMapFunnel(TrackingStatesManager.eMapStep.Special_Map, TowerOfEternityManager.Region);
        foreach (var step in steps.Append(chosen)) step.Selected = step == chosen;
        mMapLoot.setUp(level);
    }

    [Tap("ButtonInfo")] private void _showInfoPopup() => PopupManager.Instance.enqueue("TOEInfo", "TOEInfo", "", UIManager.eUILayer.E_NORMAL_UI);
    [Tap("ButtonHighest")] private void _showLeaderboardScreen() => ManagerGameFlow.getThis().changeState(E_LEADERBOARDTOE);
}

/// <summary>A step of the Endless Stair. It leads up to the right. Nobody goes back to those that are climbed.</summary>
public sealed class ListInfiniteTowerItem : Component
{
    private const float Shift = 46;

    [Part("Plate")] private RectNode plate = null!;
    [Part("Current")] private SceneObject current = null!;
    [Part("SelectedEffect")] private SceneObject selected = null!;
    [Part("Base")] private ImageView stone = null!;
    [Part("Amount")] private TextView mTxtAmount = null!;
    [Part("Level")] private TextView mTxtLevel = null!;
    [Part("Climbed")] private SceneObject climbed = null!;
    [Part("CreatureCircularCards")] private SceneObject enemies = null!;

    public bool Selected { set => selected.SetActive(value); }

    public void setUp(int level, DungeonContent.TWave wave, Action press)
    {
        var order = level.CompareTo(TowerOfEternityManager.Instance.Current);
        plate.AnchoredPosition = plate.AnchoredPosition with { X = Shift * (level - TowerOfEternityManager.Instance.Current) };
        current.SetActive(order == 0);
        climbed.SetActive(order < 0);
        stone.Sprite = World.Current.Assets.Load<Sprite>("UI/Art/Frames/Round@" + (order < 0 ? "leaf" : order == 0 ? "gold" : "night"));
        mTxtAmount.Text = level.ToString(CultureInfo.InvariantCulture);
        mTxtLevel.Text = order > 0 ? "" : TranslationsManager.Instance.get(order == 0 ? "TID_STAIR_YOUR_STEP" : "TID_STAIR_CLIMBED");
        UIUtils.setAlpha(Owner, order < 0 ? 0.7f : 1);
        foreach (var enemy in EnemyDescription.Of(wave))
        {
            var card = enemies.Node.Make<ListCreatureCircularCard>(ListCreatureCircularCard.Template);
            card.setUp(enemy.Sku, CreatureStats.eMode.E_CLASS_LEVEL, enemy, showResistanceIcon: enemy.HasAnyResistanceOrImmunityOrDamageVariation());
            card.setPressedCallback(static enemy => EnemyDescription.Show(enemy));
        }
        if (order >= 0 && Get<PushButton>().Exists(out var button)) button.Clicked += press;
    }
}
