namespace Stonewake.Game.Assets;

/// <summary>Makes the game's shaders ready one by one, so that the first model or effect does not hold up a frame.</summary>
public sealed class ShadersPreloaderManager : Component
{
    private const string CachedKey = "ShaderPreloader.Cached";

    private bool m_bInitialised;

    public static ShadersPreloaderManager SharedInstance => GameContext.SharedInstance.AddMainComponent<ShadersPreloaderManager>();

    /// <summary>The shaders were made ready once on this device.</summary>
    public static bool GetShadersAreCached() => World.Current.Preferences.Has(CachedKey);

    public bool CheckIfInitialised() => m_bInitialised;

    /// <param name="onProgress">From 0 to 1.</param>
    /// <param name="onDone">Without it the work goes on in the background and is not noted as done.</param>
    public void Initialise(Action<float>? onProgress = null, Action? onDone = null)
    {
        m_bInitialised = true;
        Run(Preload(ZephraSettings.Current?.m_kGameShaders.m_kGameShadersInfo ?? [], onProgress, onDone));
    }

    private static IEnumerator<Wait?> Preload(List<ZephraShaderInfo> shaders, Action<float>? onProgress, Action? onDone)
    {
        for (var i = 0; i < shaders.Count; i++)
        {
            var loading = ZephraUtils.LoadPrioAsync<ShaderProgram>(shaders[i].m_strShaderPath);
            yield return Wait.For(loading);
            if (loading.Asset.Exists(out var shader) && World.Current.Service<GraphicsDevice>().Backend is { } backend)
                foreach (var form in shaders[i].m_kShaderCombinationsToCompile)
                {
                    backend.Prepare(shader, form.m_kKeywords);
                    yield return null;
                }
            onProgress?.Invoke((i + 1f) / shaders.Count);
        }
        if (onDone is null) yield break;
        if (shaders.Count > 0)
        {
            World.Current.Preferences.SetInt(CachedKey, 1);
            World.Current.Preferences.Save();
        }
        onDone();
    }
}
