/*
 * Checks how XML templates and scene files become objects, and what is reported when they are
 * faulty. Each test writes its files into a temporary folder with Write, loads or makes them
 * through the headless host and compares the objects and the collected log. The probes are
 * components that templates name by class, and their attributes mark what the loader has to fill
 * in. Files must be written before they are first asked for.
 */
using System.Numerics;
using Stonewake.Engine.Assets;
using Stonewake.Engine.Graphics;
using Stonewake.Engine.Objects;
using Stonewake.Engine.Scenes;
using Stonewake.Engine.Ui;

namespace Stonewake.Engine.Tests.Ui;

/// <summary>Templates written for the test, beside the game's own parts and theme.</summary>
public sealed class TemplateTests : IDisposable
{
    /// <summary>
    /// The test framework makes a new instance for each test, so each has its own folder, host and
    /// log.
    /// </summary>
    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("stonewake-templates");
    private readonly HeadlessHost host;
    private readonly List<string> log = [];

    public TemplateTests()
    {
        var real = AssetFolder.Find().Root;
        // The link lets the engine find its theme, icons and parts such as BigButton, while Write
        // adds files only beside it.
        Directory.CreateSymbolicLink(Path.Combine(folder.FullName, "UI"), Path.Combine(real, "UI"));
        host = new HeadlessHost(new AssetFolder(folder.FullName));
        // Only messages written after the host has started are collected, so an empty log speaks
        // for the templates of the test alone.
        host.World.Log.Written += (_, message, _) => log.Add(message);
    }

    /// <summary>
    /// The recursive delete removes the link itself and does not go on into the folder it points
    /// to.
    /// </summary>
    public void Dispose() => folder.Delete(recursive: true);

    /// <summary>
    /// Covers the kinds of members a template can fill: public and private, fields and properties,
    /// values, references and lists. Its parts are all nullable, so one that is not found, such as
    /// Nowhere, is no error.
    /// </summary>
    public sealed class CardProbe : Component
    {
        [Part("Icon")] public ImageView? Icon;
        [Part("Title")] private TextView? title = null;
        [Part("Nowhere")] public SceneObject? Missing;
        [TemplateField] public int Price { get; set; }
        [TemplateField] public Colour Paint;
        [TemplateField] public TextAlign Side;
        [TemplateField] public RectNode? Body;
        [TemplateField] public List<TextView> Lines = [];
        [TemplateField] public int Mask;
        [TemplateField] public Sprite? Badge;
        public TextView? TitleWhenCreated;

        /// <summary>
        /// Keeps what title held at this moment, which shows that parts are filled in before
        /// OnCreated runs.
        /// </summary>
        protected override void OnCreated() => TitleWhenCreated = title;
    }

    /// <summary>
    /// Title and Card are not nullable and have to be found; Note is nullable and may be missing
    /// without a message.
    /// </summary>
    public sealed class NeedyProbe : Component
    {
        [Part("Title")] public TextView Title = null!;
        [Part("Card")] public CardProbe Card = null!;
        [Part("Note")] public TextView? Note = null;
        public int Taps;

        /// <summary>
        /// One method may answer several buttons, and each name is looked up and reported
        /// separately.
        /// </summary>
        [Tap("Ok"), Tap("Yes")] private void Count() => Taps++;
    }

    [Fact]
    public void A_template_gives_objects_components_values_and_references()
    {
        Write("Card", """
            <Node size="200 100" hidden="true">
              <Script class="CardProbe" Price="12" Paint="gold.dark/0.5" Side="right" Body="Body" Lines="Body/Title; Body/Note" Mask="Scene, Models" Badge="UI/Art/Frames/Badge" />
              <Node name="Body"><Image name="Icon" icon="Coin" /><Text name="Title" text="Hello" /><Text name="Note" /></Node>
            </Node>
            """);
        var card = host.World.Assets.Load<ObjectTemplate>("Card")!.Create().Get<CardProbe>()!;
        Assert.Empty(log);
        Assert.Equal("Card(Clone)", card.Owner.Name);
        // The template is hidden, so its copy starts switched off and OnCreated waits for
        // SetActive.
        Assert.Null(card.TitleWhenCreated);
        card.Owner.SetActive(true);
        Assert.Equal("Hello", card.TitleWhenCreated!.Text);
        // Icon lies two levels down, in Body, so a part is searched for at any depth below the
        // component.
        Assert.Same(card.Owner, card.Icon!.Node.Parent!.Parent!.Owner);
        Assert.Null(card.Missing);
        Assert.Same(card.Owner.FindChild("Body")!.Node, card.Body);
        Assert.Equal(["Title", "Note"], card.Lines.Select(line => line.Owner.Name));
        Assert.Equal((12, TextAlign.Right, Layers.Mask("Scene", "Models"), "Badge"), (card.Price, card.Side, card.Mask, card.Badge!.Name));
        // The number after the slash in gold.dark/0.5 is the alpha.
        Assert.Equal(0.5f, card.Paint.A);
    }

