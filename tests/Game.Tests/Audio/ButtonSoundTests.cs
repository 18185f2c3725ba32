using Stonewake.Engine.Audio;
using Stonewake.Engine.Ui;
using Stonewake.Game.Tests.Ui;

namespace Stonewake.Game.Tests.Audio;

public sealed class ButtonSoundTests
{
    [Theory]
    [InlineData(true, "", "click_in")]
    [InlineData(false, "", null)]
    [InlineData(true, "tab", "tab")]
    [InlineData(false, "tab", null)]
    public void A_pressed_button_is_heard(bool usable, string own, string? heard)
    {
        var ui = new InterfaceWorld();
        _ = GameAudioManager.SharedInstance;
        var loop = ObjectSearch.Find("GameLoop") ?? new SceneObject("GameLoop");
        var button = new SceneObject("button", rect: true);
        UIManager.Instance.addElementToLayer(button, UIManager.eUILayer.E_NORMAL_UI, false);
        InterfaceWorld.Fill(button);
        button.Add<ImageView>();
        button.Add<PushButton>().Interactable = usable;
        if (own != "") button.Add<ButtonSound>().SFXIdIn = own;
        ui.Run(0.1);
        ui.Press(((RectNode)button.Node).WorldRect.Center);
        Assert.Equal(heard, loop.GetAll<SoundSource>().FirstOrDefault(static source => source.IsPlaying)?.Clip!.Name);
    }
}
