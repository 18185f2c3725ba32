using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Presentation.BattleScreen;

/// <summary>
/// Asks whether the player gives the battle up. Its parameters are where he wants to go: what to show there, the state, and for dungeons the page.
/// </summary>
public sealed class PopupDialogConfirmBattleExit : IPopup
{
    private static readonly ManagerGameFlow.eGameState[] Places = [E_MAP_DETAIL, E_SD_MAP_DETAIL, E_CITY_BUILDING, E_ARENA, E_GUILDS_MAIN];

    [Part("Body")] private TextView mBody = null!;

    private string mSku = "", mSpecialDungeonDetailPrefab = "";
    private ManagerGameFlow.eGameState mToGameState = E_PLAYING;

    public override Action? BackCallback => __no;

    public override void configure(string parameters)
    {
        if (parameters.Split(',') is not [var sku, var place, ..] pieces) return;
        (mSku, mSpecialDungeonDetailPrefab) = (sku, pieces.ElementAtOrDefault(2) ?? "");
        mToGameState = Array.Find(Places, state => state.ToString() == place) is var found && found != default ? found : E_PLAYING;
    }

    public override void translate() =>
        UIUtils.setText(mBody, TranslationsManager.Instance.get(Scene.Current?.Mode switch
        {
            { IsRehearsal: true } => "TID_EXIT_BATTLE_BODY_TEST",
            Battle.Modes.RaidMode => "TID_EXIT_BATTLE_BODY_RAID",
            Battle.Modes.ArenaMode => "TID_EXIT_BATTLE_BODY_CONTEST",
            _ => "TID_EXIT_BATTLE_BODY",
        }));

    /// <summary>A question wants an answer.</summary>
    public override void forceClose() { }

    [Tap("ButtonNo")]
    private void __no()
    {
        PhotoModeManager.SetPhotoPausedMode(false);
        ManagerGameFlow.getThis().changeState(E_PLAYING);
        close();
    }

    /// <summary>The server hears that the battle is lost. If it was decided behind the question, the result comes, which everybody learns from.</summary>
    [Tap("ButtonYes")]
    private void __yes()
    {
        if (Scene.Current is { IsDecided: true })
        {
            __no();
            return;
        }
        PhotoModeManager.SetPhotoPausedMode(false);
        if (Scene.Current is { CurrentSceneConfig: not null, IsSettled: false } battle) battle.Mode.Flee(battle, Leave);
        else Leave();
    }

    private void Leave()
    {
        ManagerGameFlow.getThis().changeState(mToGameState, null, mSku, mSpecialDungeonDetailPrefab);
        close();
    }
}