    [Fact]
    public void Parts_and_used_templates_take_values_and_inner_elements()
    {
        // The raw string is not interpolated, so the braces reach the file. The word after the bar
        // is used when the caller gives no amount, as Second does.
        Write("Inner", """<Row size="auto 40"><Text name="Amount" text="{amount|none}" /><Slot /></Row>""");
        Write("Outer", """
            <Node>
              <Use path="Inner" name="First" amount="7"><Image name="Extra" /></Use>
              <Use path="Inner" name="Second" />
              <BigButton name="Ok" text="Yes" color="leaf" />
            </Node>
            """);
        var root = host.World.Assets.Load<ObjectTemplate>("Outer")!.Root;
        Assert.Empty(log);
        Assert.Equal("7", root.FindChild("First/Amount")!.Get<TextView>()!.Text);
        // The inner element takes the place of Slot, which adds no level of its own to the path.
        Assert.NotNull(root.FindChild("First/Extra"));
        Assert.Equal("none", root.FindChild("Second/Amount")!.Get<TextView>()!.Text);
        Assert.Equal("Button@leaf", root.FindChild("Ok")!.Get<ImageView>()!.Sprite!.Name);
    }

    [Fact]
    public void What_is_wrong_is_named_with_its_place_and_the_rest_still_loads()
    {
        Write("Damaged", """
            <Node>
              <Image frame="Nonsense" />
              <Bogus />
              <Script class="NoSuchThing" />
              <Node colour="red" />
              <Script class="CardProbe" Price="many" Weight="2" />
              <Use path="Damaged" />
              <Text name="Fine" text="fine" />
            </Node>
            """);
        var root = host.World.Assets.Load<ObjectTemplate>("Damaged")!.Root;
        Assert.Equal(
            ["Damaged, line 2: frame=\"Nonsense\" cannot be read",
            "Damaged, line 3: there is no element Bogus", "Damaged, line 4: there is no component NoSuchThing",
             "Damaged, line 5: there is no attribute colour", "Damaged, line 7: Damaged contains itself",
             "Damaged, line 6: CardProbe.Price=\"many\" is no Int32", "Damaged, line 6: CardProbe has no template field Weight"], log);
        // One bad element does not stop the elements after it from being loaded.
        Assert.NotNull(root.FindChild("Fine"));
    }

    [Fact]
    public void What_a_template_lacks_is_reported_and_can_still_be_used()
    {
        Write("Lame", """
            <Node>
              <BigButton name="Ok" text="Ok"><Node name="Title" script="NeedyProbe" /></BigButton>
            </Node>
            """);
        // The probe sits inside the button Ok, and its search goes only downwards, so even Ok
        // counts as missing.
        string[] missing =
        [
            "Lame, line 2: NeedyProbe finds no TextView called Title", "Lame, line 2: NeedyProbe finds no CardProbe called Card",
            "Lame, line 2: NeedyProbe finds no PushButton called Ok", "Lame, line 2: NeedyProbe finds no PushButton called Yes",
        ];
        // The check goes through more templates than this one and sorts its problems, hence the
        // filter and the ordinal order.
        Assert.Equal(missing.Order(StringComparer.Ordinal), TemplateCheck.Run(host.World.Assets).Where(problem => problem.StartsWith("Lame")));
        var canvas = new SceneObject("Canvas", rect: true);
        var first = canvas.Node.Make("Lame").GetBelow<NeedyProbe>()!;
        var second = canvas.Node.Make("Lame").GetBelow<NeedyProbe>()!;
        // After the check and two copies each message is there once, in the order in which the
        // members are declared.
        Assert.Equal(missing, log);
        Assert.Null(first.Note);
        // Title was not found and still is not null: the field holds a text that can be used like
        // any other but takes no part in the scene.
        first.Title.Text = "Seen by nobody";
        first.Title.Owner.SetActive(true);
        first.Card.Owner.SetActive(true);
        host.RunFrame();
        // Even switching the objects on and running a frame must not start them.
        Assert.False(first.Title.IsRunning || first.Card.IsRunning);
        // Each copy gets objects of its own, so what is written to one does not show up in the
        // other.
        Assert.NotSame(first.Title, second.Title);
        Assert.NotEqual(first.Title.Text, second.Title.Text);
    }

