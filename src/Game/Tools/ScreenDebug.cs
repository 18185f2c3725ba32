using System.Globalization;
using Stonewake.Engine.Ui;

namespace Stonewake.Game.Tools;

/// <summary>The last messages of the game, all of them or those with one tag.</summary>
public sealed class ScreenDebug : IScreen
{
    private const string Rows = "UI/DebugScreens/ScreenDebug Items/";

    private ScrollBox mGOTypesBox = null!, mGOMessagesBox = null!;
    private bool mAll = true;
    private string mFilter = "";
    private UnitTestBatch? tests;

    public override Action? BackCallback => null;

    public override void configure(string parameters)
    {
        mGOTypesBox = ScrollBox.create(false, true, true, Owner, "ListScroll", ScrollBox.eScrollType.E_VERTICAL, false)!;
        mGOMessagesBox = ScrollBox.create(false, true, true, Owner, "Scroll", ScrollBox.eScrollType.E_VERTICAL, false)!;
        AddFilter("[__CLOSE__]", ScreenDebugType.eType.E_CLOSE);
        AddFilter("[__LIFES__]", ScreenDebugType.eType.E_LIFES);
        AddFilter("[__VARS__]", ScreenDebugType.eType.E_VARS);
        AddFilter("[__TESTS__]", ScreenDebugType.eType.E_TESTS);
        AddFilter("[__ALL__]", ScreenDebugType.eType.E_ALL);
        foreach (var tag in Debug.getAllTags()) AddFilter(tag, ScreenDebugType.eType.E_GENERAL);
        __setFilter("", ScreenDebugType.eType.E_ALL);
    }

    public override void update()
    {
        if (tests?.Step() != true) return;
        tests = null;
        ShowMessages();
    }

    protected override bool StepsWhen(bool covered) => true;

    private void AddFilter(string filter, ScreenDebugType.eType type)
    {
        var row = mGOTypesBox.Content.Make<ScreenDebugType>(Rows + "ScreenDebugType");
        row.configure(filter, type, __setFilter);
        mGOTypesBox.add(row.Owner);
    }

    private void __setFilter(string filter, ScreenDebugType.eType type)
    {
        switch (type)
        {
            case ScreenDebugType.eType.E_CLOSE:
                close();
                return;
            case ScreenDebugType.eType.E_LIFES:
                DebugHelper.LogCharactersLifes();
                break;
            case ScreenDebugType.eType.E_VARS:
                foreach (var value in GlobalVarsInspector.Instance.Containers) Debug.TaggedLog("Vars", value.render());
                break;
            case ScreenDebugType.eType.E_TESTS:
                tests = new UnitTestBatch("Device");
                tests.AddTest(new ServiceTest(), successExpected: true);
                tests.AddTest(new AssetBundlesUnitTest("A bundle that nobody knows", "nobody",
                    "", loadSync: true, AssetBundlesManager.EResult.Error_AB_Handle_Not_Found),
                    successExpected: true);
                break;
            default:
                (mAll, mFilter) = (type == ScreenDebugType.eType.E_ALL, filter);
                break;
        }
        ShowMessages();
    }

    private void ShowMessages()
    {
        mGOMessagesBox.clear();
        foreach (var message in mAll ? Debug.getAllMessages() : Debug.getMessagesByTag(mFilter))
        {
            var row = mGOMessagesBox.Content.Make(Rows + "ScreenDebugLog");
            UIUtils.setText(row.FindBelow("Text"), message.Object.ToString() ?? "");
            mGOMessagesBox.add(row);
        }
    }
}

public sealed class ScreenDebugType : Component
{
    public enum eType { E_ALL, E_LIFES, E_GENERAL, E_CLOSE, E_VARS, E_TESTS }

    [Part("Type")] private TextView label = null!;
    [Part("Button")] private PushButton button = null!;

    public void configure(string filter, eType type, Action<string, eType> callbackWhenClick)
    {
        UIUtils.setText(label, filter);
        button.Clicked += () => callbackWhenClick(filter, type);
    }
}

public static class DebugHelper
{
    /// <summary>One line about everybody in the running battle.</summary>
    public static void LogCharactersLifes()
    {
        if (!ScreenUI.Open.Exists() || Scene.Current is not { } battle) return;
        var (enemies, allies) = (Lifes(battle.Units(enemies: true)), Lifes(battle.Units(enemies: false)));
        Debug.TaggedLog("Lifes", $"Enemies ({Text(battle.CountEnemies)}): {enemies} - Allies ({Text(battle.CountAllies)}): {allies}");
    }

    private static string Lifes(List<Creature> units) =>
        string.Concat(units.Select(static unit => $"[{unit.Element}|{Text(unit.Life)}/{Text(unit.TotalLife)}]"));

    private static string Text(float number) => number.ToString("G7", CultureInfo.InvariantCulture);
}
