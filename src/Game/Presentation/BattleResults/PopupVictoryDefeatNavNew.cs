using System.Globalization;
using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Presentation.BattleResults;

/// <summary>The end of a battle in the campaign and in dungeons: what everybody has won and done.
/// Its parameters are the ids of the player's creatures, with ":victory" or ":defeat" behind them.</summary>
public sealed partial class PopupVictoryDefeatNavNew : IPopup
{
    /// <summary>More runes than this are shown by their rarity.</summary>
    public const int MINRUNESTOGROUP = 2;

    /// <summary>The last levels of the tower come again and again.</summary>
    private const int TowerLevels = 3;

    [Part("Body")] private SceneObject body = null!;
    [Part("LevelInfo")] private DifficultyFlag mLevelFlag = null!;
    [Part("LevelNumber")] private TextView mLevelNumber = null!;
    [Part("LevelName")] private TextView mGOLevelName = null!;
    [Part("BattleTimer")] private ScreenUIBattleTimer mGOBattleTimer = null!;
    [Part("BattleTimerBest")] private ScreenUIBattleTimer mGOBattleTimerBest = null!;
    [Part("BattleStats")] private PopupNavNewCreaturesBattleStats mCreaturesBattleStats = null!;
    [Part("LootLayout")] private RewardPanel mGOLootLayout = null!;

    private readonly TRewardPack mRewardsToProcess = new();
    private float avatarXPBefore;
    private TRewardPack mRewards = new();
    private string[] mCreatureIds = [];
    private int mAvatarLastLevel;
    private ResultMoment? moment;
    private bool mAvatarLevelUp, mProcessingRewards, mServerDone;

    private BattleMode? mode;
    private DungeonContent? content;
    private DungeonContent.TLevel? mCurrentLevel, mNextLevel;
    private DungeonContent.TDifficultyLevel? mCurrentDifficultyLevel, mNextDifficultyLevel;

    public bool IsVictory { get; private set; }

    /// <summary>Whoever fights on has seen them.</summary>
    public static void CloseAll()
    {
        foreach (var name in (ReadOnlySpan<string>)["VictoryNavNew", "DefeatNavNew"]) PopupManager.Instance.close(name);
    }

    /// <summary>Everything that was won, for those who want to sell some of it.</summary>
    public string Rewards => mRewards.ToText();

    /// <summary>The difficulty level whose battle one press begins, without a choice of the team; empty if there is none.</summary>
    public string GoesOnTo => IsVictory && body.ActiveSelf && PersistenceManager.Instance.FastBattle ? mNextDifficultyLevel?.Sku ?? "" : "";

    public TRewardPack? PricePerLevel => mCurrentDifficultyLevel is { } played ? RewardsParser.getRewards(played.Price) : null;

    /// <summary>Nobody leaves by accident; the key goes on with what is still to be shown.</summary>
    public override Action? BackCallback => ResultMoment.BackOf(this, () => mProcessingRewards = true);

    /// <summary>A whole region is worth more than a victory.</summary>
    private string Outcome => __isFirstTimeCompletingEasyRegion && content!.getRegion(mCurrentLevel!.Region) is { } region
        ? TranslationsManager.Instance.get("TID_REGION_AWAKE", TranslationsManager.Instance.get(region.Name))
        : TranslationsManager.Instance.get(IsVictory ? "TID_BATTLE_WON" : "TID_BATTLE_LOST");

    private bool HasNews => mAvatarLevelUp || mRewardsToProcess.getCreatureIDs().Count > 0;

    private bool IsEndless => mode is { IsEndless: true };

    public override void configure(string parameters)
    {
        var pieces = parameters.Split(':');
        mCreatureIds = pieces[0].Split(',', StringSplitOptions.RemoveEmptyEntries);
        IsVictory = Array.Find(pieces, static piece => piece is "victory" or "defeat") == "victory";
        if (Scene.Current is not { } battle) return;

        mode = battle.Mode;
        content = mode.Content;
        mCurrentLevel = content?.getLevel(battle.LevelSku);
        mCurrentDifficultyLevel = content?.getDifficultyLevel(battle.DifficultyLevelSku);
        // Switched off, the rows neither count nor make their pictures before they are seen.
        mCreaturesBattleStats.Owner.SetActive(false);
        var outcome = battle.Settle(IsVictory);
        (IsVictory, mRewards, avatarXPBefore, mAvatarLastLevel) = (outcome.IsVictory, outcome.Rewards, outcome.AvatarXP, outcome.AvatarLevel);
        outcome.WhenTold(__serverDone);
        for (var i = 0; i < mRewards.Count; i++)
            if (mRewards.getRewardAt(i) is TSingleReward_Creature or TSingleReward_Rune) mRewardsToProcess.addReward(mRewards.getRewardAt(i));
        mProcessingRewards = true;
        FindNextLevel();
        ConfigureButtons();
        ShowTimes(battle);
        moment = ResultMoment.Begin(this, body, IsVictory, Outcome);
        moment.HasNews = () => HasNews;
        if (!IsVictory) DefeatAdvices.Check(this, battle.DifficultyLevelSku, moment);
        mCreaturesBattleStats.Owner.SetActive(true);
    }

    public override void translate()
    {
        mCreaturesBattleStats.translate();
        if (Owner.FindBelow("Ribbon").Exists(out var ribbon)) UIUtils.setText(ribbon.FindBelow("Title"), Outcome);
        TranslateButtons();
    }

