namespace Stonewake.Game.Battle.Scenes;

/// <summary>The running battle.</summary>
public sealed partial class Scene
{
    /// <summary>None outside a battle.</summary>
    public static Scene? Current
    {
        get => SingletonManager.Get<Running>().Battle;
        set => SingletonManager.Get<Running>().Battle = value;
    }

    public List<SceneObject> Allies { get; } = [];
    public List<SceneObject> Enemies { get; } = [];

    public int GetTeamMembersWithTag(string tag, bool enemyTeam, bool aliveOnly) =>
        (enemyTeam ? Enemies : Allies).Count(unit => unit.Get<Creature>()!.IsTaggedAs(tag) && !(aliveOnly && unit.Get<Creature>()!.IsDead));

    private sealed class Running
    {
        public Scene? Battle;
    }
}
