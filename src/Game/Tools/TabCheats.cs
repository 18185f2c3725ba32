using System.Globalization;
using Stonewake.Engine.Ui;

namespace Stonewake.Game.Tools;

/// <summary>Changes a developer's own game.</summary>
public sealed class TabCheats : ITab
{
    [Part("Reward")] private TextField reward = null!;
    [Part("CreatureDropdown")] private Dropdown creatures = null!;
    [Part("LevelDropdown")] private Dropdown levels = null!;
    [Part("StairLevel")] private TextField stairLevel = null!;

    private CreatureData[] choices = [];
    private bool isSure;

    public override bool VerticalScroll => false;
    public override bool HorizontalScroll => false;

    private static ManagerGameFlow Flow => ManagerGameFlow.getThis();

    public override void configure(string parameters)
    {
        var texts = TranslationsManager.Instance;
        choices = [.. CreatureManager.Instance.Templates.Creatures.Values.Where(static creature => creature.IsPlayable)
            .OrderBy(creature => texts.get(creature.NameTID), StringComparer.Ordinal)];
        creatures.Options = [.. choices.Select(creature => texts.get(creature.NameTID))];
        levels.Options = [.. LevelManager.Instance.Levels.Select(static level => level.Sku)];
    }

    public override void update() { }
    public override void translate() { }

    [Tap("Give")]
    private void Give()
    {
        if (reward.Text.Trim() is { Length: > 0 } prize)
            Flow.addActionCheatCurrency(prize, reply => Say(reply.Text("problem") is { Length: > 0 } problem ? problem : "Given: " + prize));
        else Parent!.setAction("Nothing to give");
    }

    [Tap("AddCreature")]
    private void Wake()
    {
        if (choices.ElementAtOrDefault(creatures.Value) is { } creature) Flow.addActionCheatAddCreature(creature.Sku, Done($"{creatures.Text} is awake"));
    }

    [Tap("OpenLevels")] private void OpenLevels() => Flow.addActionCheatDungeons(levels.Text, Done($"{levels.Text} is open"));

    [Tap("GoToStair")]
    private void GoToStair()
    {
        if (int.TryParse(stairLevel.Text, CultureInfo.InvariantCulture, out var level) && level > 0)
            Flow.addActionCheatToeGoToLevel(level, reply => Say("Next floor: " + reply.Text("level")));
        else Parent!.setAction("Floors begin with 1");
    }

    [Tap("Hour")] private void Hour() => Flow.addActionCheatTime(TimeSpan.FromHours(1));
    [Tap("Day")] private void Day() => Flow.addActionCheatTime(TimeSpan.FromDays(1));
    [Tap("Week")] private void Week() => Flow.addActionCheatTime(TimeSpan.FromDays(7));

    [Tap("Reset")]
    private void NewGame()
    {
        if (isSure) Flow.addActionCheatReset();
        else Parent!.setAction("Press again to lose this game");
        isSure = !isSure;
    }

    [Tap("Cameras")]
    private void SwitchCameras()
    {
        if (!GameLoop.getThis().Exists(out var loop)) return;
        if (GDCManager.SharedInstance.Exists(out var running)) World.Current.DestroyLater(running);
        else loop.Owner.Add<GDCManager>();
        Parent!.setAction(running.Exists() ? "The keys C, K, L and U are off" : "In battles: C green, K and L cameras, U interface");
    }

    [Tap("Simulator")]
    private void Simulate() =>
        Leave(static () => PopupManager.Instance.open<PopupGameplaySim>(nameof(PopupGameplaySim.eMode.E_SINGLE_BATTLE), UIManager.eUILayer.E_DEBUG_UI));

    [Tap("Balancing")]
    private void Balance() =>
        Leave(static () => PopupManager.Instance.enqueue(PopupGamePlaySimBalancing.Name, PopupGamePlaySimBalancing.Name, "", UIManager.eUILayer.E_DEBUG_UI));

    [Tap("Chat")] private void TestChat() => Leave(static () => PopupManager.Instance.enqueue(ChatTest.Name, ChatTest.Name, "", UIManager.eUILayer.E_DEBUG_UI));

    [Tap("Capture")] private void TakePictures() => Leave(static () => PopupManager.Instance.open<PopupCapture>(layer: UIManager.eUILayer.E_DEBUG_UI));

    [Tap("Downloads")] private void TryDownloads() => Leave(static () => PopupManager.Instance.open<PopupDownloads>(layer: UIManager.eUILayer.E_DEBUG_UI));

    [Tap("Loaded")] private void ShowLoaded() => Leave(static () => PopupManager.Instance.open<PopupLoaded>(layer: UIManager.eUILayer.E_DEBUG_UI));

    /// <summary>A battle finds out how finely it can draw; then the game starts anew.</summary>
    [Tap("RateDevice")] private void RateDevice() => Leave(static () => ManagerFirstInitialization.getThis().initPerformanceTest());

    private Action Done(string message) => () => Say(message);

    private void Say(string message)
    {
        if (Parent.Exists()) Parent.setAction(message);
    }

    /// <summary>The next tool needs the room.</summary>
    private void Leave(Action next)
    {
        Parent!.close();
        next();
    }
}
