using Stonewake.Engine.Ui;

namespace Stonewake.Game.Audio;

/// <summary>What an interface element sounds like when something begins and when it ends. Empty names and "null" are silent.</summary>
public abstract class BaseUISound : Component
{
    private const float PitchVariation = 0.05f;

    [TemplateField] public string SFXIdIn { get; set; } = "";
    [TemplateField] public string SFXIdOut { get; set; } = "";
    [TemplateField] public bool playPitchVariationIn { get; set; }
    [TemplateField] public bool playPitchVariationOut { get; set; }

    public void playIn() => Play(SFXIdIn, playPitchVariationIn);
    public void playOut() => Play(SFXIdOut, playPitchVariationOut);

    /// <summary>
    /// Chooses from the list of sounds: the last one that contains the name, or begins with it if it begins with "/". Null leaves a sound as it is.
    /// </summary>
    public void setSFXByName(string? _in, string? _out)
    {
        SFXIdIn = Choose(_in, SFXIdIn);
        SFXIdOut = Choose(_out, SFXIdOut);
    }

    protected override void OnCreated()
    {
        Prepare(SFXIdIn);
        Prepare(SFXIdOut);
    }

    private static string Choose(string? name, string now)
    {
        if (name is null
            || Array.FindLast(UISoundList.Instance.SOUNDS, sound => ('/' + sound).Contains(name.Trim(), StringComparison.Ordinal)) is not { } found) return now;
        if (found != now) Prepare(found);
        return found;
    }

    private static bool IsSilent(string name) => name is "" or "null";

    private static void Prepare(string name)
    {
        if (!IsSilent(name)) GameAudioManager.loadSound(GlobalConstants.MENUS_SFX_FOLDER + name);
    }

    private static void Play(string name, bool varies)
    {
        if (!IsSilent(name)) GameAudioManager.SharedInstance.PlayUISound(GlobalConstants.MENUS_SFX_FOLDER + name, pitchVariation: varies ? PitchVariation : 0);
    }
}

public sealed class PopupSound : BaseUISound;
public sealed class TooltipSound : BaseUISound;

/// <summary>Sounds when a button is pressed and when it is let go.</summary>
public sealed class ButtonSound : BaseUISound, IPointerDown, IPointerUp
{
    public static bool isInteractable(Component t) => !t.Get<Selectable>().Exists(out var control) || control.Interactable;

    public void OnPointerDown(PointerEvent pointer)
    {
        if (isInteractable(this)) playIn();
    }

    public void OnPointerUp(PointerEvent pointer)
    {
        if (isInteractable(this)) playOut();
    }
}
