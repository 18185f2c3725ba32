using Stonewake.Engine.Input;
using Stonewake.Engine.Ui;
using Stonewake.Rules.Economy;

namespace Stonewake.Tests;

/// <summary>What a player sees and does.</summary>
public sealed partial class PlayedGame
{
    /// <summary>Seconds after which a tap has shown what it does.</summary>
    private const double Moment = 0.5;

    /// <summary>Milliseconds on a quiet machine.</summary>
    private const int LongestCover = 10_000;

    private static InputState Input => InputState.Current;

    /// <summary>Opens a screen or a popup, without the way that leads to it.</summary>
    /// <param name="name">As the managers call it: "CityBuilding" for "UI/Screens/ScreenCityBuilding".</param>
    public T Open<T>(string name, string parameters = "") where T : UIBase
    {
        var made = typeof(IPopup).IsAssignableFrom(typeof(T))
            ? PopupManager.Instance.enqueue(name, name, parameters, UIManager.eUILayer.E_NORMAL_UI)
            : ScreenManager.Instance.enqueue(name, parameters, UIManager.eUILayer.E_NORMAL_UI);
        Run(Moment);
        return made.Exists()
            ? made.Get<T>() ?? throw new InvalidOperationException($"{name} is no {typeof(T).Name}.")
            : throw new InvalidOperationException($"{name} does not open.");
    }

    /// <summary>Goes to another place of the game.</summary>
    public void Go(ManagerGameFlow.eGameState place, params string[] parameters)
    {
        var flow = ManagerGameFlow.getThis();
        RunUntil(() => flow.CanChangeState);
        if (!flow.changeState(place, null, parameters)) throw new InvalidOperationException($"No way leads from {flow.CurrentState} to {place}.");
        RunUntil(() => flow.CanChangeState);
        Run(Moment);
    }

    /// <summary>The screens and popups that are open, the front one first.</summary>
    public IEnumerable<SceneObject> Places() => World.Service<CanvasList>().Canvases
        .Where(static canvas => canvas.Node.Parent is null && !canvas.IsInWorld)
        .Reverse()
        .SelectMany(static canvas => canvas.Node.Children.Reverse())
        .Where(static place => place.Owner.ActiveSelf && (place.Owner.Get<UIBase>().Exists() || place.Owner.Name.StartsWith("HLPXCanvas", StringComparison.Ordinal)))
        .Select(static place => place.Owner);

    /// <summary>Something that can be seen, by its name. The front place has it first.</summary>
    public SceneObject? Find(string name) => Places().Select(place => Named(place, name).FirstOrDefault()).FirstOrDefault(static found => found.Exists());

    /// <summary>Taps what has this name and can be reached by a pointer: nothing covers it.</summary>
    public void Tap(string name)
    {
        foreach (var thing in Places().SelectMany(place => Named(place, name)))
            if (Reach(thing) is { } point)
            {
                Tap(point);
                return;
            }
        throw new InvalidOperationException($"No {name} can be tapped. Open: {string.Join(", ", Places().Select(static place => place.Name))}.");
    }

    /// <summary>The Clinks on the scratch cards of <see cref="WinClinks"/>.</summary>
    public static int Prize { get; } = Rows<TLotteryReward>().SelectMany(static card => card.Cells).First(static cell => cell.Good == "sc").Amount;

    /// <summary>Scratches a card that brings some Clinks: what a test wins that needs to win something. The first one is free.</summary>
    public static void WinClinks()
    {
        var cards = DefinitionsManager.SharedInstance.Table<TLotteryReward>();
        RandomMD5.getInstanceWithSeed(Enumerable.Range(0, 1000).First(seed => cards[new Md5Sequence(seed).Next(cards.Count)].CanWin("sc", Prize)));
        var isFree = FreebiesManager.Instance.isFree(FreebiesManager.eType.E_LOTTERY);
        if (!isFree) PlayerProfile.Instance.decCurrency(Currency.eType.E_HARD, cards[0].HcToRetry);
        ManagerGameFlow.getThis().addActionLotteryStart(isFree,
            static _ => ManagerGameFlow.getThis().addActionLotteryEnd(TSingleReward.eRewardType.sc, Prize, null));
    }

    /// <summary>Nothing lies over it now, not even a message that soon goes.</summary>
    public static bool CanReach(SceneObject thing) => Reach(thing) is not null;

    public void Tap(SceneObject thing) => Tap(Reach(thing) ?? throw new InvalidOperationException($"{thing.Name} cannot be reached, {Cover(thing)} lies over it."));

    private static string Cover(SceneObject thing)
    {
        var names = new List<string>();
        for (var node = PointerRouter.Current.Hit(((RectNode)thing.Node).WorldRect.Center)?.Node; node is not null; node = node.Parent) names.Add(node.Owner.Name);
        return names.Count == 0 ? "nothing" : string.Join(" in ", names);
    }

    /// <summary>Somebody or something on the stage of a battle.</summary>
    public void TapOnStage(SceneObject thing)
    {
        var place = BattleCameraManager.SharedInstance.SceneCam!.WorldToScreen(thing.GetBelow<BoxShape>()!.WorldBounds.Centre);
        Tap(new Vector2(place.X, place.Y));
    }

    /// <summary>The text that stands in the thing with this name; empty when there is none to be seen.</summary>
    public string Text(string name) => Find(name).Exists(out var thing) && thing.GetBelow<TextView>().Exists(out var text) ? text.Text : "";

    /// <summary>Taps a field, types and confirms.</summary>
    public void Write(string name, string text)
    {
        Tap(name);
        if (PointerRouter.Current.Focused is not { } field) throw new InvalidOperationException($"{name} is no field.");
        field.Text = "";
        Input.Type(text);
        Run(0.1);
        Press(Key.Enter);
    }

    public void Press(Key key)
    {
        Input.PressKey(key);
        Run(0.05);
        Input.ReleaseKey(key);
        Run(Moment);
    }

    /// <summary>Taps a place of the window, in pixels.</summary>
    public void Tap(Vector2 point)
    {
        Input.Press(point);
        Run(0.07);
        Input.Release(point);
        Run(Moment);
        // Whoever sees a cover waits until it has gone.
        var start = Environment.TickCount64;
        while (GameLoop.getThis().Exists() && FadeBlocker.Instance.isFading && !Patience.HasEnded(start, LongestCover)) RunFrame();
    }

    /// <summary>Carries something to another place: first out of its row, then on.</summary>
    public void Drag(SceneObject thing, SceneObject goal)
    {
        var (from, to) = (((RectNode)thing.Node).WorldRect.Center, ((RectNode)goal.Node).WorldRect.Center);
        Input.Press(from);
        Run(0.07);
        foreach (var share in new[] { 0.1f, 0.5f, 1 })
        {
            Input.Move(Vector2.Lerp(from, new Vector2(share < 1 ? from.X : to.X, to.Y), share));
            Run(0.07);
        }
        Input.Release(to);
        Run(Moment);
    }

    private static IEnumerable<SceneObject> Named(SceneObject place, string name)
    {
        if (!place.ActiveSelf) yield break;
        if (place.Name == name) yield return place;
        foreach (var child in place.Node.Children)
            foreach (var found in Named(child.Owner, name)) yield return found;
    }

    private static Vector2? Reach(SceneObject thing)
    {
        if (thing.Node is not RectNode { WorldRect: var area }) return null;
        for (var node = PointerRouter.Current.Hit(area.Center)?.Node; node is not null; node = node.Parent)
            if (node == thing.Node) return area.Center;
        return null;
    }
}
