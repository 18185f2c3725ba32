using Stonewake.Game.ActionsEditor;

namespace Stonewake.Game.Tests.ActionsEditor;

public sealed class ActionsFileTests : IDisposable
{
    private const string Path = "Scene/Creatures/Blob/ActionsData/CharacterActionsData_fire";

    private const string Written = """
        extends Scene/Actions/Others   // they come first

        // Hops onto its target.
        action ACTION_ATTACK ACTION_BITE 1000
        clip walk for 260 speed 2.20
        // Not too early.
        show {Element}Hit lands 636 on target   // burns
        sound impact_{element} at 636
        hit at 636

        action ACTION_IDLE 2000
        clip idle
        """;

    private static readonly AssetFolder Assets = AssetFolder.Find();

    private readonly TestGame game = new();
    private readonly AssetFolder folder = new(Directory.CreateTempSubdirectory("stonewake-test-").FullName);

    /// <summary>Each file, as it is seen with one element if it is written for all.</summary>
    public static TheoryData<string> Files =>
        [.. Directory.GetFiles(Assets.Root, "*.actions", SearchOption.AllDirectories).Select(
            static file => System.IO.Path.ChangeExtension(System.IO.Path.GetRelativePath(Assets.Root, file),
            null)
            .Replace('\\', '/').Replace("_element", "_fire"))];

    [Theory]
    [MemberData(nameof(Files))]
    public void What_nobody_has_changed_is_written_to_the_byte_and_each_action_written_anew_reads_back(string path)
    {
        var file = new ActionsFile(Assets, path, AELists.ForAll);
        var data = file.Read();
        Assert.Equal(File.ReadAllText(file.File), file.Write(data));

        var before = data.m_kCharacterActions.ConvertAll(static action => action.m_kActionEvents.ConvertAll(Tell));
        foreach (var action in data.m_kCharacterActions)
        {
            (action.Line, action.IsInherited) = (0, false);
            action.m_kActionEvents.ForEach(static happening => happening.Line = 0);
        }
        var again = ActionsDataLoader.Read(ActionsDataLoader.For("fire", file.Write(data)), path, Assets);
        Assert.Equal(data.m_kCharacterActions.Select(static action => (action.m_strActionName, action.m_strAssignedGameAction, action.m_iNeutralActionTimeMS)),
            again.m_kCharacterActions.Select(static action => (action.m_strActionName, action.m_strAssignedGameAction, action.m_iNeutralActionTimeMS)));
        Assert.Equal(before, again.m_kCharacterActions.ConvertAll(static action => action.m_kActionEvents.ConvertAll(Tell)));
    }

    /// <summary>The lines that go, then those that come.</summary>
    [Theory]
    [InlineData("later", "show {Element}Hit lands 636 on target   // burns", "show {Element}Hit lands 736 on target   // burns")]
    [InlineData("sooner", "sound impact_{element} at 636", "sound impact_{element} at 536")]
    [InlineData("other effect", "show {Element}Hit lands 636 on target   // burns", "show {Element}Charge lands 636 on target   // burns")]
    [InlineData("effect of fire only", "show {Element}Hit lands 636 on target   // burns", "show Blow lands 636 on target   // burns")]
    [InlineData("longer idle", "action ACTION_IDLE 2000|clip idle", "action ACTION_IDLE 3000|clip idle for 2000")]
    [InlineData("new event", "", "show {Element}Hit lands 500 on target")]
    [InlineData("without the hit", "hit at 636", "")]
    [InlineData("inherited", "", "|action ACTION_DIE 700 chance .5|clip die speed .5")]
    [InlineData("height", "", "height .25")]
    public void Only_the_lines_of_what_has_changed_are_others(string change, string gone, string come)
    {
        var (file, data) = Open();
        var attack = data.m_kCharacterActions.FindAll(static action => action.m_strActionName is "ACTION_ATTACK" or "ACTION_BITE");
        foreach (var action in attack)
            switch (change)
            {
                case "later": action.m_kActionEvents[1].m_fStartingTime += 0.1f; break;
                case "sooner": action.m_kActionEvents[2].m_fStartingTime -= 0.1f; break;
                case "other effect": Set(action.m_kActionEvents[1], "ParticleSelected", "FireCharge"); break;
                case "effect of fire only": Set(action.m_kActionEvents[1], "ParticleSelected", "Blow"); break;
                case "without the hit": action.m_kActionEvents.RemoveAt(3); break;
                case "new event":
                    action.AddTimeLineEvent(new ActionEvent
                    {
                        m_strAEEffectName = nameof(AEEffectParticle2D), m_fStartingTime = 0.5f, m_fDurationTime = 0.02f,
                        m_strAEEffectJSONData =
                            """{"ParticlePath":"Scene/Effects/","ParticleSelected":"FireHit","ParticleScale":"1.0","ParticleOffset":"0.000, 0.000, 0.500","ParticleRotation":"0.000, 0.250, 0.000","FitModel":"true","Shuriken":"false"}"""
                    });
                    break;
            }
        if (change == "longer idle")
        {
            var idle = data.GetActionByName("ACTION_IDLE")!;
            ActionsManager.StretchActionEvents(idle.m_kActionEvents, 2000, 3000);
            idle.m_iNeutralActionTimeMS = 3000;
        }
        if (change == "inherited")
        {
            var die = data.GetActionByName("ACTION_DIE")!;
            (die.IsInherited, die.Line, die.m_fCameraUseProbability) = (false, 0, 0.5f);
            die.m_kActionEvents[0].Line = 0;
            data.m_kCharacterActions.Remove(die);
            data.m_kCharacterActions.Add(die);
        }
        if (change == "height") data.m_fModelDefaultHeight = 0.25f;

        Assert.True(file.Save(data));
        string[] before = Written.Split('\n'), after = File.ReadAllText(file.File).Split('\n');
        Assert.Equal(gone, string.Join('|', before.Except(after)));
        Assert.Equal(come, string.Join('|', change == "inherited" ? after[before.Length..^1] : after.Except(before)));
        Assert.False(file.Save(data));
        Assert.False(new ActionsFile(folder, Path, AELists.ForAll).Save(new ActionsFile(folder, Path, AELists.ForAll).Read()));
    }

