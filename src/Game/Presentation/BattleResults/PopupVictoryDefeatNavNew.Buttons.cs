using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Presentation.BattleResults;

/// <summary>Where the player goes from here.</summary>
public sealed partial class PopupVictoryDefeatNavNew
{
    private const string FastBattle = "FastBattle";

    [Part("InfoText")] private SceneObject mGOInfoText = null!;
    [Part("Energy")] private SceneObject mEnergy = null!;
    [Part("ButtonHome")] private PushButton mButtonHome = null!;
    [Part("ButtonMap")] private PushButton mButtonMap = null!;
    [Part("ButtonWorldMap")] private PushButton mButtonWorldMap = null!;
    [Part("WorldMapWord")] private PushButton mWorldMapWord = null!;
    [Part("ButtonInbox")] private PushButton mButtonInbox = null!;
    [Part("ButtonBubbles")] private PushButton mButtonBubbles = null!;
    [Part("ButtonNext")] private PriceButton mButtonNext = null!;
    [Part("ButtonPlay")] private PriceButton mButtonPlay = null!;
    [Part("ButtonFastBattle")] private PushButton mButtonFastBattle = null!;
    [Part("FastBattleCheck")] private SceneObject mGOFastBattleCheckEnabled = null!;
    [Part("FastBattleStatus")] private TextView mFastBattleStatusText = null!;
    [Part("ButtonInfo")] private PushButton mButtonInfo = null!;
    [Part("InfoGlow")] private SceneObject mGOInfoGlowHighlightedHolder = null!;
    [Part("TooltipAnchor")] private SceneObject mGOTooltipAnchor = null!;

    /// <summary>The last level of a region was won for the first time.</summary>
    private bool __isFirstTimeCompletingEasyRegion => content is LevelManager && mCurrentDifficultyLevel is { } played
        && !PersistenceManager.Instance.CurrentRegionComplete && LevelManager.Instance.getPlayed(played.Sku) && mCurrentLevel is { NextLevel: "" };

    /// <summary>Where the level is still open; the campaign always is.</summary>
    private DungeonContent.TRegion? OpenRegion => mCurrentLevel is not { } level ? null
        : content is SpecialDungeonManager dungeons ? dungeons.getUnlockedRegionWithLevel(level.Sku) : content?.getRegionWithLevel(level.Sku);

    /// <summary>The tower never leads back, and a dungeon of the day is won once.</summary>
    private bool CanRetry => OpenRegion is { } region && !(IsVictory && (IsEndless || region.IsWonOnce));

    private void ConfigureButtons()
    {
        Listen(mButtonHome, () => Leave(E_CITY_BUILDING));
        Listen(mButtonMap, ToMap);
        Listen(mButtonWorldMap, () => Leave(E_MAP));
        Listen(mWorldMapWord, () => Leave(E_MAP));
        Listen(mButtonFastBattle, ToggleFastBattle);
        // Beginners choose their team every time.
        UIUtils.setUsable(mButtonFastBattle, Tutorial.TutorialManager.Instance.IsMainTutorialComplete());
        Listen(mButtonInbox, static () => ManagerGameFlow.getThis().changeState(E_INBOX));
        Listen(mButtonInfo, () =>
        {
            if (PersistenceManager.Instance.FastBattle) PersistenceManager.Instance.addInfoButton(FastBattle);
            ShowInfoGlow();
        });
        Show(mButtonWorldMap, __isFirstTimeCompletingEasyRegion || mNextDifficultyLevel is null, badge: __isFirstTimeCompletingEasyRegion);
        // Gold is the way on, and that is where the next region opens.
        mWorldMapWord.Owner.SetActive(__isFirstTimeCompletingEasyRegion);
        if (__isFirstTimeCompletingEasyRegion && mButtonWorldMap.Get<ImageView>().Exists(out var face))
            face.Sprite = World.Current.Assets.Load<Sprite>("UI/Art/Frames/Round@gold");
        OfferBattles();
        Show(mButtonInbox, IsPaidByLetters(), badge: false);
        ConfigureBubbles();
        ShowCurrency();
    }

