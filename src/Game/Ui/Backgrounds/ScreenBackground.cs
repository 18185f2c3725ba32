using Stonewake.Engine.Ui;

namespace Stonewake.Game.Ui.Backgrounds;

/// <summary>The picture behind a screen. The next screen takes it over if it wants the same one.</summary>
public sealed class ScreenBackground : Component
{
    private const string Template = "UI/Prefabs/Screens & Popups/ScreenBackground", Pictures = "UI/Assets/Backgrounds/Art BGS/", NoPicture = "Empty-BG";

    [Part("Imagebg")] private ImageView image = null!;

    public string ImageFileName { get; private set; } = "";
    public bool Loaded { get; private set; }

    /// <summary>Puts the screen's picture behind everything that it has.</summary>
    public static void Show(IScreen screen) => Show(screen.Node, screen.BackgroundImage);

    /// <summary>The same for a popup that no screen lies under.</summary>
    public static void Show(Node place, string picture = "")
    {
        var wanted = picture.Length > 0 ? picture : NoPicture;
        var background = UIManager.Instance.PopLastScreenBackgroundBuffer(place);
        if (background == null) background = place.Make<ScreenBackground>(Template);
        if (background.ImageFileName != wanted)
        {
            // One that was taken over keeps its picture until the new one is there.
            background.ImageFileName = wanted;
            background.Run(background.Load());
        }
        background.Node.SiblingIndex = 0;
    }

    private IEnumerator<Wait?> Load()
    {
        var request = ZephraUtils.LoadPrioAsync<Sprite>(Pictures + ImageFileName);
        yield return Wait.For(request);
        if (request.Asset.Exists(out var picture)) image.Sprite = picture;
        Loaded = true;
    }
}