    /// <summary>The file says "lamp" where an index below 0 adds one, and leaves out the one with this index where there is no name.</summary>
    [Theory]
    [InlineData(-1, "Lamp", "|// Two for all.|decoration Mote|decoration Mote with Duration=5   // slower||// By hand.|decoration Lift|decoration Lamp|")]
    [InlineData(1, "Lamp", "|// Two for all.|decoration Mote|decoration Lamp // slower||// By hand.|decoration Lift|")]
    [InlineData(0, "", "|// Two for all.|decoration Mote with Duration=5   // slower||// By hand.|decoration Lift|")]
    [InlineData(2, "", "|// Two for all.|decoration Mote|decoration Mote with Duration=5   // slower|")]
    public void Decorations_keep_what_their_author_wrote_beside_them(int index, string name, string head)
    {
        Write("Scene/Actions/Others", "action ACTION_DIE 700\n");
        Write("Scene/Creatures/Blob/ActionsData/CharacterActionsData_element", """
            extends Scene/Actions/Others

            // Two for all.
            decoration Mote
            decoration Mote with Duration=5   // slower

            // By hand.
            decoration Lift

            action ACTION_IDLE 2000
            clip idle
            """);
        var file = new ActionsFile(folder, Path, AELists.ForAll);
        var data = file.Read();
        var lamp = new DecorationData(name, "", "", "", "{}");
        if (index < 0) data.m_kCharacterDecorations.Add(lamp);
        else if (name == "") data.m_kCharacterDecorations.RemoveAt(index);
        else data.m_kCharacterDecorations[index] = lamp;
        Assert.True(file.Save(data));
        Assert.Equal($"extends Scene/Actions/Others|{head}|action ACTION_IDLE 2000|clip idle", File.ReadAllText(file.File).Replace('\n', '|').TrimEnd('|'));
        Assert.Equal(data.m_kCharacterDecorations, file.Read().m_kCharacterDecorations);
    }

    [Fact]
    public void Actions_that_shared_their_lines_part_when_one_of_them_is_changed_or_moved()
    {
        var (file, data) = Open();
        var bite = data.GetActionByName("ACTION_BITE")!;
        bite.m_kActionEvents.RemoveAt(0);
        data.m_kCharacterActions.Remove(bite);
        data.m_kCharacterActions.Add(bite);
        Assert.True(file.Save(data));
        var text = File.ReadAllText(file.File);
        Assert.Contains("// Hops onto its target.\naction ACTION_ATTACK 1000\nclip walk for 260 speed 2.20\n", text);
        Assert.EndsWith(
            "clip idle\n\naction ACTION_BITE 1000\n// Not too early.\nshow {Element}Hit lands 636 on target   // burns\nsound impact_{element} at 636\nhit at 636\n",
            text);
    }

    [Fact]
    public void Nothing_is_written_over_what_somebody_else_has_written_meanwhile()
    {
        var (file, data) = Open();
        File.AppendAllText(file.File, "\n// mine");
        data.m_fModelDefaultHeight = 1;
        Assert.Throws<IOException>(() => file.Save(data));
        Assert.EndsWith("// mine", File.ReadAllText(file.File));
    }

    public void Dispose()
    {
        game.Dispose();
        Directory.Delete(folder.Root, recursive: true);
    }

    private (ActionsFile, ActionsData) Open()
    {
        Write("Scene/Creatures/Blob/ActionsData/CharacterActionsData_element", Written);
        Write("Scene/Actions/Others", "action ACTION_DIE 700\nclip die speed .5\n");
        var file = new ActionsFile(folder, Path, AELists.ForAll);
        return (file, file.Read());
    }

    private void Write(string path, string text)
    {
        Directory.CreateDirectory(System.IO.Path.GetDirectoryName(folder.Root + path)!);
        File.WriteAllText(folder.Root + path + ".actions", text);
    }

    private static void Set(ActionEvent happening, string key, string value)
    {
        happening.Parameters[key] = value;
        happening.m_strAEEffectJSONData = happening.Parameters.ToJsonString();
    }

    private static string Tell(ActionEvent happening) =>
        $"{happening.m_strAEEffectName} {happening.m_iAEEffectTrackIndex} {happening.m_fStartingTime} {happening.m_fDurationTime} {happening.m_bMuted} {happening.m_strAEEffectJSONData}";
}
