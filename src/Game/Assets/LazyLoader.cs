using Stonewake.Engine.Ui;

namespace Stonewake.Game.Assets;

/// <summary>Fills a picture of the interface when it is first shown, without holding up the screen that it is on.</summary>
public sealed class LazyLoader : Component
{
    [TemplateField] public string Path { get; set; } = "";

    protected override void OnCreated() => load(Path);

    /// <summary>For the first picture on this object or below it. A picture that does not exist leaves it as it is.</summary>
    public void load(string path)
    {
        Path = path;
        if (path.Length == 0) return;
        if (Owner.GetBelow<TextureView>() is var raw && raw != null) Fill<Texture>(raw, path, texture => raw.Texture = texture);
        else if (Owner.GetBelow<ImageView>() is var image && image != null) Fill<Sprite>(image, path, sprite => image.Sprite = sprite);
    }

    private void Fill<T>(Graphic view, string path, Action<T> use) where T : Asset
    {
        view.ComponentEnabled = true;
        Run(Load(path, use));
    }

    private static IEnumerator<Wait?> Load<T>(string path, Action<T> use) where T : Asset
    {
        var request = ZephraUtils.LoadPrioAsync<T>(path);
        yield return Wait.For(request);
        var asset = request.Asset;
        if (asset != null) use(asset);
    }
}
