using Stonewake.Engine.Ui;

namespace Stonewake.Game.Ui.Widgets;

/// <summary>A toggle that shows some objects while it is on and others while it is off.</summary>
public class CustomToggle : CheckToggle
{
    /// <summary>Shown while it is off.</summary>
    [TemplateField] public List<SceneObject> affectedObjects = [];
    /// <summary>Shown while it is on.</summary>
    [TemplateField] public List<SceneObject> affectedObjectsInverse = [];

    protected override void ShowValue()
    {
        base.ShowValue();
        if (!IsRunning) return;
        affectedObjects.ForEach(thing => thing.SetActive(!IsOn));
        foreach (var thing in affectedObjectsInverse)
        {
            thing.SetActive(IsOn);
            if (IsOn) UIUtils.autoTranslate(thing);
        }
    }
}