    /// <summary>Again when a place has closed or begun anew behind the player.</summary>
    public void OfferBattles()
    {
        Offer(mButtonNext, __isFirstTimeCompletingEasyRegion || !IsEnabled(mNextLevel) ? null : mNextDifficultyLevel, Next);
        Offer(mButtonPlay, CanRetry && IsEnabled(mCurrentLevel) ? mCurrentDifficultyLevel : null, Retry);
        if (!mButtonNext.Owner.ActiveSelf && !__isFirstTimeCompletingEasyRegion) mButtonPlay.MakeMain();
        mGOInfoText.SetActive(content is SpecialDungeonManager && OpenRegion is null);

        bool IsEnabled(DungeonContent.TLevel? level) =>
            OpenRegion is not null && (content is not SpecialDungeonManager dungeons || level is not null && dungeons.levelIsEnabled(level));
    }

    private void TranslateButtons()
    {
        var (fast, texts) = (PersistenceManager.Instance.FastBattle, TranslationsManager.Instance);
        mGOFastBattleCheckEnabled.SetActive(fast);
        UIUtils.setText(mFastBattleStatusText, texts.get(fast ? "TID_ENABLED" : "TID_DISABLED"));
        ShowInfoGlow();
        TooltipManager.Instance.remove(mButtonInfo.Owner);
        TooltipManager.Instance.add(mButtonInfo.Owner, mGOTooltipAnchor,
            TooltipManager.eAnchorType.E_CENTER, TooltipManager.eTooltipType.GLYPH_BONUS, default(Vector3),
            texts.get("TID_FAST_BATTLE_MODE"), texts.get("TID_FAST_BATTLE_DESC"), "-1");
    }

    private void ShowInfoGlow() =>
        mGOInfoGlowHighlightedHolder.SetActive(PersistenceManager.Instance is { FastBattle: true } stored && stored.InfoButtons?.Contains(FastBattle) != true);

    private void ToggleFastBattle()
    {
        PersistenceManager.Instance.FastBattle ^= true;
        TranslateButtons();
    }

    private void ConfigureBubbles()
    {
        var active = MissionsManager.Instance.getCurrentBubbleChapterSku().Length > 0 || MissionsManager.Instance.areBubbleNotifications();
        mButtonBubbles.Owner.GetOrAdd<UIImageModifier>()
            .SetState(active ? UIImageModifier.EImageState.E_IMAGE_NORMAL : UIImageModifier.EImageState.E_IMAGE_DISABLED, false, false);
        mButtonBubbles.Clicked += active ? () => Leave(E_BUBBLES_TASKS) : static () => UIUtils.showFeedbackText("TID_BUBBLES_TASK_OVER");
    }

    /// <summary>The player can't pay for another try, but gifts in the inbox would.</summary>
    private bool IsPaidByLetters()
    {
        if (PricePerLevel is not { } price || price.hasEnough()) return false;
        price.joinRewards();
        var gifts = InboxManager.Instance.getTray(InboxManager.eInboxCategory.E_GIFT);
        for (var i = 0; i < gifts?.Count; i++)
        {
            if (gifts.getAt(i) is not { Expired: false } letter) continue;
            for (var k = 0; k < price.Count; k++)
                if (price.getRewardAt(k) is { } part && part.Type == letter.RewardType) part.Amount = Math.Max(0, part.Amount - letter.Amount);
        }
        return price.hasEnough();
    }

    /// <summary>What the player has of the good that pays for the level.</summary>
    private void ShowCurrency()
    {
        if (PricePerLevel?.getRewardAt(0) is not CurrencyReward price || Currency.get2DAssetNoTouchable(price.CurrencyType) is not { Length: > 0 } path) return;
        mEnergy.Node.Make(path);
    }

    private void ToMap()
    {
        if (mode?.Home is { } home) Leave(home.State, home.Name, home.Parameters);
        else Leave(E_MAP);
    }

