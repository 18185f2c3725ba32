namespace Stonewake.Game.Battle.Scenes;

/// <summary>Remembers whom the player took into each level.</summary>
public sealed class TeamsManager
{
    public enum eTeam { E_DEFAULT_TEAM, E_PREVIOUS_TEAM, E_SAVE_PREVIOUS_TEAM }

    private readonly string mDefaultTeam = PersistenceManager.Instance.SavedTeam1;
    private string mCurrentTeam = "", mCurrentDifficultyLevelSku = "";

    public static TeamsManager Instance => SingletonManager.Get<TeamsManager>();

    /// <summary>Who went where only a few may go isn't whom the player would take along elsewhere, and neither is who was left over for a raid.</summary>
    private static string Latest =>
        PersistenceManager.Instance.Teams.LastOrDefault(static team => !IsForFew(team.Key) && !RaidsManager.Instance.existsDifficultyLevel(team.Key)).Value ?? "";

    public void loadTeamByDifficultyLevelSku(string? sku, eTeam team)
    {
        mCurrentDifficultyLevelSku = sku ?? mCurrentDifficultyLevelSku;
        var stored = Stored(mCurrentDifficultyLevelSku);
        switch (team)
        {
            case eTeam.E_PREVIOUS_TEAM:
                mCurrentTeam = getPreviousDifficultyLevelTeam();
                break;
            case eTeam.E_SAVE_PREVIOUS_TEAM when stored == "":
                if (!PersistenceManager.Instance.FastBattle) mCurrentTeam = getPreviousDifficultyLevelTeam();
                Store();
                break;
            case eTeam.E_DEFAULT_TEAM:
                string[] known = [stored, getPreviousDifficultyLevelTeam(), mDefaultTeam, Latest];
                mCurrentTeam = Array.Find(known, static team => team != "") ?? "";
                break;
        }
    }

    /// <summary>Of the level before, on the same difficulty.</summary>
    public string getPreviousDifficultyLevelTeam()
    {
        var content = DungeonContent.Of(mCurrentDifficultyLevelSku);
        if (content?.getLevelWithDifficultyLevel(mCurrentDifficultyLevelSku) is not { } level || content.getLevel(level.PrevLevel) is not { } before) return "";
        return Stored(before.DifficultyLevels.ElementAtOrDefault(Array.IndexOf(level.DifficultyLevels, mCurrentDifficultyLevelSku)) ?? "");
    }

    /// <summary>Those that the player still has and who aren't on an outing.</summary>
    /// <param name="limit">-1 for all.</param>
    public List<string> getValidIDs(int limit = -1) =>
    [
        .. IdsOf(mCurrentTeam).Where(static id => CreatureManager.Instance.isObtained(id) && !ManagerQuests.getThis().isOnMission(id))
            .Take(limit < 0 ? int.MaxValue : limit)
    ];

    public void setIDsOfTeam(IReadOnlyList<string>? ids)
    {
        if (ids is null) return;
        mCurrentTeam = TextOf(ids);
        Store();
    }

    public void Clear() => setIDsOfTeam([]);

    /// <summary>The creature is gone for good.</summary>
    public void Forget(string id)
    {
        mCurrentTeam = Without(mCurrentTeam);
        foreach (var (level, team) in PersistenceManager.Instance.Teams)
            if (IdsOf(team).Contains(id)) PersistenceManager.Instance.setTeamByLevelSku(level, Without(team));

        string Without(string team) => TextOf([.. IdsOf(team).Where(other => other != id)]);
    }

    private static string TextOf(IReadOnlyList<string> ids) => ids.Count == 0 ? "" : "{ids:[" + string.Join(',', ids) + "]}";

    private static string[] IdsOf(string team) => team.Replace("\"", "").Split('[', ']') is [_, var list, ..]
        ? list.Split(',', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries)
        : [];

    private static bool IsForFew(string difficultyLevelSku) => DungeonContent.Of(difficultyLevelSku) is { } content
        && content.getLevelWithDifficultyLevel(difficultyLevelSku) is { } level && content.getRegionWithLevel(level.Sku)?.Filter?.hasCreatureFilters() == true;

    private static string Stored(string difficultyLevelSku) => PersistenceManager.Instance.getTeamByLevelSku(difficultyLevelSku);

    private void Store() => PersistenceManager.Instance.setTeamByLevelSku(mCurrentDifficultyLevelSku, mCurrentTeam);
}
