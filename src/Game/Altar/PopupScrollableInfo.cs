using Stonewake.Engine.Ui;

namespace Stonewake.Game.Altar;

/// <summary>Explains something on a few pages. Its parameter is the place to go back to; empty if there is none.</summary>
public sealed class PopupScrollableInfo : IPopup
{
    private const string Element = "Element";

    private string mPreviousState = "";

    /// <summary>Elements that no creature has are not spoken of.</summary>
    public override void configure(string parameters)
    {
        mPreviousState = parameters.Split(',')[0];
        foreach (var picture in Owner.GetAllBelow<ImageView>().Where(static picture => picture.Owner.Name.StartsWith(Element, StringComparison.Ordinal)))
            picture.Owner.SetActive(CreatureConfigurationsManager.Instance.isElementValid(picture.Owner.Name[Element.Length..].ToLowerInvariant()));
    }

    public override void forceClose()
    {
        if (Enum.TryParse<ManagerGameFlow.eGameState>(mPreviousState, out var state)) ManagerGameFlow.getThis().changeState(state);
        close();
    }

    [Tap("ButtonOk")] private void __ok() => forceClose();
}
