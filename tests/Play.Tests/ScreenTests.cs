/*
 * Plays through screens, popups and lists with simulated pointer and keys, and measures how long
 * the game works for it. The constructor loads the game's content, fills the collection with 500
 * creatures and registers the class itself as a loader, because the screen under test has no
 * template but the one that Load builds. Open enqueues that screen, whose configure makes the
 * list. Frame runs and times one step, Settle runs many at a steady pace, and Finish waits for
 * painting; Tap, Drag and Key give the input and then settle, so that its effect can be checked at
 * once.
 */
using System.Diagnostics;
using Stonewake.Engine.Desktop;
using Stonewake.Engine.Input;
using Stonewake.Engine.Ui;

namespace Stonewake.Play.Tests;

/// <summary>Screens, popups and lists as the player meets them: by pointer and keys in a real window.</summary>
public sealed class ScreenTests : IAssetLoader, IDisposable
{
    /// <summary>A list below a bar with the player's name.</summary>
    public sealed class ScreenOfCreatures : IScreen
    {
        /// <summary>
        /// Null until configure has run.
        /// </summary>
        public UIScrollList List = null!;

        public override string NavBar => "ScreenNavigationBarAvatarCustomizer";
        public override INavBar.eItem[] LeftNavBarComponents => [INavBar.eItem.E_BACK_BUTTON];
        public override INavBar.eItem[] RightNavBarComponents => [INavBar.eItem.E_CURRENCY_SOFT, INavBar.eItem.E_CURRENCY_HARD];
        public override Action BackCallback => close;

        public override void configure(string parameters)
        {
            List = new UIScrollList(ScrollBox.eScrollType.E_VERTICAL, Owner, true, false, false,
                UIScrollListFilterClass.idObtainedAll(true, false, CreatureStats.eMode.E_CLASS_LEVEL,
                    UIScrollListFilterTypeCreature.eScreenFilter.CHARACTER_MANAGEMENT, null, null));
            // Whichever card is tapped, the same question opens, so the tests need not know which
            // creature it shows.
            List.setCallbackTapElement(_ => PopupManager.Instance.enqueue("DialogConfirm",
                "DialogConfirm", "TID_EXIT_GAME_BODY,TID_EXIT_GAME", UIManager.eUILayer.E_NORMAL_UI));
        }
    }

    private readonly VirtualScreen screen = new();
    private readonly DesktopHost host;
    private readonly List<string> problems = [];

    public ScreenTests()
    {
        var log = ProblemLog.Into(problems);
        host = new DesktopHost("Stonewake", AssetFolder.Find(), new PreferenceStore(null, log), log);
        // Settle keeps the pace itself where one is needed.
        host.World.Window.TargetFrameRate = 0;
        // Has to come before the first Open, which needs the template from Load.
        host.World.Assets.Add(this);
        TranslationsManager.Instance.setLanguageFromISOStringNoUI("en", persist: false);
        ContentManager.InitDefinitions();
        GameContentManager.Instance.initializeContent();
        AvatarManager.Instance.loadAvatar(null, 1, 0);
        AvatarManager.Instance.Name = "Wren";
        ManagerBack.getThis();
        ManagerGameFlow.getThis().CurrentState = ManagerGameFlow.eGameState.E_CITY_BUILDING;
        var skus = CreatureManager.Instance.Skus.ToArray();
        // Goes round the skus until 500 are added: with 30 of them, number 30 is the first one
        // again. The content has to be loaded by now, since an empty array would divide by zero.
        for (var i = 0; i < 500; i++) CreatureManager.Instance.addCreature(skus[i % skus.Length]);
    }

    public Type AssetType => typeof(ObjectTemplate);

    /// <summary>Makes the template of the screen.</summary>
    public Asset? Load(AssetStore store, string path)
    {
        // Null for all other paths, as this loader knows one template only.
        if (path != "UI/Screens/ScreenOfCreatures") return null;
        // Anchors from zero to one with no extra size make the root fill its parent, whatever the
        // size of the window.
        var root = SceneObject.Inert("ScreenOfCreatures", rect: true);
        (((RectNode)root.Node).AnchorMin, ((RectNode)root.Node).AnchorMax, ((RectNode)root.Node).SizeDelta) = (Vector2.Zero, Vector2.One, Vector2.Zero);
        root.Add<ScreenOfCreatures>().NeedsToLoadBackground = true;
        var box = SceneObject.Inert("Box", rect: true, root);
        (((RectNode)box.Node).SizeDelta, ((RectNode)box.Node).AnchoredPosition) = (new Vector2(1600, 860), new Vector2(0, -70));
        box.Add<ScrollBox>().Gap = new Vector2(26, 24);
        return new ObjectTemplate(root);
    }