    [Fact]
    public void Marked_methods_answer_the_buttons_of_their_own_copy()
    {
        Write("Asks",
            """<Node script="NeedyProbe"><Text name="Title" /><Node name="Card" script="CardProbe" /><BigButton name="Ok" text="Ok" /><BigButton name="Yes" text="Yes" /></Node>""");
        var canvas = new SceneObject("Canvas", rect: true).Node;
        NeedyProbe first = canvas.Make<NeedyProbe>("Asks"), second = canvas.Make<NeedyProbe>("Asks");
        first.Owner.FindBelow("Ok")!.Get<PushButton>()!.Click();
        first.Owner.FindBelow("Yes")!.Get<PushButton>()!.Click();
        // Both copies hold buttons with the same names, so a search that went beyond the own copy
        // would count in the second as well.
        Assert.Equal((2, 0), (first.Taps, second.Taps));
        Assert.Empty(log);
    }

    [Fact]
    public void A_place_that_is_left_before_it_has_come_does_not_come()
    {
        Write("Scene/Yard", """<Scene><Object name="Arena" /></Scene>""");
        var scenes = host.World.Scenes;
        var left = scenes.AddAsync("Yard");
        // The scene is closed while its request is still under way. The request must nevertheless
        // come to an end, or Await would fail.
        scenes.Close("Yard");
        Await(left);
        host.RunFrame();
        Assert.False(scenes.IsLoaded("Yard"));

        // Whoever comes back finds it.
        var again = scenes.AddAsync("Yard");
        Await(again);
        // A single root shows that the abandoned request has not left a second Arena behind.
        Assert.Single(scenes.Find("Yard")!.Roots);

        // Loading goes on only while frames run, so the condition runs one each time it is asked.
        // The time limit turns a request that never ends into a failure instead of a hang.
        void Await(SceneRequest request) => Assert.True(SpinWait.SpinUntil(() =>
        {
            host.RunFrame();
            return request.IsDone;
        }, TimeSpan.FromMinutes(15)));
    }

    [Fact]
    public void A_scene_file_fills_a_scene_with_its_roots()
    {
        Write("Scene/Yard", """
            <Scene>
              <Object name="Arena" layer="Scene" position="1 2 3" angles="0 90 0" scale="2">
                <Object name="Camera" tag="MainCamera" script="ViewCamera"><Script class="ViewCamera" FieldOfView="40" LayerMask="Scene" /></Object>
              </Object>
            </Scene>
            """);
        host.World.Scenes.Open("Yard");
        Assert.Empty(log);
        var arena = ObjectSearch.Find("Arena")!;
        Assert.Equal((new Vector3(1, 2, 3), Layers.Number("Scene")), (arena.Node.Position, arena.Layer));
        Assert.Equal(90, arena.Node.LocalAngles.Y, 0.01f);
        Assert.Equal(40, ViewCamera.Main!.FieldOfView);
        // The script attribute and the Script element name the same class. They share one
        // component, which the element fills with values.
        Assert.Single(arena.FindChild("Camera")!.Components);
    }

    private void Write(string path, string text)
    {
        // The path is the name under which the file is loaded, without its ending. It may contain
        // folders, such as Scene/Yard, which are made as needed.
        var file = Path.Combine(folder.FullName, path + ".xml");
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllText(file, text);
    }
}
