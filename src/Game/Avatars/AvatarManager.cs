namespace Stonewake.Game.Avatars;

/// <summary>The player's avatar. Its level is the player's level.</summary>
public sealed partial class AvatarManager
{
    public sealed record TAvatarProgressionNode(int Level, float Attack, int MaxEnergy, float XPNeeded, string Rewards);

    private const float BaseSpeed = 0.024f;

    private ContentData<List<TAvatarProgressionNode>>? mProgression;

    public static AvatarManager Instance => SingletonManager.Get<AvatarManager>();

    /// <summary>How fast its turn bar fills; the avatar of the enemy is no faster.</summary>
    public float Speed => BaseSpeed;

    public int Level { get; private set; } = 1;

    /// <summary>Over all levels.</summary>
    public float XP { get; private set; }
    public string Name { get; set; } = "";

    /// <summary>Colours, gender and pieces, as the server writes them.</summary>
    public JsonObject Looks { get; private set; } = [];
    public int LevelWhenStartedDailyMissions { get; set; } = 1;

    public int MaxLevel => mProgression?.Data.Count ?? 50;
    public string Rewards => GetLevelNode(Level)?.Rewards ?? "";

    /// <summary>Up to here energy comes back by itself.</summary>
    public float MaxRefillEnergy => GetLevelNode(Level)?.MaxEnergy ?? 0;

    public TAvatarProgressionNode? GetLevelNode(int level) => mProgression?.Data.ElementAtOrDefault(level - 1);

    /// <summary>The level that so much experience gives.</summary>
    public int GetLevelFromXP(float xp)
    {
        var level = 1;
        while (GetLevelNode(level + 1) is { } next && xp > next.XPNeeded) level++;
        return level;
    }

    /// <summary>Adds experience, and a level when it passes the next threshold. Only with a callback does the level reach the server.</summary>
    public void incXP(TrackingStatesManager.eWhere where, int xp, Action? callbackWhenLevelUp)
    {
        if (GetLevelNode(Level + 1) is not { } next) return;
        TrackingStatesManager.Instance.TrackStwkEcoEarn(TrackingStatesManager.eCurrency.XP, where, (int)XP, (int)(XP + xp));
        XP += xp;
        if (XP <= next.XPNeeded) return;
        Level++;
        if (callbackWhenLevelUp is null) return;
        ManagerGameFlow.getThis().addActionAvatarLevelUp();
        callbackWhenLevelUp();
    }

    public void loadAvatar(JsonObject? avatar, int level, float xp)
    {
        Level = level;
        XP = xp;
        Looks = (JsonObject?)avatar?.DeepClone() ?? [];
        HouseSku = Looks.Text("magicHouse");
        mNodes.Clear();
        foreach (var node in Looks.Items("progressionNodes") ?? []) addNode(node.AsText());
    }

    public void addContentCategories()
    {
        mProgression = GameContentManager.Instance.addContent<List<TAvatarProgressionNode>>(Fill, "Content/avatarProgressionDefinitions");
        addBattleCategories();
        addSpellCategories();
    }

    private static void Fill(string category, ref List<TAvatarProgressionNode> content)
    {
        content = [];
        foreach (var row in DefinitionsManager.SharedInstance.GetDefinitionsList(category))
            content.Add(new(row.GetAsInt("level"), row.GetAsFloat("attack", 1), row.GetAsInt("energy"), row.GetAsFloat("xpNeeded", 1), row.Get("rewards")));
    }
}