    private void Next()
    {
        if (mNextLevel is not { } level || mNextDifficultyLevel is not { } difficulty || !LevelEntrance.IsStillOpen(difficulty.Sku)) return;
        LevelEntrance.RememberWhetherWon(difficulty.Sku);
        RewardsParser.getRewards(difficulty.Price).checkWithPopupWhenNotEnough(difficulty.Sku, null, () =>
        {
            if (!LimitationsManager.Instance.isFreeUnderLimit(0)) ConfirmBattle(level, difficulty);
            else if (!PersistenceManager.Instance.FastBattle) ChooseTeam();
            else
            {
                TeamsManager.Instance.loadTeamByDifficultyLevelSku(difficulty.Sku, TeamsManager.eTeam.E_SAVE_PREVIOUS_TEAM);
                var ready = TeamsManager.Instance.getValidIDs().Count;
                if (ready >= difficulty.Allies) PlayNext();
                else if (ready == 0) ChooseTeam();
                else ManagerGameFlow.getThis().openConfirmPopup(PlayNext, ChooseTeam, "TID_CONFIRM_MISSING_CREATURES", "TID_CONFIRM_MISSING_CREATURES_TITLE");
            }
        }, null);

        void ChooseTeam() => this.ChooseTeam(level, difficulty, nameof(TeamsManager.eTeam.E_PREVIOUS_TEAM));

        void PlayNext() => Play(level, difficulty, again: false);
    }

    private void Retry()
    {
        if (mCurrentLevel is not { } level || mCurrentDifficultyLevel is not { } difficulty || !LevelEntrance.IsStillOpen(difficulty.Sku)) return;
        LevelEntrance.RememberWhetherWon(difficulty.Sku);
        if (PersistenceManager.Instance.FastBattle && LimitationsManager.Instance.isFreeUnderLimit(0)) Play(level, difficulty, again: true);
        else RewardsParser.getRewards(difficulty.Price).checkWithPopupWhenNotEnough(level.Sku, null, () =>
        {
            if (!LimitationsManager.Instance.isFreeUnderLimit(0)) ConfirmBattle(level, difficulty);
            else ChooseTeam(level, difficulty, "");
        }, null);
    }

    private void ChooseTeam(DungeonContent.TLevel level, DungeonContent.TDifficultyLevel difficulty, string team) =>
        Leave(E_TEAM_SELECTION, level.Sku, difficulty.Sku, bool.TrueString, difficulty.UseEnemyAvatar.ToString(), team);

    /// <summary>The same team again, at once.</summary>
    private void Play(DungeonContent.TLevel level, DungeonContent.TDifficultyLevel difficulty, bool again)
    {
        if (Scene.Current is { } battle)
            LevelEntrance.Fight(level.Sku, difficulty.Sku, battle.SelectedAllies, battle.AllyAvatar != null, battle.EnemyAvatar != null, again, close);
    }

    /// <summary>What falls in the battle could not be kept: the player is asked first.</summary>
    private void ConfirmBattle(DungeonContent.TLevel level, DungeonContent.TDifficultyLevel difficulty)
    {
        if (content?.getRegion(level.Region) is { } region)
            ManagerGameFlow.getThis().changeState(content is LevelManager ? E_BATTLE_CONFIRMATION : E_BATTLE_SD_CONFIRMATION,
                null, difficulty.Sku, level.Sku, region.Sku);
    }

    private void Leave(ManagerGameFlow.eGameState state, params string[] parameters) => ManagerGameFlow.getThis().changeState(state, close, parameters);

    private static void Offer(PriceButton? button, DungeonContent.TDifficultyLevel? difficulty, Action press)
    {
        if (!button.Exists()) return;
        button.Owner.SetActive(difficulty is not null);
        if (difficulty is not null) button.setUp(difficulty.Price, press);
    }

    private static void Listen(PushButton? button, Action press)
    {
        if (button.Exists()) button.Clicked += press;
    }

    private static void Show(PushButton? button, bool shown, bool badge)
    {
        if (!button.Exists()) return;
        button.Owner.SetActive(shown);
        if (badge)
            GameNotificationsManager.Instance.addNotification(GameNotificationsManager.eNotificationType.NONE,
                button.Owner.FindBelow("notificationParent"), static () => true, null, GameNotificationsManager.NotificationGlobeType.RED);
    }
}
