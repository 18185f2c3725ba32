using Stonewake.Engine.Ui;
using static Stonewake.Game.Battle.Modes.DungeonContent;
using static Stonewake.Game.Battle.Modes.DungeonContent.TLevel;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Campaign;

/// <summary>What a level is about: what it costs and brings, who waits there, and the ways into it.</summary>
public sealed class ScreenMapDetailMapLoot : Component
{
    private const string EnemiesSeen = "BattleEnemies";
    private const int MostFaces = 5;

    [Part("LevelName")] private TextView mGOTitlePopup = null!;
    [Part("LoreText")] private TextView mGOLoreText = null!;
    [Part("ButtonPlay")] private PriceButton mGOButtonPlay = null!;
    [Part("ButtonInstant")] private PushButton mGOButtonInstant = null!;
    [Part("PlayInfo")] private SceneObject mGOPlayInfo = null!;
    [Part("InfoTextNotEnoughEnergy")] private TextView mGOInfoTextNotEnoughEnergy = null!;
    [Part("InfoTextInstant")] private SceneObject mGOInfoText = null!;
    [Part("TimerText")] private Countdown mGOTimerText = null!;
    [Part("Enemies")] private SceneObject enemies = null!;
    [Part("GlowHighlightedHolder")] private SceneObject glow = null!;

    private PushButton[] difficulties = [];
    private TRegion? mRegion;
    private TLevel? mLevel;
    private UIScrollList? mLootBox;
    private bool? couldPay;

    public eDifficultyLevel SelectedDifficulty { get; private set; }
    public string SelectedLevelSku => mLevel?.Sku ?? "";
    public bool IsFullyLoaded => mLootBox?.Loaded != false;

    /// <summary>None if the level costs nothing.</summary>
    public TRewardPack? PricePerLevel => Shown is { } shown && RewardsParser.getRewards(shown.Price) is { Count: > 0 } price ? price : null;

    private TDifficultyLevel? Shown => LevelManager.Instance.getDifficultyLevel(mLevel?.difficultyLevel(SelectedDifficulty));
    private bool IsInstantUnlocked => mRegion?.hasPlayedAllLevelsOnDifficulty(SelectedDifficulty) == true;

    /// <param name="select">Hears when the player wants another difficulty.</param>
    public void configure(TRegion region, Action<eDifficultyLevel> select)
    {
        mRegion = region;
        difficulties = [.. Enumerable.Range(1, 3)
            .Select(number => Node.Parent!.Owner.FindBelow(FormattableString.Invariant($"ButtonDifficulty0{number}")))
            .Select(static found => found.Exists(out var button) ? button.Get<PushButton>() : null)
            .OfType<PushButton>()];
        foreach (var (number, button) in difficulties.Index())
        {
            var difficulty = (eDifficultyLevel)number;
            button.Clicked += () => select(difficulty);
            button.Interactable = region.getLastUnlocked(difficulty).Length > 0;
            UIUtils.setActive(button.Owner.FindBelow("Icon"), !button.Interactable);
            var texts = TranslationsManager.Instance;
            button.Owner.Add<GreyPress>().Heard += () => UIUtils.showFeedbackText(texts.get("TID_MISSION_COMPLETE_X_REGION_DIFFICULTY_Y",
                texts.get(region.Name), texts.get(difficulty == eDifficultyLevel.E_HARD ? "TID_NORMAL" : "TID_EASY")));
        }
        glow.SetActive(PersistenceManager.Instance.InfoButtons?.Contains(EnemiesSeen) != true);
        mGOTimerText.follow(SecondsUntilInstant);
    }

    public void setLevelSku(TLevel level, eDifficultyLevel difficulty)
    {
        (mLevel, SelectedDifficulty) = (level, difficulty);
        foreach (var (number, button) in difficulties.Index()) UIUtils.enableButton(button.Owner, number == (int)difficulty);
        Refresh();
    }

    public void Refresh()
    {
        if (mLevel is not { } level || Shown is not { } shown) return;
        mGOButtonPlay.setUp(shown.Price, play);
        mGOPlayInfo.SetActive(LevelManager.Instance.levelIsEnabled(level, SelectedDifficulty));
        mGOButtonInstant.Interactable = IsInstantUnlocked;
        UIUtils.setAlpha(mGOInfoText, IsInstantUnlocked ? 0 : 1);
        mLootBox = new UIScrollList(ScrollBox.eScrollType.E_HORIZONTAL, Owner, true, true, false,
            "", "Loot", UIScrollListFilterClass.idMapLoot(shown, normal: true, instant: true));
        ShowFaces(shown);
        couldPay = null;
        translate();
    }

