using System.Globalization;
using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Presentation.BattleResults;

/// <summary>After a battle that was lost late: the player may pay to fight the same wave again. Its parameters are the ids of the team.</summary>
public sealed class PopupDefeatPrev : IPopup
{
    [Part("ButtonRetry")] private PushButton mGORetry = null!;
    [Part("ButtonContinue")] private PushButton mGOButtonContinue = null!;
    [Part("Amount")] private TextView amount = null!;
    [Part("LevelName")] private TextView mGOMapTitle = null!;

    private string mParams = "", mMapTitle = "";
    private bool mRetryAvailable;

    public override string NavBar => "PopupPointNavigationBar";
    public override INavBar.eItem[] NavBarComponents => [INavBar.eItem.E_CURRENCY_HARD];
    public override Action? BackCallback => Continue;

    public override void configure(string parameters)
    {
        mParams = parameters;
        mGORetry.Clicked += Retry;
        mGOButtonContinue.Clicked += Continue;
        if (Scene.Current is not { } battle) return;
        mMapTitle = battle.Mode.Content?.getLevel(battle.LevelSku)?.Name ?? "";
        mRetryAvailable = Scene.canReplay() && battle.CurrentSceneConfig is { Wave: > 0 };
        UIUtils.setUsable(mGORetry, mRetryAvailable);
    }

    public override void translate()
    {
        var texts = TranslationsManager.Instance;
        UIUtils.setText(mGOMapTitle, texts.get(mMapTitle));
        UIUtils.setText(amount,
            Scene.Current?.CurrentSceneConfig is { Wave: 0 }
                ? texts.get("TID_FREE")
                : PricesManager.Instance.hcLevelRetry.ToString(CultureInfo.InvariantCulture));
    }

    public override void forceClose() { }

    private void Retry()
    {
        UIUtils.setUsable(mGORetry, false);
        var price = new TRewardPack([new TSingleReward_HC(PricesManager.Instance.hcLevelRetry)]);
        price.spendWithConfirmationPopupAndPopupWhenNotEnough(TrackingStatesManager.eWhere.Retry_Battle, "Battle_Replay", Restart, Cancel, Cancel, Cancel);
    }

    private void Cancel() => UIUtils.setUsable(mGORetry, mRetryAvailable);

    /// <summary>The lost attempt ends without prizes, and another one begins.</summary>
    private void Restart()
    {
        UIUtils.setUsable(mGOButtonContinue, false);
        if (Scene.Current is not { CurrentSceneConfig: { } place } battle) return;
        // The wave that was lost is not over.
        battle.Mode.End(new BattleReport(place.Wave, false, null, mParams.Split(','), battle.DeadEnemies), null);
        battle.Mode.Begin(retry: true, () => ManagerGameFlow.getThis().changeState(E_PLAYING, close));
    }

    private void Continue()
    {
        if (!mGOButtonContinue.Interactable) return;
        UIUtils.setUsable(mGORetry, false);
        UIUtils.setUsable(mGOButtonContinue, false);
        ManagerGameFlow.getThis().changeState(E_FAILURE_NAV, close, mParams);
    }
}

/// <summary>What may help after a defeat: runes or a stronger creature.</summary>
public sealed class PopupDefeatAdvice : IPopup
{
    [Part("GoGlyphsButton")] private PushButton? runes = null;
    [Part("GoLevelUpButton")] private PushButton? upgrade = null;

    private static bool HasRunes => AvatarManager.Instance.IsFeatureObtained("runes");

    public override void configure(string parameters)
    {
        if (runes.Exists()) runes.Clicked += ToRunes;
        if (upgrade.Exists()) upgrade.Clicked += ToUpgrade;
    }

    /// <summary>Beginners have no runes yet: they are sent to their creatures, and told what helps there.</summary>
    public override void translate()
    {
        if (!runes.Exists() || HasRunes) return;
        UIUtils.setText(Owner.FindBelow("Advice"), TranslationsManager.Instance.get("TID_BATTLE_ADVICE_BEGINNER"));
        if (runes.Owner.GetBelow<TextView>().Exists(out var label)) UIUtils.setText(label, TranslationsManager.Instance.get("TID_BATTLE_ADVICE_CREATURES"));
        if (Owner.FindBelow("Sign").Exists(out var sign)) sign.Get<ImageView>()!.Sprite = World.Current.Assets.Load<Sprite>("UI/Art/Icons/Paw");
    }

    public override void forceClose()
    {
        ManagerGameFlow.getThis().changeState(E_FAILURE_NAV);
        close();
    }

    private static void ToRunes()
    {
        if (!HasRunes || !Tutorial.TutorialManager.Instance.IsGroupComplete("triggered_tuto_runes")) ManagerGameFlow.getThis().changeState(E_CHARACTER_MANAGEMENT);
        else if (Scene.Current is { SelectedAllies: [var first, ..] }) ManagerGameFlow.getThis().changeState(E_CHARACTER_MANAGEMENT_RUNES, null, first);
    }

    /// <summary>The first of the team that can still grow. Without one, the next star of the first.</summary>
    private static void ToUpgrade()
    {
        if (Scene.Current is not { SelectedAllies: [var first, ..] team }) return;
        var next = team.Find(static id => CreatureManager.Instance.get(id) is { IsMaxLevel: false }) ?? first + ",toRankUp";
        ManagerGameFlow.getThis().changeState(E_GOD_ALTAR, null, next);
    }
}
