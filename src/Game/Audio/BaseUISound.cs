namespace Stonewake.Game.Audio;

/// <summary>What an interface element sounds like when something begins and when it ends. Empty names are silent.</summary>
public abstract class BaseUISound : Component
{
    [TemplateField] public string SFXIdIn { get; set; } = "";
    [TemplateField] public string SFXIdOut { get; set; } = "";

    public void playIn() => Play(SFXIdIn);
    public void playOut() => Play(SFXIdOut);

    private static void Play(string name)
    {
        if (name is not ("" or "null")) GameAudioManager.SharedInstance.PlayGameSound(GlobalConstants.MENUS_SFX_FOLDER + name, false, 0, 0, true);
    }
}

public sealed class PopupSound : BaseUISound;
public sealed class TooltipSound : BaseUISound;
