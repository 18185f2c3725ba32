using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Collection;

/// <summary>The team for a level. Its parameters are pairs of names and values, with ";" between them.</summary>
public sealed class ScreenCharacterSelection : IScreen
{
    [Part("Start")] private PushButton? start = null;

    private Dictionary<string, string> given = [];
    private List<string> team = [];

    public override string NavBar => "ScreenNavigationBar";
    public override INavBar.eItem[] LeftNavBarComponents => [INavBar.eItem.E_BACK_BUTTON];
    public override Action? BackCallback => Back;

    private string Level => given.GetValueOrDefault("levelSku", "");
    private string Difficulty => given.GetValueOrDefault("difficultyLevelSku", "");

    public override void configure(string parameters)
    {
        given = parameters.Split(';').Select(static pair => pair.Split(':')).Where(static pair => pair.Length == 2).ToDictionary(static pair => pair[0], static pair => pair[1]);
        TeamsManager.Instance.loadTeamByDifficultyLevelSku(Difficulty, TeamsManager.eTeam.E_DEFAULT_TEAM);
        var places = DungeonContent.Of(Difficulty)?.getDifficultyLevel(Difficulty)?.Allies ?? 4;
        team = [.. TeamsManager.Instance.getValidIDs().Union(CreatureManager.Instance.SorteredObtainedSkus).Take(places)];
        for (var i = 0; i < 4; i++) Show(i, team.ElementAtOrDefault(i));
        Clear(Owner.FindBelow("Box"));
        if (start.Exists()) start.Clicked += Start;
    }

    private void Show(int place, string? id)
    {
        if (!Owner.FindBelow(FormattableString.Invariant($"Anchor{place + 1}")).Exists(out var stand)) return;
        Clear(stand);
        if (id is not null && CreatureManager.Instance.get(id) is { } creature && creature.CircularPrefab.Exists(out var card))
            card.Create(stand.Node).Get<ListCreatureCircularCard>()!.setUp(id, CreatureStats.eMode.E_ELEMENT_LEVEL);
    }

    private static void Clear(SceneObject? place)
    {
        foreach (var sample in place.Exists() ? place.Node.Children.ToArray() : []) sample.Owner.DestroyNow();
    }

    private void Start()
    {
        TeamsManager.Instance.setIDsOfTeam(team);
        RewardsParser.getRewards(DungeonContent.Of(Difficulty)?.getDifficultyLevel(Difficulty)?.Price ?? "").spendWithPopupWhenNotEnough(TrackingStatesManager.eWhere.Dungeon, Difficulty, Play, null, null);

        void Play() => ManagerGameFlow.getThis().playLevel(close, Level, Difficulty, string.Join(',', team), allyAvatar: true, enemyAvatar: given.GetValueOrDefault("enemyAvatar") == bool.TrueString, retry: false);
    }

    private void Back()
    {
        if (LevelManager.Instance.getRegionWithLevel(Level) is { } region) ManagerGameFlow.getThis().changeState(E_MAP_DETAIL, close, region.Sku);
        else ManagerGameFlow.getThis().changeState(E_CITY_BUILDING, close);
    }
}
