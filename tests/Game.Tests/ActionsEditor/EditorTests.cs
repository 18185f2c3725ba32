using Stonewake.Engine;
using Stonewake.Engine.Audio;
using Stonewake.Engine.Input;
using Stonewake.Engine.Ui;
using Stonewake.Game.ActionsEditor;
using Stonewake.Game.ActionsEditor.Effects;
using Stonewake.Game.ActionsEditor.Panels;
using Stonewake.Game.ActionsEditor.Timeline;
using static Stonewake.Game.ActionsEditor.Panels.AEUIController.ePANEL;

namespace Stonewake.Game.Tests.ActionsEditor;

/// <summary>The editor as it stands in its window, with files of its own.</summary>
public sealed class EditorTests : IDisposable
{
    private const string Quadruped = "Scene/Creatures/Quadruped/ActionsData/CharacterActionsData_element.actions";

    /// <summary>Whatever authors may make of the game's own.</summary>
    private const string Written = """
        extends Scene/Actions/Spells_{element}

        // Charges and bites.
        action ACTION_ATTACK 1156
        clip walk speed 2.6 for 260
        go target for 260 share .8
        clip attack from 260 speed 1.1
        voice attack at 220
        show {Element}Hit lands 636 on target
        sound impact_{element} at 636
        hit at 636
        camera Critical rig Scene/Cameras/Battle on target from 396 for 640
        go home from 826 for 280
        clip idle from 1078 blend 200

        """;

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
        File.WriteAllText(folder.Root + Quadruped, Written);
        host = new HeadlessHost(folder);
        host.World.Log.Written += (kind, message, _) => { lock (messages) messages.Add($"{kind}: {message}"); };
        host.World.Scenes.Open("ActionsEditor");
        Patience.Await(static () => ObjectSearch.Find("Arena") != null && Manager.m_CurrentlyEditingModel != null, () => host.RunFrame());
        host.RunSeconds(0.5);
    }

    private static AEEditorManager Manager => AEEditorManager.SharedInstance;
    private string Text => File.ReadAllText(folder.Root + Quadruped);

    [Fact]
    public void The_camera_of_battles_rests_beside_the_stage_as_in_a_battle()
    {
        Assert.Equal(1, MathF.Abs(Quaternion.Dot(BattleCameraManager.SharedInstance.SceneCam!.Node.Rotation, ViewCamera.Main!.Node.Rotation)), 0.001f);
    }

    [Fact]
    public void A_place_that_is_chosen_while_another_one_loads_comes_after_it()
    {
        AEUIController.Instance.GoToPanel(SELECT_SCENE);
        host.RunSeconds(0.3);
        Click(Row("Bandstand_02"));
        Click(Row("Bandstand_03"));
        var places = ObjectSearch.FindAll<AESelectSceneUI>()[0];
        Patience.Await(() => places.IsLoaded && places.LastGameSceneName == "Bandstand_03", () => host.RunFrame());
    }

    /// <summary>Every event of every action is opened once.</summary>
    [Fact]
    public void Looking_changes_nothing()
    {
        var before = Directory.GetFiles(folder.Root, "*.actions", SearchOption.AllDirectories).ToDictionary(static file => file, File.ReadAllText);
        var opened = 0;
        foreach (var (name, panel) in new[]
        {
            ("EmberBadger2", EDIT_ELEMENT_ACTIONS), ("GardenSprite1", EDIT_ELEMENT_ACTIONS), ("EmberBadger2", EDIT_DEFAULT_ACTIONS)
        })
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
        Assert.Equal([$"hit at {now}"], Text.Split('\n').Except(Written.Split('\n')));
        Assert.Contains(water.GetActionByName("ACTION_ATTACK")!.m_kActionEvents,
            happening => happening.m_strAEEffectName == AEEffectHit.Name && MathF.Round(happening.m_fStartingTime * 1156) == now);
    }

    [Fact]
    public void The_marks_of_a_repeater_say_what_is_played_again_and_every_moment_can_still_be_looked_at()
    {
        Choose("EmberBadger2");
        Edit("ACTION_ATTACK", EDIT_ELEMENT_ACTIONS);
        Click(ObjectSearch.Find("TimeLineRepeaterTrack")!.FindBelow("AddEffectButton")!);
        var box = Manager.m_CurrentlyEditingTimeLineEvent!;
        box.UpdateEventDuration(0.5f);
        box.m_kEventJSONData["Repeats"] = "3";
        box.Commit();
        host.RunFrame();
        var mark = ((RectNode)box.Owner.FindBelow("RepeatR")!.Node).WorldRect.Center;
        Drag(mark, mark + new Vector2(200, 0));
        Assert.Equal(0, box.Event.m_fStartingTime);
        Assert.True(box.Event.Parameters.Number("RepeatRPos") > 0.2);
        host.RunFrame();
        Manager.ActionShare = 0.9f;
        Assert.Equal(0.9f, Manager.ActionShare, 0.001f);
    }

    [Fact]
    public void An_effect_is_bound_to_the_bone_that_is_clicked()
    {
        Choose("EmberBadger2");
        AEUIController.Instance.GoToPanel(EDIT_ELEMENT_ACTIONS);
        Edit("ACTION_ATTACK", EDIT_ELEMENT_ACTIONS);
        Boxes.Find(static box => box.Event.m_strAEEffectName == nameof(AEEffectParticle2D))!.Select();
        host.RunFrame();
        Click(ObjectSearch.Find("BoneAttachedToggle")!);
        // The stage comes out from behind the timeline.
        host.RunSeconds(1);
        var dot = ObjectSearch.FindAll<TextView>(inactive: true).Find(static label => label.Text == "forepaw_l")!;
        Click(dot.Owner.Node.Parent!.Owner);
        host.RunSeconds(1.2);
        Assert.Equal(["show {Element}Hit lands 636 on forepaw_l"], Text.Split('\n').Except(Written.Split('\n')));
    }

    [Fact]
    public void What_has_no_bones_throws_nothing_from_one()
    {
        AEUIController.Instance.GoToPanel(MAIN_MENU);
        Manager.ChangeEditingModel(EditedModel.All(EditedModel.EKind.E_THING)[0], "");
        AEUIController.Instance.GoToPanel(EDIT_DEFAULT_ACTIONS);
        Edit(Manager.Actions[0].m_strActionName, EDIT_DEFAULT_ACTIONS);
        ObjectSearch.FindAll<AETimeLineTrack>().Find(static row => row.m_strAEEffectName == nameof(AEEffectProjectile))!.Owner
            .FindBelow("AddEffectButton")!.Get<PushButton>()!.Click();
        host.RunSeconds(0.5);
        var toggle = ObjectSearch.Find("BoneOriginToggle")!.Get<CheckToggle>()!;
        Click(toggle.Owner);
        Assert.False(toggle.IsOn || Manager.m_CurrentlyEditingTimeLineEvent!.Event.Parameters.Flag("IsBonesOrigin"));
    }

    /// <summary>The preview begins anew while the rig is held.</summary>
    [Fact]
    public void The_pose_to_which_a_camera_s_rig_was_dragged_is_kept_for_the_end_of_its_way()
    {
        Choose("EmberBadger2");
        Edit("ACTION_ATTACK", EDIT_ELEMENT_ACTIONS);
        Boxes.Find(static box => box.Event.m_strAEEffectName == nameof(AEEffectCamera))!.Select();
        host.RunSeconds(0.5);
        var arrow = ((RectNode)ObjectSearch.Find("AxisY")!.Node).WorldRect.Center;
        Drag(arrow, arrow + new Vector2(0, 60));
        host.RunSeconds(2);
        var height = AEEffectCameraUILogic.s_kCurrentAEEffectCameraBlenderObject!.Node.LocalPosition.Y;
        Assert.True(MathF.Abs(height) > 0.1f, $"{height}");
        Assert.Equal(Written, Text);
        Click(ObjectSearch.Find("SetEndOffsetButton")!);
        host.RunSeconds(1.2);
        var kept = FormattableString.Invariant($"0.000,{height:F3},0.000");
        Assert.Equal([$"camera Critical rig Scene/Cameras/Battle on target from 396 for 640 with CameraOffsetTransformEndPos={kept}"],
            Text.Split('\n').Except(Written.Split('\n')));
        Assert.Contains("Pos: " + kept, ObjectSearch.Find("SetEndOffsetButton")!.GetBelow<TextView>()!.Text);

        // With Shift the rig goes to the pose that is kept, and nothing is written.
        var before = Text;
        InputState.Current.PressKey(Key.Shift);
        Click(ObjectSearch.Find("SetInitialOffsetButton")!);
        InputState.Current.ReleaseKey(Key.Shift);
        host.RunSeconds(1.2);
        Assert.Equal(Vector3.Zero, AEEffectCameraUILogic.s_kCurrentAEEffectCameraBlenderObject!.Node.LocalPosition);
        Assert.Equal(before, Text);
    }

    /// <summary>It begins far below the model, which has gone to its target by then. There lies the timeline.</summary>
    [Fact]
    public void A_camera_that_follows_its_model_can_be_taken_by_its_handle()
    {
        Choose("EmberBadger2");
        Edit("ACTION_ATTACK", EDIT_ELEMENT_ACTIONS);
        var box = Boxes.Find(static box => box.Event.m_strAEEffectName == nameof(AEEffectCamera))!;
        box.Select();
        host.RunFrame();
        Row("PushIn").Get<PushButton>()!.Click();
        Click(ObjectSearch.Find("ModelAttachedToggle")!);
        host.RunSeconds(0.5);
        var arrow = ((RectNode)ObjectSearch.Find("AxisY")!.Node).WorldRect.Center;
        Drag(arrow, arrow + new Vector2(0, 200));
        Assert.True(box.Event.Parameters.Vector("CameraInitPos").Y > 0);
        Vector3 camera = BattleCameraManager.SharedInstance.SceneCam!.Node.Position, model = Manager.m_CurrentlyEditingModel!.Node.Position;
        Assert.Equal(0, Vector3.Distance(camera with { Y = 0 }, model with { Y = 0 }), 0.01f);
    }

    [Fact]
    public void A_new_camera_has_all_parameters_and_stands_straight_when_its_move_is_chosen()
    {
        Choose("EmberBadger2");
        Edit("ACTION_ATTACK", EDIT_ELEMENT_ACTIONS);
        ObjectSearch.FindAll<AETimeLineTrack>().Find(static row => row.m_strAEEffectName == nameof(AEEffectCamera))!.Owner
            .FindBelow("AddEffectButton")!.Get<PushButton>()!.Click();
        host.RunSeconds(1.2);
        Assert.Equal("", Manager.Problem);
        Assert.Equal(14, Manager.m_CurrentlyEditingTimeLineEvent!.Event.Parameters.Count);
        Click(Row("BossFace"));
        host.RunSeconds(1.2);
        Assert.Equal(["camera BossFace for 116 rig Scene/Cameras/Battle"], Text.Split('\n').Except(Written.Split('\n')));
    }

    [Fact]
    public void Sounds_are_found_by_a_part_of_their_name()
    {
        Choose("EmberBadger2");
        Edit("ACTION_ATTACK", EDIT_ELEMENT_ACTIONS);
        Boxes.Find(static box => box.Event.m_strAEEffectName == nameof(AEEffectSound))!.Select();
        host.RunFrame();
        var search = ObjectSearch.FindAll<AEEffectSoundUILogic>()[0].Owner.FindBelow("Search")!.Get<TextField>()!;
        search.Text = "Impact_W";
        host.RunFrame();
        Assert.Equal(["COMMON SOUNDS", "impact_water"], Shown());
        Click(Rows().Last().Owner);
        host.RunFrame();
        Assert.Contains(ObjectSearch.Find("GameLoop")!.GetAll<SoundSource>(), static source => source.IsPlaying);
        search.Text = "";
        host.RunFrame();
        Assert.True(Shown().Length > 10);

        static IEnumerable<Node> Rows() => ObjectSearch.Find("SoundsScrollView")!.FindBelow("Content")!.Node.Children.Where(static row => row.Owner.ActiveSelf);
        static string[] Shown() => [.. Rows().Select(static row => row.Owner.GetBelow<TextView>()!.Text)];
    }

    /// <summary>Its own actions afterwards, in their order.</summary>
    [Theory]
    [InlineData("NewActionButton ACTION_HOP", "ACTION_ATTACK ACTION_HOP")]
    [InlineData("NewActionButton ACTION_ATTACK", "ACTION_ATTACK")]
    [InlineData("RenameActionButton ACTION_BITE", "ACTION_BITE")]
    [InlineData("DuplicateActionButton, DuplicateActionButton", "ACTION_ATTACK ACTION_ATTACK* ACTION_ATTACK**")]
    [InlineData("DuplicateActionButton, DeleteActionButton", "ACTION_ATTACK")]
    [InlineData("DuplicateActionButton, UpButton", "ACTION_ATTACK* ACTION_ATTACK")]
    [InlineData("SelectAllToggle, DuplicateActionButton, DeleteActionButton, CopyActionsButton, PasteActionsButton",
        "ACTION_ATTACK ACTION_CAST* ACTION_CAST_AURA* ACTION_CAST_DEATH* ACTION_ATTACK_SPELL* ACTION_ATTACK_ALL* ACTION_ATTACK_BOSS* ACTION_ATTACK_FURY* ACTION_ATTACK_SLAM* ACTION_ATTACK*")]
    [InlineData("SelectAllToggle, CopyActionsButton, PasteActionsButton, AlphabeticSortButton",
        "ACTION_ATTACK ACTION_CAST* ACTION_ATTACK_SPELL* ACTION_ATTACK_ALL* ACTION_ATTACK_BOSS* ACTION_ATTACK_FURY* ACTION_ATTACK_SLAM* ACTION_ATTACK* ACTION_CAST_AURA* ACTION_CAST_DEATH*")]
    [InlineData("SelectAllToggle, RenameActionButton ACTION_BITE, CopyActionsButton, PasteActionsButton",
        "ACTION_BITE ACTION_CAST* ACTION_CAST_AURA* ACTION_CAST_DEATH* ACTION_ATTACK_SPELL* ACTION_ATTACK_ALL* ACTION_ATTACK_BOSS* ACTION_ATTACK_FURY* ACTION_ATTACK_SLAM* ACTION_BITE*")]
    public void Actions_are_managed_as_a_list(string buttons, string expected)
    {
        Choose("EmberBadger2");
        AEUIController.Instance.GoToPanel(EDIT_ELEMENT_ACTIONS);
        host.RunSeconds(1);
        Click(Row("ACTION_ATTACK"));
        foreach (var button in buttons.Split(", "))
        {
            if (button.Split(' ') is [var confirm, var name])
            {
                ObjectSearch.Find(confirm.Replace("Button", "NameInputField"))!.Get<TextField>()!.Text = name;
                Click(ObjectSearch.Find(confirm)!);
            }
            else Click(button == "UpButton" ? Row(Manager.m_CurrentlyEditingAction!.m_strActionName).FindBelow(button)! : ObjectSearch.Find(button)!);
            host.RunSeconds(0.2);
        }
        host.RunSeconds(1.2);
        Assert.Equal(expected,
            string.Join(' ',
                Text.Split('\n').Where(static line => line.StartsWith("action ", StringComparison.Ordinal)).Select(static line => line.Split(' ')[1])));
    }

    /// <summary>Other models play what stands in this file, too.</summary>
    [Fact]
    public void A_new_action_plays_for_its_own_name()
    {
        Choose("EmberBadger2");
        AEUIController.Instance.GoToPanel(EDIT_ELEMENT_ACTIONS);
        host.RunSeconds(1);
        Name("New", "ACTION_ATTACK_OVEN", 50);
        Name("Rename", "ACTION_ATTACK_KILN", 50);
        Click(Row("ACTION_ATTACK"));
        Click(ObjectSearch.Find("DuplicateActionButton")!);
        host.RunSeconds(0.2);
        Name("Rename", "ACTION_ATTACK_HEARTH", 1156);

        void Name(string button, string name, int length)
        {
            ObjectSearch.Find(button + "ActionNameInputField")!.Get<TextField>()!.Text = name;
            Click(ObjectSearch.Find(button + "ActionButton")!);
            host.RunSeconds(1.2);
            Assert.Contains($"\naction {name} {length}\n", Text);
            Assert.Contains(name, ObjectSearch.Find("GameActionsDropdown")!.Get<Dropdown>()!.Options);
        }
    }

    [Fact]
    public void An_inherited_action_becomes_a_copy_when_it_is_changed_and_comes_back_when_that_is_deleted()
    {
        Choose("EmberBadger2");
        AEUIController.Instance.GoToPanel(EDIT_ELEMENT_ACTIONS);
        host.RunSeconds(1);
        var before = Text;
        Edit("ACTION_CAST", EDIT_ELEMENT_ACTIONS);
        Boxes.Find(static box => box.Event.m_strAEEffectName == AEEffectHit.Name)!.UpdateEventDuration(0.1f);
        Tap("EditActionPanel", "BackButton");
        Assert.StartsWith(before + "\naction ACTION_CAST 1150\n", Text);
        Assert.Contains("show {Element}Charge\nsound cast_{element} at 150\nhit at 830 for 115\n", Text);
        host.RunSeconds(1);
        Click(ObjectSearch.Find("DeleteActionButton")!);
        Assert.Equal(before, Text);
        Assert.True(Manager.Actions.Find(static action => action.m_strActionName == "ACTION_CAST")!.IsInherited);
    }

    [Fact]
    public void What_was_deleted_comes_back_and_goes_again()
    {
        Choose("EmberBadger2");
        AEUIController.Instance.GoToPanel(EDIT_ELEMENT_ACTIONS);
        host.RunSeconds(1);
        var before = Text;
        Click(Row("ACTION_ATTACK"));
        Click(ObjectSearch.Find("DeleteActionButton")!);
        Assert.DoesNotContain("action ACTION_ATTACK", Text);
        Click(ObjectSearch.Find("UndoButton")!);
        Assert.Equal(before, Text);
        Assert.False(Manager.Actions.Find(static action => action.m_strActionName == "ACTION_ATTACK")!.IsInherited);
        Click(ObjectSearch.Find("RedoButton")!);
        Assert.DoesNotContain("action ACTION_ATTACK", Text);

        // Somebody else's work is never taken back.
        File.AppendAllText(folder.Root + Quadruped, "// mine");
        Click(ObjectSearch.Find("UndoButton")!);
        Assert.EndsWith("// mine", Text);
    }

    [Fact]
    public void What_a_search_finds_is_read_from_its_beginning()
    {
        Choose("EmberBadger2");
        Edit("ACTION_ATTACK", EDIT_ELEMENT_ACTIONS);
        Boxes.Find(static box => box.Event.m_strAEEffectName == nameof(AEEffectSound))!.Select();
        host.RunFrame();
        Click(ObjectSearch.Find("Search")!);
        InputState.Current.Type("a");
        host.RunFrame();
        var list = ObjectSearch.Find("SoundsScrollView")!.Get<ScrollView>()!;
        Assert.True(list.VisibleShare.Y < 1);
        Assert.Equal(1, list.NormalisedPosition.Y);
    }

    [Fact]
    public void A_decoration_hangs_where_another_one_hung_and_the_last_one_can_be_deleted()
    {
        Choose("EmberBadger2");
        AEUIController.Instance.GoToPanel(EDIT_MODEL_DECORATIONS);
        host.RunSeconds(0.5);
        Click(ObjectSearch.Find("NewDecorationButton")!);
        host.RunSeconds(0.5);
        Click(Row("Firefly"));
        Click(Row("Orbit"));
        var carried = Manager.m_CurrentlyEditingModel!.Get<AEDecorationsController>()!;
        carried.Decorations[0].m_pDecorationBehaviour!.GetJSONData["Pivot Position"] = "0.0,0.9,0.0";
        Click(Row("Static"));
        Click(ObjectSearch.Find("EditDecorationPanel")!.FindBelow("SaveButton")!);
        host.RunSeconds(0.5);
        Assert.Contains("0.9", Manager.Decorations[^1].m_strDecorationJSONData);
        while (Manager.Decorations.Count > 0)
        {
            Click(ObjectSearch.FindAll<Stonewake.Game.ActionsEditor.Widgets.AEComboPickerItemLogic>()[^1].Owner);
            Click(ObjectSearch.Find("DeleteDecorationButton")!);
            host.RunSeconds(0.5);
        }
        Assert.True(Row("All").ActiveInTree);
        Assert.Empty(messages);
    }

    [Fact]
    public void Work_that_cannot_be_saved_stays_open_until_it_can()
    {
        Choose("EmberBadger2");
        AEUIController.Instance.GoToPanel(EDIT_ELEMENT_ACTIONS);
        var before = Text;
        File.AppendAllText(folder.Root + Quadruped, "// mine");
        Manager.Actions[^1].m_fCameraUseProbability = 0.5f;
        Manager.SaveActionsData(false);
        Choose("DewBlob1");
        AEUIController.Instance.GoToPanel(EDIT_ELEMENT_ACTIONS);
        Assert.Equal(before + "// mine", Text);
        Assert.Equal("", Manager.Problem);

        Choose("EmberBadger2");
        AEUIController.Instance.GoToPanel(EDIT_ELEMENT_ACTIONS);
        Assert.NotEqual("", Manager.Problem);
        File.WriteAllText(folder.Root + Quadruped, before);
        AEUIController.Instance.GoToPanel(MAIN_MENU);
        Assert.Contains("action ACTION_ATTACK 1156 chance .5", Text);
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

    private static SceneObject Row(string action) => ObjectSearch.FindAll<Stonewake.Game.ActionsEditor.Widgets.AEComboPickerItemLogic>()
        .Find(row => row.Owner.FindBelow("Text")!.Get<TextView>()!.Text == action)!.Owner;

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

    private void Click(SceneObject thing)
    {
        var at = ((RectNode)thing.Node).WorldRect.Center;
        InputState.Current.Press(at);
        host.RunFrame();
        InputState.Current.Release(at);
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
