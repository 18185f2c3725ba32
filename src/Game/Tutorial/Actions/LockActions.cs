using Stonewake.Engine.Ui;

namespace Stonewake.Game.Tutorial.Actions;

/// <summary>Changes buttons, and what is marked as usable like a button, on the layers of screens and lessons.</summary>
public abstract class ElementAction : TutorialAction
{
    private static readonly UIManager.eUILayer[] Layers = [UIManager.eUILayer.E_NORMAL_UI, UIManager.eUILayer.E_TUTORIAL_UI];

    public override void Execute()
    {
        foreach (var layer in Layers)
        {
            if (!UIManager.Instance.getCanvasFromLayer(layer).Exists(out var canvas)) continue;
            foreach (var button in canvas.GetAllBelow<PushButton>().Where(button => Means(button.Owner))) Change(button.Owner, button);
            foreach (var element in canvas.GetAllBelow<UIInteractableElement>().Where(element => Means(element.Owner))) Change(element.Owner, null);
        }
    }

    protected abstract bool Means(SceneObject thing);

    /// <param name="button">None for something that is only marked.</param>
    protected abstract void Change(SceneObject thing, PushButton? button);

    protected static void SetTouchable(SceneObject thing, bool touchable) => thing.GetOrAdd<AlphaGroup>().BlocksTouches = touchable;

    /// <summary>Objects made from a template have "(Clone)" behind their name.</summary>
    protected static bool IsNamed(SceneObject thing, string name) => thing.Name == name || thing.Name == name + "(Clone)";
}

public sealed class TutorialActionLockUIElement(string name) : ElementAction
{
    public const string NAME = "lock";
    protected override bool Means(SceneObject thing) => IsNamed(thing, name);
    protected override void Change(SceneObject thing, PushButton? button) => SetTouchable(thing, false);
}

public sealed class TutorialActionUnlockUIElement(string name) : ElementAction
{
    public const string NAME = "unlock";
    protected override bool Means(SceneObject thing) => IsNamed(thing, name);
    protected override void Change(SceneObject thing, PushButton? button) => SetTouchable(thing, true);
}

public sealed class TutorialActionDisableUIElement(string name) : ElementAction
{
    public const string NAME = "disable";
    protected override bool Means(SceneObject thing) => IsNamed(thing, name);

    protected override void Change(SceneObject thing, PushButton? button)
    {
        if (button == null) SetTouchable(thing, false);
        else button.Interactable = false;
    }
}

public sealed class TutorialActionEnableUIElement(string name) : ElementAction
{
    public const string NAME = "enable";
    protected override bool Means(SceneObject thing) => IsNamed(thing, name);

    protected override void Change(SceneObject thing, PushButton? button)
    {
        if (button == null) SetTouchable(thing, true);
        else button.Interactable = true;
    }
}

public sealed class TutorialActionHideUIElement(string name) : ElementAction
{
    public const string NAME = "hide";
    protected override bool Means(SceneObject thing) => IsNamed(thing, name);
    protected override void Change(SceneObject thing, PushButton? button) => UIUtils.setAlpha(thing, 0);
}

public sealed class TutorialActionLockUIElementsAll : ElementAction
{
    public const string NAME = "lockAll";

    public override void Execute()
    {
        base.Execute();
        UIUtils.setTouchesEnabledForCanvas3D(false);
    }

    protected override bool Means(SceneObject thing) => !IsNamed(thing, "TutorialButtonSkipAll") && !IsNamed(thing, "ButtonConnect");
    protected override void Change(SceneObject thing, PushButton? button) => SetTouchable(thing, false);
}

public sealed class TutorialActionUnlockUIElementsAll : ElementAction
{
    public const string NAME = "unlockAll";

    public override void Execute()
    {
        base.Execute();
        UIUtils.setTouchesEnabledForCanvas3D(true);
    }

    protected override bool Means(SceneObject thing) => true;

    /// <summary>What cannot be seen was not locked by a lesson.</summary>
    protected override void Change(SceneObject thing, PushButton? button)
    {
        if (thing.Get<AlphaGroup>().Exists(out var group) && group.Alpha > 0) group.BlocksTouches = true;
    }
}

public sealed class TutorialActionUnlockCanvas3D : TutorialAction
{
    public const string NAME = "unlockCanvas3D";
    public override void Execute() => UIUtils.setTouchesEnabledForCanvas3D(true);
}

public sealed class TutorialActionLockScrollRects(string name) : TutorialAction
{
    public const string NAME = "lockScrollRects";
    public override void Execute() => Set(name, false);

    internal static void Set(string name, bool scrolls)
    {
        if (ObjectSearch.Find(name).Exists(out var place)) place.GetAllBelow<ScrollView>(inactive: false).ForEach(view => view.ComponentEnabled = scrolls);
    }
}

public sealed class TutorialActionUnlockScrollRects(string name) : TutorialAction
{
    public const string NAME = "unlockScrollRects";
    public override void Execute() => TutorialActionLockScrollRects.Set(name, true);
}