    public void Dispose()
    {
        host.Dispose();
        screen.Dispose();
    }

    [Fact]
    public void Five_hundred_creatures_open_at_once_and_scroll_smoothly()
    {
        // The first pictures and letters of a run are painted here.
        Open();
        Settle(90);
        // Closed again, so that the measured Open below builds the screen anew with its pictures
        // already painted.
        ScreenManager.Instance.closeAll();
        Settle(2);

        var costs = new List<double>();
        var start = ThreadClock.Now;
        var shown = Open();
        // Opening does work before any frame runs, so it is measured apart and added to the first
        // frame below.
        var opening = ThreadClock.Now - start;
        do costs.Add(Frame());
        while (!shown.List.Loaded);
        costs.Add(Finish());
        Assert.Equal(500, shown.List.Count);
        // In milliseconds: 200 for everything until the list is shown, and 33 for a single frame,
        // where the first one includes the opening.
        Assert.InRange(opening + costs.Sum(), 0, 200);
        Assert.InRange(opening + costs[0], 0, 33);
        Assert.InRange(costs.Max(), 0, 33);

        Settle(90);
        costs.Clear();
        // Goes from the top at 0 to the end at 1 in 121 frames.
        for (var i = 0; i <= 120; i++)
        {
            shown.List.scrollTo(i / 120f);
            costs.Add(Frame());
        }
        // Once sorted, entry 60 is the median of the 121, and entry 110 leaves the ten slowest
        // frames out.
        costs.Sort();
        // A picture of a creature that comes into view may take a frame longer.
        Assert.InRange(costs[60], 0, 16);
        Assert.InRange(costs[110], 0, 33);
        Assert.Equal([], problems);
    }

    [Fact]
    public void The_player_opens_types_scrolls_and_goes_back()
    {
        var shown = Open();
        Settle(60);
        Shoot("list");

        // The name in the bar: a tap, letters, Enter.
        Tap(Below(shown, "AvatarNameEditButton"));
        var field = Below(shown, "InputField").Get<TextField>()!;
        Assert.True(field.IsFocused);
        Input.Type("Roo");
        Settle(2);
        // Takes the last letter from "Roo", so that "d!" makes it "Rod!".
        Key(Engine.Input.Key.Backspace);
        Input.Type("d!");
        Settle(2);
        Assert.Equal("Rod!", field.Text);
        // The first Back only leaves the field, and the screen has to stay open.
        Key(Engine.Input.Key.Back);
        Assert.True(!field.IsFocused && shown.Exists());

        // Wheel and drag move the list; a drag is no tap.
        var middle = Below(shown, "Box");
        Input.Move(Centre(middle));
        Input.Turn(new Vector2(0, -3));
        Settle(2);
        var wheeled = shown.List.ScrollPosition;
        // An upward drag moves the list on in the same direction as the wheel did, so the position
        // must grow further.
        Drag(Centre(middle), new Vector2(0, 160));
        Assert.True(wheeled > 0 && shown.List.ScrollPosition > wheeled && !PopupManager.Instance.PopupsOpen);
        // At 8 milliseconds or more each, these frames give the list at least 1.6 seconds to come
        // to rest before a card's place is read.
        Settle(200);

        // A tap opens a popup within a tenth of a second, however often it is repeated.
        var card = shown.List.Box!.Objects.Where(static element => element.ActiveSelf).ElementAt(10);
        // Not done with Tap, whose three frames would be missing from the measured cost.
        Input.Press(Centre(card));
        Input.Release(Centre(card));
        var cost = 0.0;
        do cost += Frame();
        while (!PopupManager.Instance.PopupsOpen);
        Assert.InRange(cost + Finish(), 0, 100);
        Tap(card);
        Settle(40);
        Shoot("question");
        var question = PopupManager.Instance.get("DialogConfirm")!;
        var message = PopupDialogSystemMessage.OpenDialogSystemMessage(PopupDialogSystemMessage.eType.E_SHOP_NOT_AVAILABLE,
            UIManager.eUILayer.E_SYSTEM_MESSAGES_UI)!;
        Settle(40);
        Shoot("stack");

        // Back through everything, one press each, and no farther than the last screen.
        Key(Engine.Input.Key.Back);
        Settle(30);
        // The system message lies above the question, so one Back closes the message alone.
        Assert.True(!message.Exists() && question.Exists());
        Tap(question.FindBelow("ButtonNo")!);
        Settle(30);
        Assert.True(!question.Exists() && shown.Exists());
        Key(Engine.Input.Key.Back);
        Settle(10);
        Tap(Below(shown, "BackButton(Clone)"));
        Settle(10);
        // Neither the Back key nor the button in the bar may close the last screen.
        Assert.True(shown.Exists() && shown.Loaded);
        Assert.Equal([], problems);
    }

