using Stonewake.Engine;
using Stonewake.Engine.Input;
using Stonewake.Engine.Ui;
using Stonewake.Game.ActionsEditor;
using Stonewake.Game.ActionsEditor.Panels;
using Stonewake.Game.ActionsEditor.Timeline;
using static Stonewake.Game.ActionsEditor.Panels.AEUIController.ePANEL;

namespace Stonewake.Game.Tests.ActionsEditor;

/// <summary>The editor as it stands in its window, with files of its own.</summary>
public sealed class EditorTests : IDisposable
{
    private const string Quadruped = "Scene/Creatures/Quadruped/ActionsData/CharacterActionsData_element.actions";

    private readonly AssetFolder folder = new(Directory.CreateTempSubdirectory("stonewake-test-").FullName);
    private readonly HeadlessHost host;
    private readonly List<string> messages = [];

    public EditorTests()
    {
        var own = AssetFolder.Find().Root;
        foreach (var file in Directory.EnumerateFiles(own, "*", SearchOption.AllDirectories))
        {
            var copy = folder.Root + Path.GetRelativePath(own, file);
            Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
            File.Copy(file, copy);
        }
        host = new HeadlessHost(folder);
        host.World.Log.Written += (kind, message, _) => { lock (messages) messages.Add($"{kind}: {message}"); };
        host.World.Scenes.Open("ActionsEditor");
        for (var end = Environment.TickCount64 + 60_000; ObjectSearch.Find("Arena") == null && Environment.TickCount64 < end; Thread.Sleep(1)) host.RunFrame();
        host.RunSeconds(0.5);
    }

    private static AEEditorManager Manager => AEEditorManager.SharedInstance;
    private string Text => File.ReadAllText(folder.Root + Quadruped);

    /// <summary>Every event of every action is opened once.</summary>
    [Fact]
    public void Looking_changes_nothing()
    {
        var before = Directory.GetFiles(folder.Root, "*.actions", SearchOption.AllDirectories).ToDictionary(static file => file, File.ReadAllText);
        var opened = 0;
        foreach (var (name, panel) in new[] { ("EmberBadger2", EDIT_ELEMENT_ACTIONS), ("GardenSprite1", EDIT_ELEMENT_ACTIONS), ("EmberBadger2", EDIT_DEFAULT_ACTIONS) })
        {
            Choose(name);
            AEUIController.Instance.GoToPanel(panel);
            foreach (var action in Manager.Actions.ToArray())
            {
                Edit(action.m_strActionName, panel);
                foreach (var box in Boxes)
                {
                    box.Select();
                    host.RunFrame();
                    opened++;
                }
                Assert.Equal(action.m_kActionEvents.Count, Boxes.Count);
                Tap("EditActionPanel", "BackButton");
            }
        }
        Assert.True(opened > 300, $"{opened} events");
        host.RunSeconds(2);
        Assert.Equal(AEEditorManager.ESaveState.E_SAVED, Manager.SaveState);
        Assert.All(before, static file => Assert.Equal(file.Value, File.ReadAllText(file.Key)));
        Assert.Empty(messages);
    }

    [Fact]
    public void A_dragged_event_is_played_at_once_saved_soon_and_followed_by_other_elements()
    {
        Choose("EmberBadger2");
        var water = ActionsDataLoader.Find("Scene/Creatures/Quadruped/ActionsData/CharacterActionsData_water")!;
        AEUIController.Instance.GoToPanel(EDIT_ELEMENT_ACTIONS);
        Edit("ACTION_ATTACK", EDIT_ELEMENT_ACTIONS);
        var hit = Boxes.Find(static box => box.Event.m_strAEEffectName == AEEffectHit.Name)!;
        var area = hit.RectNode.WorldRect;
        Drag(area.Center, area.Center + new Vector2(area.Width * 4, 0));
        var now = (int)MathF.Round(hit.Event.m_fStartingTime * 1156);
        Assert.True(now > 680, $"{now} ms");
        Assert.Contains("hit at 636", Text);
        host.RunSeconds(1.2);
        Assert.True(Manager.Problem == "", Manager.Problem);
        Assert.Equal([$"hit at {now}"], Text.Split('\n').Except(File.ReadLines(AssetFolder.Find().Root + Quadruped)));
        Assert.Contains(water.GetActionByName("ACTION_ATTACK")!.m_kActionEvents, happening => happening.m_strAEEffectName == AEEffectHit.Name && MathF.Round(happening.m_fStartingTime * 1156) == now);
    }

    [Fact]
    public void A_file_with_a_fault_is_opened_with_its_line_named_and_never_written()
    {
        File.AppendAllText(folder.Root + Quadruped, "\ndance wildly\n");
        var before = Text;
        Choose("EmberBadger2");
        AEUIController.Instance.GoToPanel(EDIT_ELEMENT_ACTIONS);
        Assert.Contains(", line 16:", Manager.Problem);
        Manager.SaveActionsData(true);
        host.RunSeconds(2);
        Assert.Equal(before, Text);
    }

    public void Dispose() => Directory.Delete(folder.Root, recursive: true);

    private static List<AETimeLineTrackEvent> Boxes => ObjectSearch.FindAll<AETimeLineTrackEvent>();

    private static void Choose(string name)
    {
        AEUIController.Instance.GoToPanel(MAIN_MENU);
        var model = EditedModel.All(EditedModel.EKind.E_CREATURE).Find(model => model.Name == name)!;
        Manager.ChangeEditingModel(model, model.Element);
    }

    private void Edit(string name, AEUIController.ePANEL list)
    {
        if (AEUIController.Instance.CurrentPanel != list) AEUIController.Instance.GoToPanel(list);
        Manager.Select(Manager.Actions.Find(action => action.m_strActionName == name));
        AEUIController.Instance.GoToPanel(EDIT_ACTION);
        host.RunFrame();
    }

    private void Tap(string panel, string button)
    {
        ObjectSearch.Find(panel)!.FindBelow(button)!.Get<PushButton>()!.Click();
        host.RunFrame();
    }

    private void Drag(Vector2 from, Vector2 to)
    {
        var input = InputState.Current;
        input.Press(from);
        host.RunFrame();
        for (var step = 1; step <= 5; step++)
        {
            input.Move(Vector2.Lerp(from, to, step / 5f));
            host.RunFrame();
        }
        input.Release(to);
        host.RunFrame();
    }
}
