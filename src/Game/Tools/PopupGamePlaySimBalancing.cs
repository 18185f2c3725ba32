/*
 * Plays the allies of the table against each other team, three battles a team, and shows the share
 * of wins in that team's row. StartSimulation only prepares the allies and sets the index to 0;
 * update then drives the run by calling Next whenever there is no current test or its battles are
 * done. Next puts clones of the enemies into the player's collection and loads the battle, and the
 * Fought event brings results to the BalancingRow. Clones are listed in added, so that RemoveAdded
 * can take them out at the end or when the popup is destroyed.
 */
using System.Globalization;
using Stonewake.Engine.Ui;
using Stonewake.Rules.Campaign;

namespace Stonewake.Game.Tools;

/// <summary>Lets one team meet all teams of a table, and says how often it wins.</summary>
public sealed class PopupGamePlaySimBalancing : PopupInGameEditor
{
    public const string Name = "GameplaySimBalancing";

    /// <summary>
    /// SeenBefore is how many finished rows stay in view above the running one.
    /// </summary>
    private const int NUM_ITERATIONS_PER_TEST = 3, SeenBefore = 2;
    private const string Stage = "level_0001", Cell = "UI/DebugTabs/Fighter";

    [Part("Allies")] private SceneObject team = null!;
    [Part("TestResultsText")] private TextView mGOTextResults = null!;
    [Part("StartButton")] private PushButton mGOStartButton = null!;
    [Part("SpellsToggle")] private CheckToggle mSpellsToMax = null!;

    private readonly List<BalancingRow> rows = [];
    /// <summary>
    /// The first list holds IDs of the allies' clones for the battles, the second those of all
    /// clones, allies and enemies, for the removal.
    /// </summary>
    private readonly List<string> mAlliesSkus = [], added = [];
    private ScrollBox box = null!;
    private SceneSimulationData? mCurrentSimulationData;
    /// <summary>
    /// Row of the running test; -1 means that no run is on, and update then stops early.
    /// </summary>
    private int mCurrentSimulationIndex = -1;

    public override void configure(string parameters)
    {
        base.configure(parameters);
        var tests = DefinitionsManager.SharedInstance.Table<SimulationTest>();
        AddCells(team, tests[SimulationTest.Allies]?.Creatures ?? []);
        box = ScrollBox.create(false, false, true, Owner, "Results", ScrollBox.eScrollType.E_VERTICAL, false)!;
        // The allies have their own entry in the same table, which must not become an opponent.
        foreach (var test in tests.Where(static test => test.Sku != SimulationTest.Allies))
        {
            var row = box.Content.Make<BalancingRow>("UI/Popups/PopupGameplaySimBalancing Items/Test");
            row.configure(test);
            box.add(row.Owner);
            rows.Add(row);
        }
        UIUtils.setText(mGOTextResults, "");
        setTitle("Balancing Tool");
    }

    public override void update()
    {
        base.update();
        if (mCurrentSimulationIndex < 0) return;
        // Next is reached only if there is no data yet or all battles of the test are done. When
        // it returns false the run is over, and its closing message must not be overwritten below.
        if (mCurrentSimulationData is null or { areAllIterationsDone: true } && !Next()) return;
        // Counts battles over all rows: in the third test (index 2) with one battle done, 1 + 2 *
        // 3 + 1 gives 8, out of 15 for five rows.
        UIUtils.setText(mGOTextResults, string.Create(CultureInfo.InvariantCulture,
            $"Running test {mCurrentSimulationData!.CurrentIteration + mCurrentSimulationIndex * NUM_ITERATIONS_PER_TEST + 1} out of {rows.Count * NUM_ITERATIONS_PER_TEST}"));
    }

    public override void close()
    {
        // The popup stays open when the simulation can't be left.
        if (Simulation.Leave()) base.close();
    }

    /// <summary>Creatures for a row, as pictures.</summary>
    internal static void AddCells(SceneObject row, IEnumerable<string> skus)
    {
        // Unknown names are left out of the pictures here, whereas Add throws for them once the
        // run starts.
        foreach (var creature in skus.Select(CreatureManager.Instance.get).OfType<CreatureData>())
        {
            var cell = row.Node.Make(Cell);
            cell.Get<ImageView>()!.Sprite = World.Current.Assets.Load<Sprite>("UI/Art/Frames/Card@" + creature.Element);
            cell.FindBelow("Portrait")!.Get<TextureView>()!.Texture = creature.PortraitTexture;
        }
    }

    /// <summary>The collection is again as it was.</summary>
    protected override void OnDestroyed() => RemoveAdded();

