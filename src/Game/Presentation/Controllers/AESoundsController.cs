namespace Stonewake.Game.Presentation.Controllers;

/// <summary>Plays the sounds that the actions of its model ask for.</summary>
public sealed class AESoundsController : Component
{
    public void PlaySound(string path, bool common) => GameAudioManager.SharedInstance.PlayGameSound(path, false, 0, 0, common);
}
