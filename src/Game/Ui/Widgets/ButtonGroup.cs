using Stonewake.Engine.Ui;

namespace Stonewake.Game.Ui.Widgets;

/// <summary>Makes the buttons below an object tabs of which one is chosen.</summary>
public sealed class ButtonGroup
{
    private readonly Action<int, bool>? mCallbackWhenClicked;
    private Func<int, bool>? mCheckCanPress;
    private bool mProcessingClick;

    /// <param name="callbackWhenClicked">Hears the number of the button, and whether the game pressed it.</param>
    /// <param name="onlyElements">Buttons named after an element that no creature has are switched off.</param>
    public ButtonGroup(Action<int, bool>? callbackWhenClicked, SceneObject? parent, bool autoClickFirst, bool onlyElements = false)
    {
        mCallbackWhenClicked = callbackWhenClicked;
        if (parent == null) return;
        foreach (var button in parent.GetAllBelow<PushButton>(inactive: false))
        {
            if (onlyElements && !CreatureManager.Instance.Templates.Creatures.Values.Any(creature => creature.Element == ElementOf(button.Owner)))
            {
                button.Owner.SetActive(false);
                continue;
            }
            var index = Buttons.Count;
            button.Clicked += () => Click(index, false);
            Buttons.Add(button.Owner);
        }
        if (autoClickFirst) Click(0, false);
    }

    public List<SceneObject> Buttons { get; } = [];

    /// <summary>Presses a button whether the player may or not.</summary>
    public void forceClick(int index) => Click(index, true);

    /// <summary>Asked before a player's press counts.</summary>
    public void setCheckCanPressFunction(Func<int, bool>? check) => mCheckCanPress = check;

    /// <summary>Shows a button as the chosen one without telling anybody.</summary>
    public void setActive(int index)
    {
        if ((uint)index >= (uint)Buttons.Count) return;
        for (var i = 0; i < Buttons.Count; i++) UIUtils.enableButton(Buttons[i], i == index);
    }

    public void setEnabled(int index, bool enabled)
    {
        if ((uint)index < (uint)Buttons.Count) Buttons[index].Get<PushButton>()!.Interactable = enabled;
    }

    /// <summary>Leaves those element buttons usable that would find a creature.</summary>
    public void updateElementButtons(IReadOnlyList<CreatureData> creatures)
    {
        for (var i = 0; i < Buttons.Count; i++) setEnabled(i, creatures.Any(creature => creature.Element == ElementOf(Buttons[i])));
    }

    private static string ElementOf(SceneObject button) => button.Name.Replace("Button", "").ToLowerInvariant();

    private void Click(int index, bool forced)
    {
        if (mProcessingClick || (uint)index >= (uint)Buttons.Count || !forced && mCheckCanPress?.Invoke(index) == false) return;
        mProcessingClick = true;
        try
        {
            setActive(index);
            mCallbackWhenClicked?.Invoke(index, forced);
        }
        finally { mProcessingClick = false; }
    }
}

/// <summary>Lets a button act once, until the game is done with it.</summary>
public sealed class ButtonClickBlocker : Component
{
    private bool mCanClick = true, listens;
    private Action? mClickCallback;

    public static void Init(SceneObject? target, Action? click)
    {
        if (target == null || target.Get<PushButton>() == null) return;
        var blocker = target.GetOrAdd<ButtonClickBlocker>();
        blocker.mClickCallback = click;
        if (blocker.listens) return;
        blocker.listens = true;
        target.Get<PushButton>()!.Clicked += blocker.Click;
    }

    public void unblockButton() => mCanClick = true;

    private void Click()
    {
        if (!mCanClick) return;
        mCanClick = false;
        mClickCallback?.Invoke();
    }
}

/// <summary>A toggle that shows some objects while it is on and others while it is off.</summary>
public class CustomToggle : CheckToggle
{
    /// <summary>Shown while it is off.</summary>
    [TemplateField] public List<SceneObject> affectedObjects = [];
    /// <summary>Shown while it is on.</summary>
    [TemplateField] public List<SceneObject> affectedObjectsInverse = [];

    public CustomToggle() => Changed += Show;

    protected override void OnEnabled()
    {
        base.OnEnabled();
        Show(IsOn);
    }

    private void Show(bool on)
    {
        affectedObjects.ForEach(thing => thing.SetActive(!on));
        affectedObjectsInverse.ForEach(thing => thing.SetActive(on));
    }
}