    [Tap("StartButton")]
    private void StartSimulation()
    {
        // Blocked until Next has finished the last test, since a second start would add the allies
        // again in the middle of a run.
        mGOStartButton.Interactable = false;
        rows.ForEach(static row => row.Clear());
        // The allies are cloned once and serve for all tests, while Next clones new enemies for
        // each.
        mAlliesSkus.AddRange((DefinitionsManager.SharedInstance.Table<SimulationTest>()[SimulationTest.Allies]?.Creatures ?? []).Select(Add)
            .Select(static creature => creature.ID));
        (mCurrentSimulationIndex, mCurrentSimulationData) = (0, null);
    }

    /// <summary>False after the last test.</summary>
    private bool Next()
    {
        // No data means that the first test is still to come, so the index stays at 0; after that
        // each call moves one row on.
        if (mCurrentSimulationData is not null) mCurrentSimulationIndex++;
        if (mCurrentSimulationIndex >= rows.Count)
        {
            (mCurrentSimulationIndex, mCurrentSimulationData) = (-1, null);
            RemoveAdded();
            Debug.TaggedLog("Balancing", string.Join('\n', rows.Select(static row => row.Result)));
            UIUtils.setText(mGOTextResults, "All tests performed");
            mGOStartButton.Interactable = true;
            return false;
        }
        var row = rows[mCurrentSimulationIndex];
        // Scrolls to the row two above, so at index 5 row 3 is shown; Math.Max keeps the first two
        // tests at row 0.
        box.showElement(rows[Math.Max(0, mCurrentSimulationIndex - SeenBefore)].Owner);
        var enemies = new List<string>();
        // The level takes its enemies as IDs joined by semicolons, so each has to be in the
        // collection before the battle is loaded.
        foreach (var creature in row.Test.Creatures.Select(Add))
        {
            if (mSpellsToMax.IsOn) creature.setSpellsToMax();
            else creature.setSpellsToMin();
            enemies.Add(creature.ID);
        }
        var battles = mCurrentSimulationData = new SceneSimulationData(NUM_ITERATIONS_PER_TEST);
        battles.Fought += _ => row.showResults(battles);
        Simulation.Enter().loadScenarioSimulator(Stage,
            LevelManager.Instance.addFakeDifficultyLevelForSimulation(avatars: true, string.Join(';', enemies)), mAlliesSkus, enemyAvatar: true, battles);
        return true;
    }

    private CreatureData Add(string sku)
    {
        // A wrong name in the table stops the run with an exception, as a team lacking a creature
        // would give a false result.
        var creature = CreatureManager.Instance.cloneFromBase(sku)
            ?? throw new InvalidOperationException($"The balancing table names {sku}, which is no creature.");
        CreatureManager.Instance.Obtained.addItem(IDManager.Instance.generateNewID(IDManager.eKeyType.E_CREATURES).ToString(CultureInfo.InvariantCulture),
            creature, isNew: false);
        // The ID is read after addItem, which was handed the new one; removal later goes by this
        // ID.
        added.Add(creature.ID);
        return creature;
    }

    private void RemoveAdded()
    {
        // Clearing the lists makes a second call harmless: the end of a run and the destruction of
        // the popup both come here.
        added.ForEach(CreatureManager.Instance.Obtained.removeItem);
        added.Clear();
        mAlliesSkus.Clear();
    }
}

/// <summary>One team of the table, and how often it was beaten.</summary>
public sealed class BalancingRow : Component
{
    [Part("Key")] private TextView key = null!;
    [Part("Enemies")] private SceneObject enemies = null!;
    [Part("Share")] private SceneObject share = null!;

    public SimulationTest Test { get; private set; } = null!;
    public string Result { get; private set; } = "";

    public void configure(SimulationTest test)
    {
        Test = test;
        UIUtils.setText(key, test.Sku);
        PopupGamePlaySimBalancing.AddCells(enemies, test.Creatures);
        Clear();
    }

    public void Clear() => Show("", 0, "leaf");

    public void showResults(SceneSimulationData battles)
    {
        // A share from 0 to 1 in spite of the name, as the bar and the limits below use it.
        var won = battles.getVictoryPercent();
        Result = string.Create(CultureInfo.InvariantCulture, $"{Test.Sku}:{won:G7}");
        // The wins are worked back from the share and rounded, as the product can miss the whole
        // number slightly: 0.6667 * 3 gives "2 of 3", in gold. Exactly 0.5 still counts as ember,
        // and 0.9 as gold.
        Show(string.Create(CultureInfo.InvariantCulture, $"{MathF.Round(won * battles.CurrentIteration)} of {battles.CurrentIteration}"),
            won, won > 0.9f ? "leaf" : won > 0.5f ? "gold" : "ember");
    }

    private void Show(string text, float filled, string colour)
    {
        UIUtils.setText(share.FindBelow("Value"), text);
        // The text is already set here, so a row without a bar still shows its numbers.
        if (!share.FindBelow("Fill").Exists(out var bar) || !bar.Get<ImageView>().Exists(out var fill)) return;
        fill.FillAmount = filled;
        fill.Sprite = World.Current.Assets.Load<Sprite>("UI/Art/Frames/BarFill@" + colour);
    }
}
