/*
 * Lets the developer put together a battle in tabs for the level, the allies and the enemies, and
 * starts it through the shared SimulatedBattle. The mode arrives as text in configure and decides
 * whether there is a tab of enemies at all. Changing the mode closes this popup and opens a new
 * one, so Keep is called on the tabs before they go; playing and closing do the same.
 */
using System.Globalization;
using Stonewake.Engine.Ui;

namespace Stonewake.Game.Tools;

/// <summary>Any team against any other in any level, or one creature against the usual enemy, whose battles are counted.</summary>
public sealed class PopupGameplaySim : PopupInGameEditor
{
    public enum eMode { E_SINGLE_BATTLE, E_MULTIPLE_BATTLES }

    private const string Place = "Tab1";

    [Part("Play")] private PushButton mGOPlay = null!;
    [Part("Common")] private PushButton common = null!;
    [Part("Allies")] private PushButton allies = null!;
    [Part("Enemies")] private PushButton mGOEnemiesButton = null!;
    [Part("Series")] private PushButton series = null!;
    [Part("Summary")] private TextView summary = null!;

    private TabLevelConfiguration mGOTabLevelConfig = null!;
    /// <summary>
    /// The enemies' tab stays null when battles are counted, so its uses are guarded by HasEnemies.
    /// </summary>
    private TabCreatureSelection mGOTabAllies = null!, mGOTabEnemies = null!;
    private eMode mMode;

    private static SimulatedBattle Battle => SimulatedBattle.Last;

    /// <summary>Battles that are counted have the usual enemy.</summary>
    private bool HasEnemies => mMode == eMode.E_SINGLE_BATTLE;

    public override void configure(string parameters)
    {
        base.configure(parameters);
        // Only the exact name of the other mode gives a series; any other text, also an empty one,
        // means a single battle. The shared battle is told at the same time.
        mMode = Battle.Mode = parameters == nameof(eMode.E_MULTIPLE_BATTLES) ? eMode.E_MULTIPLE_BATTLES : eMode.E_SINGLE_BATTLE;
        mGOTabLevelConfig = Add<TabLevelConfiguration>("LevelConfiguration", "LevelConfiguration", mMode);
        mGOTabAllies = Add<TabCreatureSelection>("Allies", "CreatureSelection", mMode);
        // A series tests one creature, so the choice is limited to one.
        if (!HasEnemies) mGOTabAllies.setMaxAmount(1);
        mGOTabAllies.setAsEnemy(false);
        mGOEnemiesButton.Interactable = HasEnemies;
        if (!HasEnemies) UIUtils.setAlpha(mGOEnemiesButton.Owner, 0.4f);
        if (HasEnemies)
        {
            mGOTabEnemies = Add<TabCreatureSelection>("Enemies", "CreatureSelection", mMode);
            mGOTabEnemies.setAsEnemy(true);
        }
        UIUtils.setText(series.Owner.FindBelow("Text"), mMode == eMode.E_SINGLE_BATTLE ? "Many battles" : "One battle");
        setTitle("Simulator");
        Show(0);
    }

    public override void update()
    {
        base.update();
        // HasEnemies is asked before the enemies' tab, which is null in a series; the order of the
        // terms must stay.
        mGOPlay.Interactable = mGOTabLevelConfig.Done && mGOTabAllies.Done && (!HasEnemies || mGOTabEnemies.Done);
        UIUtils.setText(summary, string.Create(CultureInfo.InvariantCulture,
            $"{mGOTabAllies.Avatars.Count} against {(HasEnemies ? mGOTabEnemies.Avatars.Count : 1)} in {mGOTabLevelConfig.Place}"));
    }

    /// <summary>
    /// The numbers follow the order in which configure adds the tabs: level, allies, enemies.
    /// </summary>
    [Tap("Common")] private void ShowLevel() => Show(0);
    [Tap("Allies")] private void ShowAllies() => Show(1);
    [Tap("Enemies")] private void ShowEnemies() => Show(2);

    [Tap("Series")]
    private void ChangeMode()
    {
        Keep();
        PopupManager.Instance.close(Owner);
        // The mode travels as its name, which configure of the new popup compares.
        PopupManager.Instance.open<PopupGameplaySim>((mMode == eMode.E_SINGLE_BATTLE ? eMode.E_MULTIPLE_BATTLES : eMode.E_SINGLE_BATTLE).ToString(),
            UIManager.eUILayer.E_DEBUG_UI);
    }

    [Tap("Play")]
    private void play()
    {
        Keep();
        Battle.Fight();
        // Goes round this class's own close, which might leave the simulation that has just been
        // started.
        base.close();
    }

    /// <summary>Nobody is left before a battle that is over.</summary>
    public override void close()
    {
        // In an idle scene the simulation has to be left first; if that is refused, the popup
        // stays and nothing is kept.
        if (Scene.Current is { CurrentState: Scene.eGameState.E_IDLE } && !Simulation.Leave()) return;
        Keep();
        base.close();
    }

    private void Keep()
    {
        mGOTabLevelConfig.Keep();
        mGOTabAllies.Keep();
        if (HasEnemies) mGOTabEnemies.Keep();
    }

    private void Show(int tab)
    {
        showTab(Place, tab);
        // Uses the same order as the tabs, so the button's position in the array can be compared
        // with the tab's number.
        foreach (var (index, button) in new[] { common, allies, mGOEnemiesButton }.Index()) UIUtils.enableButton(button.Owner, index == tab);
    }

    /// <summary>
    /// Hands the mode to the tab as text. The ! marks mean that a missing layout or component fails
    /// here or at first use, not with a message.
    /// </summary>
    private T Add<T>(string name, string path, eMode mode) where T : ITab => addTab(Place, name, path, mode.ToString())!.Get<T>()!;
}
