namespace Stonewake.Game.Platform;

/// <summary>The medals for won regions. The local server keeps them.</summary>
public sealed class GameCenterManager
{
    /// <param name="Region">For which it is given.</param>
    public sealed record GameCenterAchievement(string Region, bool IsUnlocked);

    public static GameCenterManager SharedInstance => SingletonManager.Get<GameCenterManager>();

    public void RequestAchievementsInfo(Action<IReadOnlyList<GameCenterAchievement>> ready) => ServerManager.SharedInstance.Ask("/api/medals/list", null, [200, 503], (status, reply) =>
    {
        if (status == 200 && reply is JsonArray medals) ready([.. medals.Select(static medal => new GameCenterAchievement(medal.Text("region"), medal.Flag("unlocked")))]);
    });

    public void ShowAchievements() => RequestAchievementsInfo(static medals =>
    {
        if (!PopupManager.Instance.exists("Medals")) PopupManager.Instance.open<PopupMedals>().show(medals);
    });
}

/// <summary>Which regions have been won, and which are still to come.</summary>
public sealed class PopupMedals : IPopup
{
    private const float Dim = 0.25f;

    [Part("Medals")] private SceneObject row = null!;

    public void show(IReadOnlyList<GameCenterManager.GameCenterAchievement> medals)
    {
        foreach (var medal in medals)
        {
            var item = row.Node.Make("UI/Popups/PopupMedals Items/Medal");
            UIUtils.setText(item.FindBelow("Name"), TranslationsManager.Instance.get(LevelManager.Instance.getRegion(medal.Region)?.Name ?? ""));
            UIUtils.setAlpha(item.FindBelow("Icon"), medal.IsUnlocked ? 1 : Dim);
        }
    }
}
