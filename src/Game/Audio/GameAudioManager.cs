namespace Stonewake.Game.Audio;

/// <summary>The sounds of the game.</summary>
public sealed class GameAudioManager
{
    public static GameAudioManager SharedInstance => SingletonManager.Get<GameAudioManager>();

    /// <summary>Nothing listens yet.</summary>
    public event Action<string>? Played;

    /// <param name="pitchVariation">Each time the sound is a little higher or lower.</param>
    /// <param name="delay">Seconds.</param>
    public void PlayGameSound(string strSoundID, bool bIsLooping, float pitchVariation, float delay, bool common) => Played?.Invoke(strSoundID);
}
