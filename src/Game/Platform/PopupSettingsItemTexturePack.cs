using Stonewake.Engine.Ui;

namespace Stonewake.Game.Platform;

/// <summary>A line for pictures that a server offers. It only shows; no page of the settings has it.</summary>
public sealed class PopupSettingsItemTexturePack : IPopupSettingsItem
{
    public override void configure()
    {
        if (Owner.FindBelow("StateDownloaded").Exists(out var state) && state.GetBelow<CheckToggle>().Exists(out var checkBox)) checkBox.SetSilently(false);
    }
}
