namespace Stonewake.Game.Presentation.Controllers;

/// <summary>Plays the sounds that the actions of its model ask for, and ends them when the model goes.</summary>
public sealed class AESoundsController : GameAudioManager.GameAudioPlayer
{
    /// <summary>Actions are shared by many models: each speaks with its own voice.</summary>
    public const string Voice = "voice:";

    private const string Voices = "Audio/Sounds/Voices/";

    /// <summary>The name of the model in the book of voices.</summary>
    public string Speaker { get; set; } = "";

    public string PathOf(string sound) => sound.StartsWith(Voice, StringComparison.Ordinal) ? $"{Voices}{Speaker}/{sound[Voice.Length..]}" : sound;

    public void PlaySound(string sound, bool common)
    {
        var channel = GameAudioManager.SharedInstance.PlayGameSound(PathOf(sound), false, 0, 0, common);
        if (channel >= 0) RegistrySoundChannel(channel);
    }

    protected override void OnCreated() => GameAudioManager.SharedInstance.RegistryListener(this);

    protected override void OnDestroyed()
    {
        var audio = GameAudioManager.SharedInstance;
        foreach (var channel in m_kRegisteredSoundChannels.Reverse()) audio.StopSound(channel);
        audio.Forget(this);
    }
}