    /// <summary>Whoever leaves before all pictures are taken leaves nobody sitting there.</summary>
    [Fact]
    public void The_wardrobe_shows_all_hair_on_the_avatar()
    {
        var wardrobe = ScreenManager.Instance.enqueue("AvatarCustomize", "", UIManager.eUILayer.E_NORMAL_UI)!;
        Settle(10);
        Tap(wardrobe.FindBelow("HairButton")!);
        var count = AvatarConfigurationsManager.Instance.countHairsForGenre(AvatarManager.Instance.Genre);
        // A busy machine draws few frames, and each picture has to be taken all the same.
        host.IsBlind = true;
        Patience.Await(() => Pictures().Length >= count, () => Settle(1));
        host.IsBlind = false;
        Shoot("hair");
        Assert.Equal(count, Pictures().Length);
        // A target may exist and still be blank, so its pixels are read back too.
        Assert.All(Pictures(), picture => Assert.Contains(host.World.Service<GraphicsDevice>().Backend!.Read(picture)!.Pixels, static part => part > 0));

        // Closes the wardrobe just while an avatar sits for its picture, the moment at which one
        // could be left behind.
        Tap(wardrobe.FindBelow("HeadButton")!);
        while (!IsSomebodySitting()) Settle(1);
        ScreenManager.Instance.closeAll();
        Settle(2);
        Assert.False(IsSomebodySitting());
        Assert.Equal([], problems);

        PictureTarget[] Pictures() => [.. wardrobe.GetAllBelow<ScreenAvatarMainCustomizeItemHair>().Select(static item => item.Picture.Texture).OfType<PictureTarget>()];
        bool IsSomebodySitting() => host.World.Roots.Any(static root => root.Name == "Avatar Camera");
    }

    private static InputState Input => InputState.Current;

    /// <summary>
    /// The manager completes the name: "OfCreatures" ends up as the path
    /// "UI/Screens/ScreenOfCreatures" that Load answers to.
    /// </summary>
    private static ScreenOfCreatures Open() => ScreenManager.Instance.enqueue("OfCreatures", "", UIManager.eUILayer.E_NORMAL_UI)!.Get<ScreenOfCreatures>()!;
    private static SceneObject Below(Component start, string name) => start.Owner.FindBelow(name)!;
    private static Vector2 Centre(SceneObject thing) => ((RectNode)thing.Node).WorldRect.Center;

    /// <summary>Milliseconds that the game works for one frame.</summary>
    private double Frame()
    {
        var start = ThreadClock.Now;
        host.World.Loop.RunFrame();
        // Popups are moved on here and not by the loop's frame, so a test that ran the loop
        // directly would miss this step.
        PopupManager.Instance.update();
        return ThreadClock.Now - start;
    }

    /// <summary>Others paint the pictures, and how many frames wait for them depends on the machine. So only the last one counts, which shows them.</summary>
    private double Finish()
    {
        // Stays 0 if nothing is left to paint, so that adding it to a cost does no harm.
        var last = 0.0;
        while (!host.Ui.IsComplete) last = Frame();
        return last;
    }

    /// <summary>Frames at the pace of a screen, so that everything that moves comes to its end.</summary>
    private void Settle(int frames)
    {
        for (var i = 0; i < frames; i++)
        {
            // A frame that is done early waits until 8 milliseconds have passed; a slower one is
            // followed by the next at once.
            var start = Stopwatch.GetTimestamp();
            Frame();
            while (Stopwatch.GetElapsedTime(start).TotalMilliseconds < 8) Thread.Yield();
        }
    }

    private void Tap(SceneObject thing)
    {
        Input.Press(Centre(thing));
        Input.Release(Centre(thing));
        Settle(3);
    }

    private void Drag(Vector2 start, Vector2 way)
    {
        // The way is covered in ten steps with a frame after each, so the list sees a movement and
        // not a jump: 160 becomes 16 per frame.
        Input.Press(start);
        Settle(2);
        for (var i = 1; i <= 10; i++)
        {
            Input.Move(start + way * i / 10);
            Settle(1);
        }
        Input.Release(start + way);
        Settle(2);
    }

    /// <summary>
    /// Within this class a plain Key in an expression means this method, which is why callers write
    /// Engine.Input.Key.
    /// </summary>
    private void Key(Key key)
    {
        Input.PressKey(key);
        Input.ReleaseKey(key);
        Settle(2);
    }

    private void Shoot(string name) => host.Shoot(name, () => Frame());
}
