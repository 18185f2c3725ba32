using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Presentation.BattleResults;

/// <summary>Where the player goes from here.</summary>
public sealed partial class PopupVictoryDefeatNavNew
{
    [Part("ButtonHome")] private PushButton? mButtonHome = null;
    [Part("ButtonMap")] private PushButton? mButtonMap = null;
    [Part("ButtonWorldMap")] private PushButton? mButtonWorldMap = null;
    [Part("ButtonNext")] private PriceButton? mButtonNext = null;
    [Part("ButtonPlay")] private PriceButton? mButtonPlay = null;
    [Part("ButtonFastBattle")] private PushButton? mButtonFastBattle = null;
    [Part("FastBattleCheck")] private SceneObject? mGOFastBattleCheckEnabled = null;
    [Part("FastBattleStatus")] private TextView? mFastBattleStatusText = null;

    /// <summary>The last level of a region was won for the first time.</summary>
    private bool __isFirstTimeCompletingEasyRegion => content is LevelManager && mCurrentDifficultyLevel is { } played
        && !PersistenceManager.Instance.CurrentRegionComplete && IsPlayed(played.Sku) && mCurrentLevel is { NextLevel: "" };

    private void ConfigureButtons()
    {
        Listen(mButtonHome, () => Leave(E_CITY_BUILDING));
        Listen(mButtonMap, ToMap);
        Listen(mButtonWorldMap, () => Leave(E_MAP));
        Listen(mButtonFastBattle, ToggleFastBattle);
        var done = __isFirstTimeCompletingEasyRegion;
        Show(mButtonWorldMap, done || mNextDifficultyLevel is null);
        Offer(mButtonNext, done ? null : mNextDifficultyLevel, Next);
        Offer(mButtonPlay, CanRetry() ? mCurrentDifficultyLevel : null, Retry);
        if (mButtonPlay.Exists() && mButtonNext.Exists() && !mButtonNext.Owner.ActiveSelf) mButtonPlay.MakeMain();
    }

    private void TranslateButtons()
    {
        var fast = PersistenceManager.Instance.FastBattle;
        if (mGOFastBattleCheckEnabled.Exists()) mGOFastBattleCheckEnabled.SetActive(fast);
        UIUtils.setText(mFastBattleStatusText, TranslationsManager.Instance.get(fast ? "TID_ENABLED" : "TID_DISABLED"));
    }

    private void ToggleFastBattle()
    {
        PersistenceManager.Instance.FastBattle ^= true;
        TranslateButtons();
    }

    /// <summary>The Endless Stair goes on, but never back.</summary>
    private bool CanRetry() => mCurrentLevel?.Sku.StartsWith("toe_level", StringComparison.Ordinal) == false;

    private void ToMap()
    {
        if (mCurrentLevel is null || content?.getRegion(mCurrentLevel.Region) is not { } region) Leave(E_MAP);
        else if (content is LevelManager) Leave(E_MAP_DETAIL, region.Sku);
        else Leave(E_SD_MAP_DETAIL, region.Sku, region.PrefabDetail);
    }

    private void Next() => Fight(mNextLevel, mNextDifficultyLevel, retry: false);
    private void Retry() => Fight(mCurrentLevel, mCurrentDifficultyLevel, retry: true);

    /// <summary>At once with the same team, or by way of choosing one.</summary>
    private void Fight(DungeonContent.TLevel? level, DungeonContent.TDifficultyLevel? difficulty, bool retry)
    {
        if (level is null || difficulty is null) return;
        RewardsParser.getRewards(difficulty.Price).checkWithPopupWhenNotEnough(difficulty.Sku, null, () =>
            Leave(E_TEAM_SELECTION, level.Sku, difficulty.Sku, bool.TrueString, difficulty.UseEnemyAvatar ? bool.TrueString : bool.FalseString, retry ? "" : nameof(TeamsManager.eTeam.E_PREVIOUS_TEAM)), null);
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

    private static void Show(PushButton? button, bool shown)
    {
        if (button.Exists()) button.Owner.SetActive(shown);
    }
}

/// <summary>A button that says what pressing it costs.</summary>
public sealed class PriceButton : Component
{
    [Part("Price")] private TextView? price = null;
    [Part("PriceIcon")] private SceneObject? icon = null;

    /// <summary>What most players will want to press.</summary>
    public void MakeMain()
    {
        if (Get<ImageView>().Exists(out var face) && World.Current.Assets.Load<Sprite>("UI/Art/Frames/Button@gold").Exists(out var gold)) face.Sprite = gold;
    }

    public void setUp(string rewards, Action press)
    {
        if (RewardsParser.getRewards(rewards).getRewardAt(0) is { } first)
        {
            UIUtils.setText(price, first.Amount.ToString(System.Globalization.CultureInfo.InvariantCulture));
            if (icon.Exists()) first.loadIconInGO(icon);
        }
        if (Get<PushButton>().Exists(out var button)) button.Clicked += press;
    }
}