    public void translate()
    {
        if (mLevel is not { } level) return;
        var texts = TranslationsManager.Instance;
        mGOTitlePopup.Text = texts.get(level.Name);
        mGOLoreText.Text = level.LoreTID.Length > 0 ? texts.get(level.LoreTID) : "";
        if (PricePerLevel?.getRewardAt(0) is { } first) mGOInfoTextNotEnoughEnergy.Text = texts.get("TID_GO_TO_SHOP_TITLE_CURRENCY", texts.get(first.TID));
    }

    public void update()
    {
        var canPay = PricePerLevel?.hasEnough() != false;
        if (canPay == couldPay) return;
        couldPay = canPay;
        mGOInfoTextNotEnoughEnergy.Owner.SetActive(!canPay);
    }

    /// <summary>Of what the level may bring; the lessons point at it.</summary>
    public SceneObject? getFirstRewardOfType(TSingleReward.eRewardType type) =>
        (mLootBox?.Box).Exists(out var box)
            ? box.Objects.FirstOrDefault(thing => thing.ActiveSelf && thing.Get<Reward>().Exists(out var reward) && reward.NewType == type)
            : null;

    /// <summary>Clears a level without a fight, if there is room for the runes that it may bring.</summary>
    public void tryPlayInstant(string difficultyLevelSku) => __playInstant(LevelManager.Instance.getDifficultyLevel(difficultyLevelSku), tell: false);

    [Tap("ButtonInstant")] private void playInstant() => __playInstant(Shown, tell: true);

    private void play()
    {
        if (mLevel is not { } level || Shown is not { } shown || PricePerLevel is null) return;
        LevelEntrance.RememberWhetherWon(shown.Sku);
        LevelEntrance.Enter(LevelManager.Instance, level, shown);
    }

    /// <param name="tell">Says so if there is no room.</param>
    private void __playInstant(TDifficultyLevel? difficultyLevel, bool tell)
    {
        if (difficultyLevel is null || mLevel is not { } level || mRegion is not { } region) return;
        var (flow, limits) = (ManagerGameFlow.getThis(), LimitationsManager.Instance);
        // As many as can come at once, not one of each kind that there is.
        var runes = RewardsParser.getRewards(difficultyLevel.RewardsInstant, new RewardsParser.Option_Expanded()).OnlyRunes().Count;
        if (limits.GameRunesFree + runes < limits.HardRunesInventory && limits.isFreeUnderLimit(0))
            flow.changeState(E_PLAY_INSTANT_TICKETS, null, difficultyLevel.Sku);
        else if (tell) flow.changeState(E_MAP_NO_SIM_ALLOWED, null, difficultyLevel.Sku, level.Sku, region.Sku);
    }

    [Tap("ButtonViewEnemies")]
    private void __viewEnemiesPressed()
    {
        if (mLevel is not { } level || mRegion is not { } region || Shown is not { } shown) return;
        PersistenceManager.Instance.addInfoButton(EnemiesSeen);
        glow.SetActive(false);
        ManagerGameFlow.getThis().changeState(E_BATTLE_ENEMIES_WAVE_INFO, null, region.Sku, level.Sku, shown.Sku, EnemiesSeen);
    }

    /// <summary>Below 0 while the level can be cleared at once, or could not be anyway.</summary>
    private double SecondsUntilInstant() =>
        IsInstantUnlocked && LimitationsManager.Instance.getTimeStampNextUse(SelectedDifficulty) is > 0 and var next ? next - TimeUtils.NowUTCDouble : -1;

    private void ShowFaces(TDifficultyLevel shown)
    {
        enemies.Node.DestroyChildren();
        foreach (var sku in LevelManager.Instance.getWaves(shown.Sku).SelectMany(static wave => wave.EnemiesSkus).Distinct().Take(MostFaces))
            if (CreatureManager.Instance.get(sku) is { } enemy) enemies.Node.Make<MapDetailFace>("UI/Screens/ScreenMapDetail Items/Face").Show(enemy);
    }
}

/// <summary>The small picture of somebody who waits in a level.</summary>
public sealed class MapDetailFace : Component
{
    [Part("Back")] private ImageView back = null!;
    [Part("Portrait")] private TextureView portrait = null!;

    public void Show(CreatureData creature)
    {
        back.Sprite = World.Current.Assets.Load<Sprite>("UI/Art/Frames/Round@" + creature.Element);
        portrait.Texture = creature.PortraitTexture;
    }
}
