using Stonewake.Engine.Ui;

namespace Stonewake.Game.Collection;

/// <summary>Where thread for outfits is found, for whoever has too little.</summary>
public sealed class PopupInfoCurrencyFinder : IPopup
{
    [Tap("ButtonConfirm")] private void __ok() => forceClose();
}
