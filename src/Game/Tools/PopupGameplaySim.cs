using System.Globalization;
using Stonewake.Engine.Ui;

namespace Stonewake.Game.Tools;

/// <summary>Any team against any other in any level, or many battles of one creature in a row.</summary>
public sealed class PopupGameplaySim : PopupInGameEditor
{
    public enum eMode { E_SINGLE_BATTLE, E_MULTIPLE_BATTLES }

    private const string Place = "Tab1", UsualEnemy = "creature_0024";

    [Part("Play")] private PushButton mGOPlay = null!;
    [Part("Common")] private PushButton common = null!;
    [Part("Allies")] private PushButton allies = null!;
    [Part("Enemies")] private PushButton mGOEnemiesButton = null!;
    [Part("Series")] private PushButton series = null!;
    [Part("Summary")] private TextView summary = null!;

    private TabLevelConfiguration mGOTabLevelConfig = null!;
    private TabCreatureSelection mGOTabAllies = null!;

    /// <summary>None for many battles: they are always fought against the same one.</summary>
    private TabCreatureSelection? mGOTabEnemies;
    private eMode mMode;

    public override void configure(string parameters)
    {
        base.configure(parameters);
        mMode = parameters == nameof(eMode.E_MULTIPLE_BATTLES) ? eMode.E_MULTIPLE_BATTLES : eMode.E_SINGLE_BATTLE;
        mGOTabLevelConfig = Add<TabLevelConfiguration>("LevelConfiguration", "LevelConfiguration", mMode);
        mGOTabAllies = Add<TabCreatureSelection>("Allies", "CreatureSelection", eMode.E_SINGLE_BATTLE);
        mGOTabAllies.setAsEnemy(false);
        if (mMode == eMode.E_SINGLE_BATTLE)
        {
            mGOTabEnemies = Add<TabCreatureSelection>("Enemies", "CreatureSelection", mMode);
            mGOTabEnemies.setAsEnemy(true);
        }
        else mGOTabAllies.setMaxAmount(1);
        mGOEnemiesButton.Interactable = mMode == eMode.E_SINGLE_BATTLE;
        UIUtils.setText(series.Owner.FindBelow("Text"), mMode == eMode.E_SINGLE_BATTLE ? "Many battles" : "One battle");
        setTitle("Simulator");
        Show(0);
    }

    public override void update()
    {
        base.update();
        mGOPlay.Interactable = mGOTabLevelConfig.Done && mGOTabAllies.Done && (!mGOTabEnemies.Exists() || mGOTabEnemies.Done);
        var enemies = mGOTabEnemies.Exists(out var tab) ? tab.Avatars.Count : 1;
        UIUtils.setText(summary, string.Create(CultureInfo.InvariantCulture, $"{mGOTabAllies.Avatars.Count} against {enemies} in {mGOTabLevelConfig.LevelSku}"));
    }

    [Tap("Common")] private void ShowLevel() => Show(0);
    [Tap("Allies")] private void ShowAllies() => Show(1);
    [Tap("Enemies")] private void ShowEnemies() => Show(2);

    [Tap("Series")]
    private void ChangeMode()
    {
        PopupManager.Instance.close(Owner);
        PopupManager.Instance.open<PopupGameplaySim>((mMode == eMode.E_SINGLE_BATTLE ? eMode.E_MULTIPLE_BATTLES : eMode.E_SINGLE_BATTLE).ToString(), UIManager.eUILayer.E_DEBUG_UI);
    }

    [Tap("Play")]
    private void play()
    {
        var (place, team, loader) = (mGOTabLevelConfig, mGOTabAllies.Avatars, Simulation.Enter());
        if (mGOTabEnemies.Exists(out var enemies)) loader.loadScenario(place.LevelSku, place.DifficultyLevelSku, team, enemies.UseAvatar, enemies: enemies.Enemies);
        else
        {
            var results = PopupManager.Instance.open<PopupGameplaySimResult>(layer: UIManager.eUILayer.E_DEBUG_UI);
            var battles = new SceneSimulationData(place.Iterations);
            battles.Fought += results.addResult;
            loader.loadScenarioSimulator(place.LevelSku, LevelManager.Instance.addFakeDifficultyLevelForSimulation(avatars: false, UsualEnemy), team, enemyAvatar: false, battles);
        }
        base.close();
    }

    /// <summary>Nobody is left before a battle that is over.</summary>
    public override void close()
    {
        if (Scene.Current is not { CurrentState: Scene.eGameState.E_IDLE } || Simulation.Leave()) base.close();
    }

    private void Show(int tab)
    {
        showTab(Place, tab);
        foreach (var (index, button) in new[] { common, allies, mGOEnemiesButton }.Index()) UIUtils.enableButton(button.Owner, index == tab);
    }

    private T Add<T>(string name, string path, eMode mode) where T : ITab => addTab(Place, name, path, mode.ToString())!.Get<T>()!;
}
