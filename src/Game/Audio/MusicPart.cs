using Stonewake.Engine.Audio;

namespace Stonewake.Game.Audio;

/// <summary>A layer of a song, or a drone: a source that fades by itself.</summary>
public sealed class MusicPart(SoundSource source)
{
    private float _fadeToTTL = -1, _fadeToVolume, _initialVolumeDifference;

    public SoundSource audioSource => source;
    public string name => audioSource.Owner.Name;
    public bool isFading => _fadeToTTL >= 0;

    public void FadeIn(float ttl) => FadeTo(ttl, 1);
    public void FadeOut(float ttl) => FadeTo(ttl, 0);

    /// <summary>Gets there in so many seconds.</summary>
    public void FadeTo(float ttl, float toVolume) =>
        (_fadeToTTL, _fadeToVolume, _initialVolumeDifference) = (Math.Max(ttl, 0), toVolume, toVolume - audioSource.Volume);

    public void Update()
    {
        if (!isFading) return;
        if (!audioSource.IsPlaying && _fadeToVolume > 0)
        {
            audioSource.Volume = 0;
            audioSource.Play();
        }
        var step = _fadeToTTL > 0 ? World.Current.Clock.RealDelta / _fadeToTTL * _initialVolumeDifference : _initialVolumeDifference;
        var volume = audioSource.Volume + step;
        if (step >= 0 ? volume >= _fadeToVolume : volume <= _fadeToVolume) (volume, _fadeToTTL) = (_fadeToVolume, -1);
        audioSource.Volume = volume;
        if (volume > 0) return;
        audioSource.Stop();
        _fadeToTTL = -1;
    }

    public void Sound(bool on)
    {
        if (on) audioSource.Resume();
        else audioSource.Pause();
    }

    public void Silence()
    {
        audioSource.Volume = 0;
        audioSource.Stop();
        _fadeToTTL = -1;
    }
}
