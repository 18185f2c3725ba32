using Stonewake.Engine.Ui;

namespace Stonewake.Game.Ui.Widgets;

/// <summary>Makes the buttons and switches below an object tabs of which one is chosen.</summary>
public sealed class ButtonGroup
{
    /// <summary>Buttons named after an element that no creature has are switched off.</summary>
    public const int OnlyElements = 1;

    private readonly string mPath = "";
    private readonly Action<int, bool>? mCallbackWhenClicked;
    private Func<int, bool>? mCheckCanPress;
    private bool mProcessingClick, mShows;
    private int mActive = -1;

    /// <param name="callbackWhenClicked">Hears the number of the button, and whether the game pressed it.</param>
    /// <param name="path">Where the pictures on the buttons have their forms for the chosen one; empty if they have none.</param>
    public ButtonGroup(Action<int, bool>? callbackWhenClicked, SceneObject? parent, string path, bool autoClickFirst, int filter = 0)
    {
        if (parent == null || callbackWhenClicked is null) return;
        (mCallbackWhenClicked, mPath) = (callbackWhenClicked, path);
        foreach (var button in parent.GetAllBelow<Selectable>(inactive: false))
        {
            if (button is not (PushButton or CheckToggle) || button.Get<ImageView>() == null) continue;
            if (filter == OnlyElements
                && !(CreatureConfigurationsManager.Instance.isElementValid(ElementOf(button.Owner))
                    && CreatureManager.Instance.countOfElement(ElementOf(button.Owner)) > 0))
            {
                button.Owner.SetActive(false);
                continue;
            }
            var index = Buttons.Count;
            if (button is PushButton pushed) pushed.Clicked += () => Click(index, false);
            if (button is CheckToggle toggle) toggle.Changed += _ => Switched(index);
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
        mActive = index;
        Show();
    }

    public void setEnabled(int index, bool enabled)
    {
        if ((uint)index >= (uint)Buttons.Count) return;
        Buttons[index].Get<Selectable>()!.Interactable = enabled;
        if (Buttons[index].Get<ButtonFeedback>().Exists(out var feedback)) feedback.ComponentEnabled = enabled;
    }

    /// <summary>Leaves those element buttons usable that would find a creature.</summary>
    public void updateElementButtons(IReadOnlyList<CreatureData> creatures)
    {
        foreach (var button in Buttons)
        {
            var finds = creatures.Any(creature => creature.Element == ElementOf(button));
            if (button.Get<UIImageModifier>().Exists(out var look))
                look.SetState(finds ? UIImageModifier.EImageState.E_IMAGE_NORMAL : UIImageModifier.EImageState.E_IMAGE_DISABLED, false, false);
            button.GetOrAdd<AlphaGroup>().Interactable = finds;
        }
    }

    private static string ElementOf(SceneObject button) => button.Name.Replace("Button", "").ToLowerInvariant();

    private void Show()
    {
        mShows = true;
        for (var i = 0; i < Buttons.Count; i++)
            if (Buttons[i].Get<CheckToggle>().Exists(out var toggle)) toggle.SetSilently(i == mActive);
            else UIUtils.enableButton(Buttons[i], i == mActive, mPath);
        mShows = false;
    }

    /// <summary>A switch has changed already when the group hears of it; whatever the answer is, only the chosen one is on.</summary>
    private void Switched(int index)
    {
        if (mShows) return;
        Click(index, false);
        Show();
    }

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
