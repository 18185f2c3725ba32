namespace Stonewake.Game.Platform;

/// <summary>Which regions have been won, and which are still to come. The server keeps their medals.</summary>
public sealed class PopupMedals : IPopup
{
    private const float Dim = 0.25f;

    /// <param name="Region">For which it is given.</param>
    public sealed record Medal(string Region, bool IsEarned);

    [Part("Medals")] private SceneObject row = null!;

    public static void Ask(Action<IReadOnlyList<Medal>> ready, Action? missed = null) => ServerManager.SharedInstance.Ask("/api/medals/list",
        null, [200, 503], (status, reply) =>
    {
        if (status == 200 && reply is JsonArray medals) ready([.. medals.Select(static medal => new Medal(medal.Text("region"), medal.Flag("unlocked")))]);
        else missed?.Invoke();
    });

    public static void Open() => Ask(static medals =>
    {
        if (!PopupManager.Instance.exists("Medals")) PopupManager.Instance.open<PopupMedals>().show(medals);
    }, static () => UIUtils.showFeedbackText("TID_SERVER_FEEDBACK_STILL_LOST"));

    private void show(IReadOnlyList<Medal> medals)
    {
        foreach (var medal in medals)
        {
            var item = row.Node.Make("UI/Popups/PopupMedals Items/Medal");
            UIUtils.setText(item.FindBelow("Name"), TranslationsManager.Instance.get(LevelManager.Instance.getRegion(medal.Region)?.Name ?? ""));
            UIUtils.setAlpha(item.FindBelow("Icon"), medal.IsEarned ? 1 : Dim);
        }
    }
}