    public override void forceClose() { }

    /// <summary>The player has sold some runes of the loot; their ids.</summary>
    public void rechargeRewards(IEnumerable<string> soldRuneIds)
    {
        foreach (var id in soldRuneIds) mRewards.removeRunesRewardById(int.Parse(id, CultureInfo.InvariantCulture));
        ShowLoot();
    }

    public void avatarLevelUp() => mAvatarLevelUp = true;

    /// <summary>One thing after the other: each opens a popup above this one.</summary>
    public override void update()
    {
        // Who speaks is heard out.
        if (!TutorialDialog.Open.Exists() && mServerDone && (mAvatarLevelUp || mProcessingRewards) && !moment.Exists()
            && ManagerGameFlow.getThis().CanChangeState && UIManager.Instance.isPopupOnTop(Owner)) __nextReward();
    }

    private void __serverDone()
    {
        if (!this.Exists()) return;
        mServerDone = true;
        __setLevelInfo();
        mRewards.getXPReward(out var xpPerCreature, out var xpPerAvatar, mCreatureIds.Length + 1);
        mCreaturesBattleStats.setUp(this, avatarXPBefore, xpPerAvatar, xpPerCreature, mCreatureIds);
        // The prizes alone may have brought a level.
        if (AvatarManager.Instance.Level > mAvatarLastLevel) avatarLevelUp();
        ShowLoot();
    }

    private void ShowLoot()
    {
        var loot = mRewards.getCloned();
        loot.removeByRewardType(TSingleReward.eRewardType.xp);
        loot.removeByRewardType(TSingleReward.eRewardType.xpAvatar);
        if (loot.Rewards.OfType<TSingleReward_Rune>().Count() > MINRUNESTOGROUP) loot.joinRewardsRuneTypes();
        // All of a rarity may be sold.
        mGOLootLayout.show(new TRewardPack(loot.Rewards.Where(static reward => reward is not TSingleReward_MultiRune { Amount: 0 })));
    }

    private void __setLevelInfo()
    {
        if (content is null || mCurrentLevel is not { } level || mCurrentDifficultyLevel is not { } difficulty) return;
        mLevelFlag.setUp(content, difficulty.Sku);
        UIUtils.setText(mLevelNumber, mode!.LevelNumber.ToString(CultureInfo.InvariantCulture));
        UIUtils.setText(mGOLevelName, TranslationsManager.Instance.get(content.getRegion(level.Region)?.Name ?? ""));
    }

    /// <summary>The same difficulty of the level behind this one, once this one is won. Only in regions that are offered.</summary>
    private void FindNextLevel()
    {
        if (content is null || mCurrentLevel is not { } level || mCurrentDifficultyLevel is not { } played) return;
        // The map shows what comes next.
        if (IsVictory)
            LevelManager.Instance.setLastPlayed(content is SpecialDungeonManager dungeons
                ? dungeons.getNextLevel(level)
                : LevelManager.Instance.getNextLevel(level.Sku, played.Sku));
        // Who has fallen on a step of the tower still stands before it.
        if (content.getRegion(level.Region) is not { Enabled: true } || IsEndless && !IsVictory) return;
        mNextLevel = content.getLevel(level.NextLevel);
        if (IsEndless && (mNextLevel is null || content.playedLevelNumber(mNextLevel.Sku) >= TowerLevels)) mNextLevel = level;
        if (mNextLevel is null || !LevelManager.Instance.getPlayed(played.Sku)) return;
        var rank = Math.Max(0, Array.IndexOf(level.DifficultyLevels, played.Sku));
        mNextDifficultyLevel = content.getDifficultyLevel(mNextLevel.DifficultyLevels.ElementAtOrDefault(rank));
    }

    private void ShowTimes(Scene battle)
    {
        var timed = ScreenUIBattleTimer.canShowTimers(battle);
        Write(mGOBattleTimer, battle.Timer.Seconds);
        Write(mGOBattleTimerBest, World.Current.Preferences.GetFloat("BestTimeAt_" + battle.DifficultyLevelSku));

        void Write(ScreenUIBattleTimer? timer, float seconds)
        {
            if (!timer.Exists()) return;
            timer.Owner.SetActive(timed && seconds > 0);
            timer.TimerSet(seconds);
        }
    }

    private void __nextReward()
    {
        var flow = ManagerGameFlow.getThis();
        if (mAvatarLevelUp)
        {
            if (mAvatarLastLevel >= AvatarManager.Instance.Level) mAvatarLevelUp = false;
            else
            {
                var origin = IsVictory ? PopupAvatarLevelUp.eComesFrom.E_VICTORY : PopupAvatarLevelUp.eComesFrom.E_DEFEAT;
                if (flow.surprise(E_AVATAR_LEVEL_UP, string.Create(CultureInfo.InvariantCulture, $"{origin},{mAvatarLastLevel + 1}")))
                    mAvatarLastLevel++;
            }
            return;
        }
        if (mRewardsToProcess.getRewardAt(0) is not { } next)
        {
            mProcessingRewards = false;
            return;
        }
        mRewardsToProcess.removeAt(0);
        if (next is TSingleReward_Creature creature && CreatureManager.Instance.existsInBase(creature.Sku))
            flow.surprise(E_NEW_CREATURE, creature.Sku + "," + string.Join(',', mCreatureIds));
    }
}
