using Stonewake.Engine.Ui;
using static Stonewake.Game.Battle.Modes.DungeonContent;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Dungeons;

/// <summary>What a level of a special dungeon is about: who waits there, what it brings, and the way in.</summary>
public sealed class ScreenMapSDDetailMapLoot : Component
{
    private const string EnemiesSeen = "BattleEnemies";

    [Part("LevelName")] private TextView mGOTitlePopup = null!;
    [Part("LoreText")] private TextView mGOLoreText = null!;
    [Part("LevelThumb")] private TextureView thumb = null!;
    [Part("Waiting")] private SceneObject waiting = null!;
    [Part("ButtonPlay")] private PriceButton mGOButtonPlay = null!;
    [Part("Closed")] private TextView closed = null!;
    [Part("ButtonLeaderboard")] private SceneObject leaderboard = null!;
    [Part("CreatureParts")] private SceneObject mGOObtainedParts = null!;
    [Part("GlowHighlightedHolder")] private SceneObject glow = null!;

    private TLevel? mLevel;
    private UIScrollList? mLootBox;

    public bool IsFullyLoaded => mLootBox?.Loaded != false;

    public TRewardPack? PricePerLevel =>
        mDifficultyLevel is { } difficulty && RewardsParser.getRewards(difficulty.Price) is { Count: > 0 } price ? price : null;

    private TRegion? mRegion => mLevel is { } level ? SpecialDungeonManager.Instance.getRegion(level.Region) : null;
    private TDifficultyLevel? mDifficultyLevel => SpecialDungeonManager.Instance.getDifficultyLevel(mLevel?.DifficultyLevels[0]);

    public void setUp(TLevel level)
    {
        mLevel = level;
        Refresh();
    }

    public void Refresh()
    {
        if (mLevel is not { } level || mRegion is not { } region || mDifficultyLevel is not { } difficulty) return;
        thumb.Texture = PlacePictures.Thumb(level);
        ShowWaiting(difficulty.Sku);
        glow.SetActive(PersistenceManager.Instance.InfoButtons?.Contains(EnemiesSeen) != true);
        leaderboard.SetActive(region.ShowLeaderboard || level.ShowLeaderboard);
        mGOButtonPlay.setUp(difficulty.Price, () => LevelEntrance.Enter(SpecialDungeonManager.Instance, level, difficulty));
        mGOButtonPlay.Owner.SetActive(SpecialDungeonManager.Instance.levelIsEnabled(level));
        mLootBox = new UIScrollList(ScrollBox.eScrollType.E_VERTICAL, Owner, true, false, false, "",
            "Loot", UIScrollListFilterClass.idMapLoot(difficulty, normal: true, instant: false));
        mGOObtainedParts.Node.DestroyChildren();
        foreach (var part in RewardsManager.Instance.getCreatureParts(difficulty.Sku))
        {
            var found = mGOObtainedParts.Node.Make("UI/Screens/ScreenMapSDDetail Items/CreaturePart");
            part.loadIconInGO(found.FindBelow("Icon")!);
            UIUtils.setText(found.FindBelow("Amount"), UIUtils.formatWhole(part.Amount));
            found.Get<PushButton>()!.Clicked += () => UIUtils.showFeedbackText(TranslationsManager.Instance.get("TID_LOOT_CREATURES_PART",
                UIUtils.formatWhole(part.Amount)));
        }
        translate();
    }

    /// <summary>The last wave stands in the picture, its leader in the middle.</summary>
    private void ShowWaiting(string difficultyLevelSku)
    {
        var places = waiting.GetAllBelow<TextureView>();
        CreatureData[] wave = [.. SpecialDungeonManager.Instance.getWaves(difficultyLevelSku).TakeLast(1)
            .SelectMany(EnemyDescription.Of).OrderByDescending(static enemy => enemy.InBattleType).Take(places.Count())];
        if (wave.Length == 3) (wave[0], wave[1]) = (wave[1], wave[0]);
        foreach (var (i, place) in places.Index())
        {
            place.Owner.SetActive(i < wave.Length);
            if (i < wave.Length) place.Texture = wave[i].PortraitTexture;
        }
    }

    public void translate()
    {
        if (mLevel is not { } level) return;
        mGOTitlePopup.Text = TowerOfEternityManager.IsStep(level.Sku)
            ? TranslationsManager.Instance.get("TID_STAIR_STEP_NUMBER", Text(TowerOfEternityManager.Instance.getStep(level.Sku)))
            : TranslationsManager.Instance.get(level.Name);
        // All levels of a floor have its name.
        if (mRegion?.Levels.Count(other => other.Name == level.Name) > 1 && !TowerOfEternityManager.IsStep(level.Sku))
            mGOTitlePopup.Text += " " + Text(SpecialDungeonManager.Instance.playedLevelNumber(level.Sku) + 1);
        mGOLoreText.Text = level.LoreTID.Length > 0 ? TranslationsManager.Instance.get(level.LoreTID) : "";
        closed.Text = WhyClosed(level) is { Length: > 0 } reason ? TranslationsManager.Instance.get(reason) : "";
    }

    private static string Text(int number) => number.ToString(System.Globalization.CultureInfo.InvariantCulture);

    private string WhyClosed(TLevel level)
    {
        if (SpecialDungeonManager.Instance.levelIsEnabled(level)) return "";
        return TowerOfEternityManager.IsStep(level.Sku) || !SpecialDungeonManager.Instance.getLevelIsPlayable(level) ? "TID_DUNGEON_LEVEL_LOCKED"
            : mRegion is { IsWeekly: true } ? "TID_DREAM_DREAMT_WEEK"
            : "TID_DREAM_DREAMT_DAY";
    }

    [Tap("ButtonViewEnemies")]
    private void __viewEnemiesPressed()
    {
        if (mLevel is not { } level) return;
        PersistenceManager.Instance.addInfoButton(EnemiesSeen);
        glow.SetActive(false);
        ManagerGameFlow.getThis().changeState(E_BATTLE_ENEMIES_WAVE_INFO, null, level.Region, level.Sku, level.DifficultyLevels[0], "BattleEnemiesSD");
    }

    [Tap("ButtonLeaderboard")]
    private void __leaderboardPressed()
    {
        if (mRegion is { } region) ManagerGameFlow.getThis().changeState(E_LEADERBOARDS, null, region.Group, region.Sku);
    }
}
