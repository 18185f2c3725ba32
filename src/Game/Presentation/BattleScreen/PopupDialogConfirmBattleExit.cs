using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Presentation.BattleScreen;

/// <summary>Asks whether the player gives the battle up. Its parameters are where he wants to go: what to show there, the state, and for dungeons the page.</summary>
public sealed class PopupDialogConfirmBattleExit : IPopup
{
    private static readonly ManagerGameFlow.eGameState[] Places = [E_MAP_DETAIL, E_SD_MAP_DETAIL, E_CITY_BUILDING, E_ARENA, E_GUILDS_MAIN];

    [Part("Body")] private TextView? mBody = null;
    [Part("ButtonYes")] private PushButton? yesButton = null;
    [Part("ButtonNo")] private PushButton? noButton = null;

    private string mSku = "", mSpecialDungeonDetailPrefab = "";
    private ManagerGameFlow.eGameState mToGameState = E_PLAYING;

    public override Action? BackCallback => __no;

    public override void configure(string parameters)
    {
        if (yesButton.Exists()) yesButton.Clicked += __yes;
        if (noButton.Exists()) noButton.Clicked += __no;
        if (parameters.Split(',') is not [var sku, var place, ..] pieces) return;
        (mSku, mSpecialDungeonDetailPrefab) = (sku, pieces.ElementAtOrDefault(2) ?? "");
        mToGameState = Array.Find(Places, state => state.ToString() == place) is var found && found != default ? found : E_PLAYING;
    }

    public override void translate() =>
        UIUtils.setText(mBody, TranslationsManager.Instance.get(Scene.Current is { IsRaidsBattleTest: true } or { IsPVPAutoBattle: true } ? "TID_EXIT_BATTLE_BODY_TEST" : "TID_EXIT_BATTLE_BODY"));

    /// <summary>A question wants an answer.</summary>
    public override void forceClose() { }

    private void __no()
    {
        PhotoModeManager.SetPhotoPausedMode(false);
        ManagerGameFlow.getThis().changeState(E_PLAYING);
        close();
    }

    /// <summary>The server hears that the battle is lost.</summary>
    private void __yes()
    {
        PhotoModeManager.SetPhotoPausedMode(false);
        var flow = ManagerGameFlow.getThis();
        if (Scene.Current is not { CurrentSceneConfig: { } place, DifficultyLevelSku: var sku } battle) Leave();
        else if (LevelManager.Instance.getRegionWithDifficultyLevel(sku) is not null) flow.addActionDungeonEnd(sku, place.Wave + 1, false, battle.SelectedAllies, Leave, battle.DeadEnemies);
        else if (SpecialDungeonManager.Instance.getRegionWithDifficultyLevel(sku) is not null && !SpecialDungeonManager.Instance.isToE(sku)) flow.addActionDungeonSpecialEnd(sku, place.Wave + 1, false, null, battle.SelectedAllies, Leave, battle.DeadEnemies);
        else Leave();
    }

    private void Leave()
    {
        ManagerGameFlow.getThis().changeState(mToGameState, null, mSku, mSpecialDungeonDetailPrefab);
        close();
    }
}
