namespace Stonewake.Game.Platform;

/// <summary>What links in texts do.</summary>
public sealed class HyperLinksManager
{
    public enum eAction { Action_1, Action_2, Action_3, GoToPartners }

    private const string PartnersUrl = GlobalConstants.WEB_SITE + "partners";

    public static HyperLinksManager Instance => SingletonManager.Get<HyperLinksManager>();

    /// <param name="parameters">"name:value" with "," between them. No action needs any yet.</param>
    public void ExecuteAction(string action, string parameters)
    {
        if (action == nameof(eAction.GoToPartners)) OpenUrl(PartnersUrl);
    }

    public void OpenUrl(string url)
    {
        if (url.Length > 0) DeviceUtilsManager.SharedInstance.OpenExternalURL(url);
    }
}
