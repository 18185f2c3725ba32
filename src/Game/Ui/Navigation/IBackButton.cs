using Stonewake.Engine.Ui;

namespace Stonewake.Game.Ui.Navigation;

/// <summary>Goes back from what it stands in; one popup may hold another.</summary>
public class IBackButton : Component
{
    public enum eType { E_ARROW_BACK, E_CLOSE_CROSS, E_TO_SCHOOL }

    public eType Mode { get; private set; } = eType.E_TO_SCHOOL;

    public virtual void setMode(eType type) => Mode = type;

    public void back()
    {
        var element = Owner.GetAbove<UIBase>();
        while (element.Exists())
        {
            var around = element.Owner.GetAbove<UIBase>(itself: false);
            element.whenLoaded(element.back);
            element = around;
        }
    }

    protected override void OnCreated()
    {
        if (Get<PushButton>().Exists(out var button)) button.Clicked += back;
    }
}

public sealed class ScreenBackButton : IBackButton;
public sealed class PopupCloseButton : IBackButton;
